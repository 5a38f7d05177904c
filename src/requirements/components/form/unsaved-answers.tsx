import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { FormWarning } from '~/core-components/entry/form/form-warning'
import { I18nMessage } from '~/core-utilities/i18n'
import { FormResponse } from '~/forms/response'
import { serializeModel } from '~/forms/response/answer-values'
import type { AnswerDraft } from '~/requirements/store/answer-drafts'
import './unsaved-answers.css'

interface UnsavedAnswersProps {
  draft: AnswerDraft
  onDelete(): void
}

/** What was entered too late to be saved stays readable, until its member deletes it. */
export const UnsavedAnswers = ({ draft, onDelete }: UnsavedAnswersProps) => {
  const { requirement, answers, refusal = 'failure.approved.message' } = draft
  const { fields = [], ...response } = requirement.formResponse ?? {}
  const isEntered = (_: unknown, at: number) => Object.hasOwn(answers, fields[at]?.id ?? '')
  const { responses } = serializeModel(fields, new Map(Object.entries(answers)), response)
  return (
    <section className="UnsavedAnswers">
      <FormWarning message="forms.answers.unsaved.message" />
      <p>
        <I18nMessage message={refusal} />
      </p>
      <FormResponse
        model={{ fields: fields.filter(isEntered), responses: responses.filter(isEntered) }}
      />
      <StatefulButton
        useConfirmation
        usePropState
        startClassName="StatefulButton_plain"
        startLabel={<I18nMessage message="default.delete.label" />}
        onClick={onDelete}
      />
    </section>
  )
}
