/*
 * Draws either a placeholder button or a form for a new record, and keeps no state of its own. The
 * owner decides through showForm, and hears of clicks through the callbacks. Both forms share one
 * set of buttons, inline below the fields or in the footer of a dialog. While mode is anything but
 * START, the placeholder is disabled and the dialog ignores being dismissed.
 */
import { clsx } from 'clsx'
import type { ReactNode } from 'react'
import { I18nComponent } from '~/core-utilities/i18n'
import { Modal, ModalContent, ModalFooter, ModalHeader } from '~/state/modals/modal-frame'
import { Button } from '../buttons'
import { DialogLayer } from '../dialog-layer'
import { ButtonState } from '../enums'
import { FormButtons } from '../form/form-buttons'
import { SvgIcon, type SvgIconName } from '../icons'
import { ListItem } from '../rows'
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
}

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
  showForm,
  onShowForm,
  onHideForm,
  onTriggerSave,
  cancelLabel,
  createLabel,
  children,
}: CreateCardFace) {
  // A save that has begun must not lose its form, so this guards both the placeholder and the
  // dismissal of the dialog.
  const isReady = mode === ButtonState.START
  const placeholder = (
    <ListItem className={clsx('CreateCard', className)}>
      <Button
        className="CreateCard_placeholder"
        label={placeholderLabel}
        labelClass={placeholderLabelClass}
        disabled={!isReady}
        onClick={onShowForm}
      >
        {svgIcon && <SvgIcon icon={svgIcon} className="CreateCard_placeholder__svgIcon" />}
      </Button>
    </ListItem>
  )
  // Built once and placed in one of two spots below. Saving goes through onTriggerSave, since the
  // form itself belongs to the owner.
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
  // The children are left out here, so a form that is hidden unmounts and loses what its
  // components held in state.
  if (!showForm) return placeholder
  if (!isModal)
    return (
      <div className={clsx('CreateCard CreateCard_form', className)}>
        {children}
        {buttons}
      </div>
    )
  // The placeholder stays in the list beneath the dialog, so the rows around it keep their places.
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

export const CreateCardView = I18nComponent(BaseCreateCardView, [
  { prop: 'cancelLabel', code: 'default.button.cancel.label' },
  { prop: 'createLabel', code: 'default.button.save.label' },
])
