/*
 * Draws the create card in its three shapes: the button alone, the form in its place, or the
 * button with the form in a dialog above it. Whether the form is open and what the buttons do come
 * from outside; the view itself only looks after the keyboard focus. The command's mode locks the
 * opening button and the dismissal of the dialog until the request is back at START.
 */
import { clsx } from 'clsx'
import { type ReactNode, useEffect, useRef } from 'react'
import { Button } from '~/core-components/buttons/button'
import { FormButtons } from '~/core-components/entry/form/form-buttons'
import { ButtonState } from '~/core-components/enums'
import { useTimer } from '~/core-components/helpers'
import { ListItem } from '~/core-components/lists/rows'
import { SvgIcon, type SvgIconName } from '~/core-components/marks/icons'
import { DialogLayer } from '~/core-components/overlays/dialog-layer'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { I18nComponent } from '~/core-utilities/i18n'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import './create-card.css'

export interface CreateCardLook {
  className?: string
  placeholderLabel?: ReactNode
  placeholderLabelClass?: string
  svgIcon?: SvgIconName
  /** The form opens in a dialog in place of the card. */
  isModal?: boolean
  modalHeaderLabel?: ReactNode
  /** How the command that creates the record stands. */
  mode?: ButtonState
  /** Hears whether the form is open. */
  onToggle?(isOpen: boolean): void
}

/**
 * What the view needs beyond the look that callers choose; the stream around the card supplies the
 * state and the handlers.
 */
interface CreateCardFace extends CreateCardLook {
  showForm: boolean
  onShowForm(): void
  onHideForm(): void
  onTriggerSave(): void
  cancelLabel: string
  createLabel: string
  /** The form, which lives only while it is shown. */
  children: ReactNode
}

export function BaseCreateCardView({
  className,
  placeholderLabel,
  placeholderLabelClass,
  svgIcon,
  isModal,
  modalHeaderLabel,
  mode = ButtonState.START,
  onToggle,
  showForm,
  onShowForm,
  onHideForm,
  onTriggerSave,
  cancelLabel,
  createLabel,
  children,
}: CreateCardFace) {
  const isReady = mode === ButtonState.START
  const button = useRef<HTMLButtonElement>(null)
  const form = useRef<HTMLDivElement>(null)
  const drawing = useTimer()

  // Also runs after the first drawing, so a listener hears `false` before anything was opened. A
  // new function in `onToggle` is told the present state again, so callers should pass a stable
  // one.
  useEffect(() => onToggle?.(showForm), [onToggle, showForm])

  // Button and form take each other's place, and the keyboard goes along.
  useEffect(() => {
    // With a dialog the button stays where it is, so there is no exchange to follow.
    if (!showForm || isModal) return
    // If the form has closed before the timer fires, `form.current` is null and nothing happens.
    const focusFirstInput = () =>
      form.current?.querySelector<HTMLElement>('input, textarea')?.focus()
    // The form draws its inputs after itself.
    if (!isPhoneBuild()) drawing.start(0, focusFirstInput)
    // Runs when the form closes. Removing the focused input drops the focus to the body, and only
    // then does the button take it; a focus that has moved elsewhere in the meantime is left
    // alone. The button is drawn again by this time, so its ref is filled.
    return () => {
      if (document.activeElement === document.body) button.current?.focus()
    }
  }, [showForm, isModal, drawing])

  // Used alone while the form is closed, and behind the dialog while that is open.
  const placeholder = (
    <ListItem className={clsx('CreateCard', className)}>
      <Button
        className="CreateCard_placeholder"
        label={placeholderLabel}
        labelClass={placeholderLabelClass}
        setButtonRef={button}
        disabled={!isReady}
        onClick={onShowForm}
      >
        {svgIcon && <SvgIcon icon={svgIcon} className="CreateCard_placeholder__svgIcon" />}
      </Button>
    </ListItem>
  )
  const buttons = (
    <div className="CreateCard__buttons">
      <FormButtons
        block="CreateCard"
        mode={mode}
        cancelLabel={cancelLabel}
        saveLabel={createLabel}
        onCancel={onHideForm}
        onSave={onTriggerSave}
      />
    </div>
  )
  if (!showForm) return placeholder
  if (!isModal)
    return (
      <div ref={form} className={clsx('CreateCard CreateCard_form', className)}>
        {children}
        {buttons}
      </div>
    )
  // The button stays in the list, so the list keeps its shape under the dialog. A dismissal during
  // a running command is ignored, as the form has to survive to show a failure with the typed
  // values intact.
  return (
    <>
      {placeholder}
      <DialogLayer className="modal-backdrop active" onDismiss={() => isReady && onHideForm()}>
        <Modal className="CreateCard_modal">
          <ModalHeader className="CreateCard_modal__header" modalHeaderLabel={modalHeaderLabel} />
          <ModalContent>
            <div className="CreateCard CreateCard_form">{children}</div>
          </ModalContent>
          <ModalFooter className="CreateCard_modal__footer">{buttons}</ModalFooter>
        </Modal>
      </DialogLayer>
    </>
  )
}

/**
 * These two labels are filled in from their message codes, which is why the card that uses this
 * view passes neither.
 */
export const CreateCardView = I18nComponent(BaseCreateCardView, [
  { prop: 'cancelLabel', code: 'default.button.cancel.label' },
  { prop: 'createLabel', code: 'default.button.save.label' },
])
