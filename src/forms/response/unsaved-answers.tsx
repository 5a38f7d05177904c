/*
 * Shows the answers of a draft that is not saved, says why or that they are waiting, and lets the
 * member send or delete them. fillIn makes questions and responses of the draft, and only those
 * that were entered go on to FormResponse, which shows them for reading because isEditing is not
 * set.
 */
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { FormWarning } from '~/core-components/entry/form/form-warning'
import { useWaitingText } from '~/core-components/marks/waiting'
import { I18nMessage } from '~/core-utilities/i18n'
import { type AnswerDraft, fillIn } from '~/forms/answer-draft'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { FormResponse } from './form-response'
import './unsaved-answers.css'

interface UnsavedAnswersProps {
  draft: AnswerDraft
  /** The message key of why they can't be saved, where that is known without a try. */
  obstacle?: string
  onSend(draft: AnswerDraft): void
  onDelete(draft: AnswerDraft): void
}

/** What was entered and is not saved stays readable beside what is, until its member deletes it. */
export const UnsavedAnswers = ({ draft, obstacle, onSend, onDelete }: UnsavedAnswersProps) => {
  // Both buttons are disabled while the draft is being sent, so it can't be deleted or sent again
  // meanwhile.
  const { answers, isSending } = draft
  // An obstacle goes before the refusal of the draft and also takes the save button away. After a
  // refusal alone the button stays, for another try.
  const reason = obstacle ?? draft.refusal
  // Called even when a reason is shown instead, since a hook has to run on every render.
  const waitingText = useWaitingText(() => getWaitingText('answers'))
  const { fields, responses } = fillIn(draft)
  // Filters both lists by the same index, so each response stays with its question. The key alone
  // counts: an answer emptied to null was entered too.
  const isEntered = (_: unknown, at: number) => Object.hasOwn(answers, fields[at]?.id ?? '')
  return (
    <section className="UnsavedAnswers">
      <FormWarning message={reason ? 'forms.answers.unsaved.message' : waitingText} />
      {reason && (
        <p>
          <I18nMessage message={reason} />
        </p>
      )}
      <FormResponse
        model={{ fields: fields.filter(isEntered), responses: responses.filter(isEntered) }}
      />
      <div className="UnsavedAnswers__buttons">
        <StatefulButton
          useConfirmation
          usePropState
          disabled={isSending}
          startClassName="StatefulButton_plain"
          startLabel={<I18nMessage message="default.delete.label" />}
          onClick={() => onDelete(draft)}
        />
        {!obstacle && (
          <Button
            className="button"
            disabled={isSending}
            label={<I18nMessage message="default.save.label" />}
            onClick={() => onSend(draft)}
          />
        )}
      </div>
    </section>
  )
}
