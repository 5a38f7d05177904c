import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState } from '~/core-components/enums'
import './form-buttons.css'

type Press = (event: MouseEvent<HTMLButtonElement>) => void

interface FormButtonsProps {
  /** Whose buttons they are, for their classes. */
  block: 'FormModal' | 'CreateCard'
  mode: ButtonState
  /** False while there is nothing to save, or something wrong with it. */
  canSave?: boolean
  cancelLabel: string
  saveLabel: string
  onCancel: Press
  onSave: Press
}

/** Cancel and Save under a form. Nothing can be pressed while its command runs or shows how it went. */
export const FormButtons = ({
  block,
  mode,
  canSave = true,
  cancelLabel,
  saveLabel,
  onCancel,
  onSave,
}: FormButtonsProps) => (
  <>
    <Button
      className={`${block}__cancelButton`}
      disabled={mode !== ButtonState.START}
      label={cancelLabel}
      onClick={onCancel}
    />
    <StatefulButton
      usePropState
      mode={mode}
      disabled={!canSave}
      buttonClassName={`${block}__saveButton`}
      startClassName={`${block}__saveButton_start`}
      frontClassName={`${block}__saveButton_content`}
      backClassName={`${block}__saveButton_content`}
      workingIconClassName={`${block}__saveButton_icon`}
      startLabel={saveLabel}
      onClick={onSave}
    />
  </>
)
