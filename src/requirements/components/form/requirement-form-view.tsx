import { type MouseEvent, useEffect, useMemo, useState } from 'react'
import { Subject } from 'rxjs'
import { FormWarning } from '~/core-components/entry/form/form-warning'
import { ButtonState, type ViewMode } from '~/core-components/enums'
import { useLatest } from '~/core-components/helpers'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import {
  type AnswerDraft,
  type EnteredAnswers,
  getResponseId,
  refreshDraft,
} from '~/forms/answer-draft'
import { FormResponse } from '~/forms/response'
import { UnsavedAnswers } from '~/forms/response/unsaved-answers'
import { RequirementHead } from '~/requirements/components/requirement-head'
import { RequirementNavigationBar } from '~/requirements/components/requirement-navigation-bar'
import type { FormRequirement } from '~/requirements/requirement-record'
import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import { QuickStatusButton } from '~/tasks/components/status/quick-status-button'
import { statusOf } from '~/tasks/components/status/status-selector'
import { isOver } from '~/tasks/task-status'
import { WORK_LOCK } from './answer-lock'
import { FormButtons } from './form-buttons'

const { START, SUCCESS } = ButtonState

export interface FormPage {
  collection: string
  requirement: FormRequirement | null
  /** How far the requirement has come while there is none. */
  mode: ViewMode
  onRetryLoad(): void
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  /** How the saving of the answers stands. */
  saveMode: ButtonState
  onGoBack(): void
  onClickEdit(event: MouseEvent): void
  onSaveForm(draft: AnswerDraft): void
  /** The answers that are being saved are not waited for any more. */
  onLeaveSave(): void
  /** What was entered for the requirement and not saved, also before the app ended. */
  drafts: readonly AnswerDraft[]
  /** The message key of why the member can't fill the form in. */
  lock?: string
  onKeep(draft: AnswerDraft): void
  onCancel(draft: AnswerDraft): void
  onSend(draft: AnswerDraft): void
  onDelete(draft: AnswerDraft): void
}

/**
 * Editing ends when the answers are saved, and with the form that it was begun for. Where answers wait to
 * be saved it goes on at once. Finished work is only read.
 */
function useEditing({ requirement, saveMode, lock, onLeaveSave }: FormPage, hasDraft: boolean) {
  const id = requirement?.id
  const response = requirement?.formResponse?.id
  const status = requirement?.status
  const [isBegun, setIsBegun] = useState(hasDraft)
  const [seen, setSeen] = useState({ response, saveMode, status })
  if (seen.response !== response || seen.saveMode !== saveMode || seen.status !== status) {
    setSeen({ response, saveMode, status })
    const isSaved = seen.saveMode === SUCCESS && saveMode === START && !hasDraft
    const isHandedIn = seen.status !== status && isOver(status) && !hasDraft
    if (seen.response !== response) setIsBegun(hasDraft)
    else if (isSaved || isHandedIn) setIsBegun(false)
  }
  const leave = useLatest(onLeaveSave)
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is left with each requirement
  useEffect(() => () => leave.current(), [id, leave])

  const mayEdit = Boolean(requirement && !lock)
  return { mayEdit, isEditing: isBegun && mayEdit, setIsEditing: setIsBegun }
}

/** A form to fill in for a requirement, with what was entered and not saved yet. */
export const RequirementViewFormView = (props: FormPage) => {
  const { collection, requirement, saveMode, drafts, lock, onKeep, onSaveForm } = props
  const response = requirement?.formResponse
  const draft = drafts.find((one) => getResponseId(one) === response?.id)
  const { mayEdit, isEditing, setIsEditing } = useEditing(props, draft !== undefined)
  const [isDirty, setIsDirty] = useState(false)
  const [triggerSave$] = useState(() => new Subject<MouseEvent>())
  // It compares all answers, and the page is drawn with each key.
  const begun = useMemo(
    () => (draft && requirement ? refreshDraft(draft, requirement) : undefined),
    [draft, requirement],
  )
  const toDraft = (answers: EnteredAnswers) =>
    requirement && { record: begun?.record ?? requirement, answers, sent: draft?.sent }
  const toggle = () => {
    if (isEditing && draft) props.onCancel(draft)
    setIsEditing(!isEditing)
  }
  return (
    <ProjectLayout
      className="RequirementViewForm"
      title={<I18nMessage message="requirements.views.form.title" />}
      breadcrumbPath={props.breadcrumbPath}
      showBackButton
      onGoBack={props.onGoBack}
      headerRightContent={
        <QuickStatusButton
          isPlain
          className="wide-only"
          {...statusOf(requirement)}
          disabled={isEditing}
        />
      }
      navBarContent={<RequirementNavigationBar collection={collection} />}
      bannerContent={
        <RequirementHead
          className="RequirementViewBannerForm"
          requirement={requirement}
          onClickEdit={props.onClickEdit}
        />
      }
      footerContent={
        <FormButtons
          requirement={requirement}
          mayEdit={mayEdit}
          isEditing={isEditing}
          isDirty={isDirty}
          saveMode={saveMode}
          onToggleEditing={toggle}
          onSave={(event) => triggerSave$.next(event)}
        />
      }
    >
      {lock === WORK_LOCK && <FormWarning message={lock} />}
      {drafts.map(
        (one) =>
          (one !== draft || !isEditing) && (
            <UnsavedAnswers
              key={getResponseId(one)}
              draft={one}
              obstacle={lock}
              onSend={props.onSend}
              onDelete={props.onDelete}
            />
          ),
      )}
      <RetryLoadContext value={props.onRetryLoad}>
        <FormResponse
          key={requirement?.id}
          model={response}
          mode={requirement ? undefined : props.mode}
          isEditing={isEditing}
          // Until editing ends: what is typed meanwhile would go with it.
          isSaving={saveMode !== START}
          triggerSave$={triggerSave$}
          onSave={(_response, answers) => {
            const saved = toDraft(answers)
            if (saved) onSaveForm(saved)
          }}
          onIsDirtyChange={setIsDirty}
          draft={begun?.answers}
          onDraftChange={(answers) => {
            const entered = toDraft(answers)
            if (entered) onKeep(entered)
          }}
          useKeyboardPadding
        />
      </RetryLoadContext>
    </ProjectLayout>
  )
}
