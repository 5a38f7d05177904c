/*
 * Turns the properties of a form into those of its view, keeping between emissions what the user
 * has typed. New properties and typed values both replace `held`, and each emission is computed
 * from it afresh. A save first brings in what others have stored, has conflicts settled, and only
 * then hands over the changed fields. Since that takes time, `held` must be read again after each
 * wait.
 */
import type { SyntheticEvent } from 'react'
import { map, merge, type Observable, Subject, tap } from 'rxjs'
import type { ChangeEvent } from '~/core-components/entry/fields'
import {
  type AnyField,
  byName,
  collectChanges,
  describeForm,
  enterDraft,
  enterValue,
  type FieldStates,
  findConflicts,
  getDraft,
  hasUnread,
  markSent,
  readModel,
  settleFields,
} from './form-state'
import type { FormHOCOptions, FormProps, FormViewProps, LiveModel } from './form-types'

/** What a field tells before it has told anything. */
export const INIT: ChangeEvent<never> = { target: { isValid: true } }

interface Held<Props> {
  props: Props
  states: FieldStates
  /**
   * Kept as long as the model is the same object; a change of other properties alone does not ask
   * the fields again.
   */
  canEdit: Record<string, boolean>
  /** The last press on Save that had nothing to save, or what could not be read. */
  idleSave?: object
}

/** Adds to the properties of a form what is typed into it, and saves what of that differs. */
export const buildFormPropsStream =
  <Values extends object, Model, Saved, Props extends FormProps<Saved, Model>>(
    options: FormHOCOptions<Values, Model, Saved>,
  ) =>
  (props$: Observable<Props>) => {
    if (!Array.isArray(options?.fields))
      throw new Error('FormHOC expected to receive a valid options object')
    const fields = options.fields as unknown as readonly AnyField[]
    // Carries no value: it only says that `held` was replaced, so the replacement has to come
    // first.
    const typed$ = new Subject<void>()
    let held: Held<Props>

    function follow(props: Props) {
      const { model, isEditing } = props
      const isSameEdit = Boolean(held?.props.isEditing) === Boolean(isEditing)
      const canEdit =
        held && held.props.model === model
          ? held.canEdit
          : byName(fields, ({ canEdit = true }) =>
              typeof canEdit === 'function' ? canEdit(model, props) : canEdit,
            )
      // When editing begins or ends, the former states are left out, which drops typed values and
      // errors.
      const states = readModel(fields, model, isSameEdit ? held?.states : undefined)
      // The draft is entered with the first properties only. Later it would overwrite what was
      // typed since.
      held = { ...held, props, states: held ? states : enterDraft(states, props.draft), canEdit }
    }

    // Built once, so that the view gets the same handlers with each emission.
    const constraints = byName(fields, (field) => field.constraints)
    const onChange = byName(fields, ({ property }) => ({ target }: ChangeEvent<unknown>) => {
      held = { ...held, states: enterValue(held.states, property, target) }
      typed$.next()
    })

    const tellDraft = () => held.props.onDraft?.(getDraft(held.states))

    /** False when the user would rather go on editing. */
    async function followOthers(live: LiveModel): Promise<boolean> {
      // The owner holds the draft before the wait begins, in case the form is gone when the answer
      // comes.
      tellDraft()
      const model = await live.refresh()
      if (model) follow({ ...held.props, model: model as Model })
      const conflicts = findConflicts(fields, held.states)
      const sides = conflicts.length ? await live.settleConflicts(conflicts) : []
      conflicts.forEach((conflict, at) => {
        const side = sides?.[at]
        if (side) held = { ...held, states: settleFields(held.states, conflict, side) }
      })
      // Shows the refreshed model and the settled fields, even if the save stops here.
      typed$.next()
      // Others may have gone on while the user was asked.
      return sides?.length ? followOthers(live) : sides !== undefined
    }

    async function onSave(event?: SyntheticEvent) {
      event?.stopPropagation()
      event?.preventDefault()
      options.beforeSave?.()
      // A function, because settling conflicts can change the answer during the save.
      const isDirty = () => describeForm(fields, held.states).isDirty
      const { live, onCancel } = held.props
      // An unchanged form is cancelled. One with an unreadable text stays open, and the new
      // `idleSave` object reaches the view as a failure.
      if (!isDirty() || hasUnread(held.states)) {
        held = { ...held, idleSave: {} }
        typed$.next()
        return isDirty() ? undefined : onCancel?.()
      }
      if (live && !(await followOthers(live))) return
      // If the user chose the others' values throughout, nothing is left to send.
      if (!isDirty()) return live?.onGiveWay()
      const { model, onSave } = held.props
      const changes = collectChanges(
        fields,
        describeForm(fields, held.states),
        model,
      ) as Partial<Values>
      tellDraft()
      // Noted before sending, so that a later refresh that brings these values back is not taken
      // for somebody else's change.
      held = { ...held, states: markSent(held.states) }
      onSave?.(options.serializeModel?.(changes, model) ?? (changes as Saved))
    }

    return merge(props$.pipe(tap(follow)), typed$).pipe(
      map(() => {
        const { onCancel, ...props } = held.props
        const form = describeForm(fields, held.states)
        const { canEdit, idleSave } = held
        // Whoever saves an empty form learns what it needs, as after any other refusal.
        const failure = props.failure ?? idleSave
        return { ...props, ...form, failure, constraints, canEdit, onChange, onSave }
      }),
    ) as unknown as Observable<Omit<Props, 'onSave' | 'onCancel'> & FormViewProps<Values>>
  }
