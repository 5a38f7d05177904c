import { type MouseEvent, useEffect, useState } from 'react'
import { combineLatest, distinctUntilChanged, finalize, map, Subject, scan } from 'rxjs'
import { ButtonState, ViewMode } from '~/core-components/enums'
import { useLatest } from '~/core-components/helpers'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { ProjectLayout } from '~/core-components/page/project-layout'
import { I18nMessage } from '~/core-utilities/i18n'
import { currentOf } from '~/core-utilities/streams/current-of'
import { FormResponse } from '~/forms/response'
import { isApprovableLocked } from '~/projects/locks'
import { RequirementHead } from '~/requirements/components/requirement-head'
import { RequirementNavigationBar } from '~/requirements/components/requirement-navigation-bar'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FormRequirement, FormResponseRecord } from '~/requirements/requirement-record'
import { type AnswerDraft, keepAnswers } from '~/requirements/store/answer-drafts'
import {
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from '~/requirements/store/form-answers'
import { updateFormDialogs } from '~/requirements/store/requirement-dialogs'
import { buildPropsByCollection, getWayBack } from '~/requirements/store/requirement-props'
import { getAnswerDrafts } from '~/requirements/store/selectors'
import { fuse, type PropStream } from '~/state/components/fuse'
import { requestToButtonState } from '~/state/requests/button-state'
import { QuickStatusButton } from '~/tasks/components/status/quick-status-button'
import { statusOf } from '~/tasks/components/status/status-selector'
import { TaskType } from '~/tasks/task-type'
import { FormButtons } from './form-buttons'
import { keepQuestions } from './keep-questions'

const { START, SUCCESS } = ButtonState

interface FormPage {
  collection: string
  requirement: FormRequirement | null
  breadcrumbPath: readonly NavigationBreadcrumbPath[]
  /** How the saving of the answers stands. */
  saveMode: ButtonState
  onGoBack(): void
  onClickEdit(event: MouseEvent): void
  onSaveForm(requirement: FormRequirement, response: FormResponseRecord): void
  /** The answers that are being saved are not waited for any more. */
  onLeaveSave(): void
  /** What was entered before the page was left or the app ended. */
  getDraft(response: string): AnswerDraft | undefined
  onDraftChange(response: string, answers: AnswerDraft): void
}

/**
 * Editing ends when the answers are saved, and with the form that it was begun for. Where answers wait to
 * be saved it goes on at once.
 */
function useEditing({ requirement, saveMode, onLeaveSave, getDraft, onDraftChange }: FormPage) {
  const id = requirement?.id
  const response = requirement?.formResponse?.id
  const draft = response ? getDraft(response) : undefined
  const isWaiting = Boolean(requirement && draft && !isApprovableLocked(requirement))
  const [isEditing, setIsEditing] = useState(isWaiting)
  const [seen, setSeen] = useState({ response, saveMode })
  if (seen.response !== response || seen.saveMode !== saveMode) {
    setSeen({ response, saveMode })
    if (seen.response !== response) setIsEditing(isWaiting)
    else if (seen.saveMode === SUCCESS && saveMode === START) setIsEditing(false)
  }
  const leave = useLatest(onLeaveSave)
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is left with each requirement
  useEffect(() => () => leave.current(), [id, leave])

  const toggle = () => {
    if (isEditing && response) onDraftChange(response, {})
    setIsEditing(!isEditing)
  }
  return { isEditing, toggle, draft }
}

const RequirementViewFormView = (props: FormPage) => {
  const { collection, requirement, saveMode, onSaveForm, onDraftChange } = props
  const { isEditing, toggle, draft } = useEditing(props)
  const [isDirty, setIsDirty] = useState(false)
  const [triggerSave$] = useState(() => new Subject<MouseEvent>())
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
          isEditing={isEditing}
          isDirty={isDirty}
          saveMode={saveMode}
          onToggleEditing={toggle}
          onSave={(event) => triggerSave$.next(event)}
        />
      }
    >
      <FormResponse
        key={requirement?.id}
        model={requirement?.formResponse}
        mode={requirement ? undefined : ViewMode.LOADING}
        isEditing={isEditing}
        // Until editing ends: what is typed meanwhile would go with it.
        isSaving={saveMode !== START}
        triggerSave$={triggerSave$}
        onSave={(response) => requirement && onSaveForm(requirement, response)}
        onIsDirtyChange={setIsDirty}
        draft={draft}
        onDraftChange={(answers) =>
          requirement?.formResponse && onDraftChange(requirement.formResponse.id, answers)
        }
        useKeyboardPadding
      />
    </ProjectLayout>
  )
}

const buildFormPage = (
  collection: string,
  { actions, options }: typeof updateProjectFormReqResponseReduxRequest,
  taskType: TaskType,
) => {
  const supply: PropStream<object, FormPage> = (state$, dispatch) => {
    const { taskStates, requirement$, breadcrumbPath$ } = buildPropsByCollection(collection, state$)
    const { showModal } = updateFormDialogs[taskType].actions
    const shown$ = requirement$.pipe(
      map((item) => (item ?? null) as FormRequirement | null),
      scan(keepQuestions),
    )
    const saveMode$ = state$.pipe(
      map((state) => requestToButtonState(options.getState(state))),
      distinctUntilChanged(),
    )
    let saveMode: ButtonState = START
    let hasLeft = false

    const saveForm: FormPage['onSaveForm'] = ({ id, formResponse }, { responses }) => {
      if (!formResponse?.id || saveMode !== START) return
      const answers = { id: formResponse.id, formVersion: formResponse.formVersion, responses }
      dispatch(
        actions.sendRequest(
          { data: { id }, body: { formResponse: answers, known: formResponse } },
          { isLeft: hasLeft },
        ),
      )
    }
    const leaveSave = () => {
      if (saveMode !== START) dispatch(actions.leaveRequest())
    }
    return () =>
      combineLatest([shown$, breadcrumbPath$, saveMode$]).pipe(
        map(([requirement, breadcrumbPath, mode]) => {
          saveMode = mode
          return {
            collection,
            requirement,
            breadcrumbPath,
            saveMode,
            onGoBack: () => void dispatch(getWayBack(requirement, taskStates)),
            onClickEdit(event: MouseEvent) {
              event.stopPropagation()
              if (requirement) dispatch(showModal({ model: requirement }))
            },
            onSaveForm: saveForm,
            onLeaveSave: leaveSave,
            getDraft: (response: string) => currentOf(state$.pipe(map(getAnswerDrafts)))[response],
            onDraftChange: (response: string, answers: AnswerDraft) =>
              void dispatch(keepAnswers({ response, answers })),
          }
        }),
        finalize(() => {
          hasLeft = true
        }),
      )
  }
  return fuse(supply)(RequirementViewFormView)
}

// The form that one requirement asks for, with its answers.

export const ProjectRequirementViewForm = buildFormPage(
  FORM_REQUIREMENT_COLLECTION,
  updateProjectFormReqResponseReduxRequest,
  TaskType.PROJECT,
)
export const AssetRequirementViewForm = buildFormPage(
  ASSET_FORM_REQUIREMENT_COLLECTION,
  updateAssetFormReqResponseReduxRequest,
  TaskType.ASSET,
)
