/*
 * Sets a form into a dialog frame whose Save button lies outside the form. A press on Save goes
 * into a subject that the form hears as `triggerSave$`, and the form answers through `onSave` with
 * its values. The record shown comes from `useLiveRecord`, which also gives the form a way to read
 * it again before saving. A save may outlast the dialog, so its owner is told with the values
 * whether the dialog has left by then.
 */
import { type ComponentType, type MouseEvent, type ReactNode, useEffect, useState } from 'react'
import { type Observable, Subject } from 'rxjs'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { ButtonState } from '~/core-components/enums'
import { I18nComponent } from '~/core-utilities/i18n'
import type { SettleConflicts } from '~/domain/merge-edit'
import type { MessageKey } from '~/i18n/en'
import { FormPlaceContext } from '~/state/modals/form-place'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { useHasLeft, useUnsavedEntries } from '~/state/modals/modal-hoc'
import type { FormModalProps } from '~/state/modals/request-modal-builders'
import { FormButtons } from './form-buttons'
import type { LiveModel } from './form-types'
import { FormWarning } from './form-warning'
import { useLiveRecord } from './live-record'

type Press = MouseEvent<HTMLButtonElement>

interface FormModalViewProps {
  className?: string
  mode: ButtonState
  onCancel(event: Press): void
  onTriggerSave(event: Press): void
  cancelLabel: string
  createLabel: string
  modalHeaderLabel: string
  children: ReactNode
}

export const BaseFormModalView = ({
  className,
  mode,
  onCancel,
  onTriggerSave,
  cancelLabel,
  createLabel,
  modalHeaderLabel,
  children,
}: FormModalViewProps) => (
  <Modal className={className}>
    <ModalHeader modalHeaderLabel={modalHeaderLabel} />
    <ModalContent>{children}</ModalContent>
    <ModalFooter>
      <FormButtons
        block="FormModal"
        mode={mode}
        cancelLabel={cancelLabel}
        saveLabel={createLabel}
        onCancel={onCancel}
        onSave={onTriggerSave}
      />
    </ModalFooter>
  </Modal>
)

export const FormModalView = I18nComponent(BaseFormModalView, [
  { prop: 'cancelLabel', code: 'default.button.cancel.label' },
  { prop: 'createLabel', code: 'default.button.save.label' },
  {
    prop: 'modalHeaderLabel',
    // The title differs from dialog to dialog, so its message is looked up from the `headerKey`
    // property, while the button labels have fixed codes.
    dynamic: ({ headerKey }: { headerKey: MessageKey }) => ({ code: headerKey }),
  },
])

/** What a form in a dialog is given. It answers each press on Save by `onSave` with its values. */
export interface DialogFormProps<Value, Model>
  extends Pick<FormModalProps<Value, Model>, 'model' | 'draft' | 'onSave' | 'onDraft'> {
  isEditing: boolean
  isSaving: boolean
  /** Why the save came to nothing. */
  failure?: unknown
  triggerSave$: Observable<unknown>
  onChangeIsDirty?(isDirty: boolean): void
  live?: LiveModel
}

/** Makes a dialog of a form: a title, the form, and the buttons Cancel and Save. */
export function FormModalHOC<Value, Model, ChildProps extends object = object>(
  WrappedComponent: ComponentType<DialogFormProps<Value, Model> & ChildProps>,
  { modalHeaderLabel }: { modalHeaderLabel: MessageKey },
  childProps?: ChildProps,
) {
  const FormModal = ({
    className,
    mode: requestMode,
    failure,
    onCancel,
    model: shown,
    place = {},
    collection,
    draft,
    onSave,
    onDraft,
    onStuck,
  }: FormModalProps<Value, Model>) => {
    const hasLeft = useHasLeft()
    // The initializer keeps one subject for the life of the dialog. A new one with each render
    // would leave the form listening to the first, where no press arrives any more.
    const [saves$] = useState(() => new Subject<unknown>())
    useEffect(() => () => saves$.complete(), [saves$])
    const { model, isGone, isReading, refresh } = useLiveRecord(shown, collection)
    // Reading the record outranks the mode of the request. The form then counts as saving, and the
    // guard for unsaved entries below is off.
    const mode = isReading ? ButtonState.WORKING : requestMode
    // Conflicts turn up only after the record was read again, and the dialog may have gone in the
    // meantime. Then nobody can be asked: `onStuck` is told, and the undefined result makes the
    // form stop without saving.
    const settleWhileHere: SettleConflicts = async (conflicts) => {
      if (!hasLeft()) return settleConflicts(conflicts)
      onStuck?.()
    }
    // Letting go of all changes closes the dialog like Cancel. The form gets `live` only with a
    // `collection`; without one it saves without reading the record again.
    const live = { refresh, settleConflicts: settleWhileHere, onGiveWay: () => onCancel?.() }
    // With a draft the dialog counts as dirty from its first render, before the form has reported
    // anything.
    const [isDirty, setIsDirty] = useState(Boolean(draft))
    // What is on its way goes on without the dialog, and brings it back when it fails.
    useUnsavedEntries(isDirty && (mode === ButtonState.START || mode === ButtonState.ERROR))
    return (
      <FormModalView
        className={className}
        mode={mode}
        onCancel={(event) => {
          // Keeps the press from the click handlers of enclosing components.
          event.stopPropagation()
          onCancel?.()
        }}
        onTriggerSave={(event) => saves$.next(event)}
        headerKey={modalHeaderLabel}
      >
        {isGone && <FormWarning message="failure.gone.message" />}
        <FormPlaceContext value={place}>
          <WrappedComponent
            model={model}
            live={collection ? live : undefined}
            draft={draft}
            isEditing
            isSaving={mode !== ButtonState.START}
            failure={failure}
            onSave={(value) => onSave(value, hasLeft())}
            onDraft={onDraft}
            triggerSave$={saves$}
            onChangeIsDirty={setIsDirty}
            {...(childProps as ChildProps)}
          />
        </FormPlaceContext>
      </FormModalView>
    )
  }
  return FormModal
}
