/*
 * Gives handwritten class forms their shared handling of changes, submits and switches of edit
 * mode. A subclass says what counts as dirty and what is saved; the change handlers write into its
 * state, and a submit ends in save, which reads both. From mount to unmount isDirty is also
 * registered as a place of begun work, so a subclass with lifecycle methods of its own has to call
 * these too.
 */
import { Component, type SyntheticEvent } from 'react'
import type { ChangeEvent } from '~/core-components/entry/fields'
import { addWorkPlace } from '~/core-utilities/begun-work'

interface AbstractFormProps {
  className?: string
  fieldClass?: string
  model?: object | null
  isEditing?: boolean
  isSaving?: boolean
  onSave?(record: object): void
  onCancel?(): void
  onEnterEdit?(): void
  onExitEdit?(): void
}

/**
 * A form that is written by hand and keeps its values in its own state: of each value the value itself,
 * whether it differs from the model, and whether it is wrong, under names that the form chooses.
 */
export abstract class AbstractFormComponent<
  Props extends AbstractFormProps = AbstractFormProps,
  State extends object = object,
> extends Component<Props, State> {
  private telling?: ReturnType<typeof setTimeout>
  private endWorkPlace?: () => void

  abstract isDirty(): boolean

  serializeModel(): object {
    return {}
  }

  override componentDidMount() {
    this.endWorkPlace = addWorkPlace(() => this.isDirty())
  }

  override componentDidUpdate(previous: Props) {
    const { isEditing, onEnterEdit, onExitEdit } = this.props
    // Undefined and false both mean not editing, so going from one to the other tells nobody.
    if (Boolean(isEditing) === Boolean(previous.isEditing)) return
    clearTimeout(this.telling)
    // The owner is told in a later task, after this update is done. A second switch before then
    // replaces the first, and unmounting drops it.
    this.telling = setTimeout(() => (isEditing ? onEnterEdit : onExitEdit)?.())
  }

  override componentWillUnmount() {
    clearTimeout(this.telling)
    this.endWorkPlace?.()
  }

  handleValueChange = (
    { target }: ChangeEvent<unknown>,
    valueProp: keyof State & string,
    toggleProp: keyof State,
    errorProp?: keyof State,
  ) => {
    const model = this.props.model as Record<string, unknown> | null | undefined
    // A value that the model lacks counts as an empty text, so typing into a blank field and
    // clearing it again ends as unchanged.
    const isChanging = target.value !== (model?.[valueProp] ?? '')
    this.patch({ [valueProp]: target.value, [toggleProp]: isChanging })
    this.handleValidationChange({ target }, errorProp)
  }

  handleValidationChange = ({ target }: ChangeEvent<unknown>, errorProp?: keyof State) => {
    if (errorProp) this.patch({ [errorProp]: !target.isValid })
  }

  handleSubmit = (event: SyntheticEvent) => {
    event.preventDefault()
    event.stopPropagation()
    // Without this check an unchanged form that has no onSave would call onCancel on submit.
    if (this.props.onSave) this.save()
  }

  save() {
    // Saving without a change counts as cancelling, so onSave gets no call for it.
    if (this.isDirty()) this.props.onSave?.(this.serializeModel())
    else this.props.onCancel?.()
  }

  getRenderProps() {
    const { className, fieldClass, isEditing, isSaving } = this.props
    const { onSave, onCancel, onEnterEdit, onExitEdit } = this.props
    return {
      className,
      fieldClass,
      isEditing,
      isSaving,
      onSave,
      onCancel,
      onEnterEdit,
      onExitEdit,
      onSubmit: this.handleSubmit,
    }
  }

  private patch(change: object) {
    this.setState(change as Pick<State, keyof State>)
  }
}
