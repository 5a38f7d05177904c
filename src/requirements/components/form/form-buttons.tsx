/*
 * Draws the buttons for the answers of a form: the status, a switch between editing and
 * cancelling, and, only while editing, the saving. It holds no state of its own: the parent passes
 * in how things stand and changes them through the two callbacks.
 */
import type { MouseEvent } from 'react'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState } from '~/core-components/enums'
import { I18nMessage } from '~/core-utilities/i18n'
import type { FormRequirement } from '~/requirements/requirement-record'
import { QuickStatusButton } from '~/tasks/components/status/quick-status-button'
import { statusOf } from '~/tasks/components/status/status-selector'

interface FormButtonsProps {
  requirement: FormRequirement | null
  /** Not once the work is finished. */
  mayEdit: boolean
  isEditing: boolean
  isDirty: boolean
  /** How the saving of the answers stands. */
  saveMode: ButtonState
  /**
   * Serves both to begin and to cancel. The button is disabled unless `saveMode` is START, so
   * editing can't be cancelled from here during a save.
   */
  onToggleEditing(): void
  onSave(event: MouseEvent): void
}

const { START } = ButtonState

/** What can be done with the answers, within the thumb's reach. */
export const FormButtons = ({
  requirement,
  mayEdit,
  isEditing,
  isDirty,
  saveMode,
  onToggleEditing,
  onSave,
}: FormButtonsProps) => {
  // Both conditions are needed: in a mode other than START the button keeps its usual look, even
  // with nothing changed. Only style and label depend on this; `onSave` stays bound.
  const hasNothingToSave = !isDirty && saveMode === START
  return (
    <>
      <QuickStatusButton isPlain className="phone-only" {...statusOf(requirement)} />
      <Button
        className={isEditing ? 'button' : 'button button-primary'}
        icon={isEditing ? undefined : 'Form'}
        label={<I18nMessage message={isEditing ? 'default.cancel.label' : 'default.edit.label'} />}
        disabled={!mayEdit || saveMode !== START}
        onClick={onToggleEditing}
      />
      {isEditing && (
        <StatefulButton
          usePropState
          startClassName={hasNothingToSave ? 'StatefulButton_plain' : undefined}
          mode={saveMode}
          startLabel={
            <I18nMessage
              message={
                hasNothingToSave ? 'forms.buttons.save.changes.no.label' : 'default.save.label'
              }
            />
          }
          onClick={onSave}
        />
      )}
    </>
  )
}
