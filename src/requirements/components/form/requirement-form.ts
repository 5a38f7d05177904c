import type { MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, finalize, map, scan } from 'rxjs'
import { ButtonState } from '~/core-components/enums'
import { type AnswerDraft, fillIn, getResponseId } from '~/forms/answer-draft'
import {
  cancelAnswers,
  dropAnswers,
  keepAnswers,
  savingAnswers,
  sendAnswers,
} from '~/forms/store/answer-drafts'
import { getAnswerDrafts } from '~/forms/store/selectors'
import {
  ASSET_FORM_REQUIREMENT_COLLECTION,
  FORM_REQUIREMENT_COLLECTION,
} from '~/requirements/names'
import type { FormRequirement } from '~/requirements/requirement-record'
import {
  toAnswersUpdate,
  updateAssetFormReqResponseReduxRequest,
  updateProjectFormReqResponseReduxRequest,
} from '~/requirements/store/form-answers'
import {
  assetFormRequirementReduxItem,
  projectFormRequirementReduxItem,
} from '~/requirements/store/items'
import { updateFormDialogs } from '~/requirements/store/requirement-dialogs'
import { buildPropsByCollection, getWayBack } from '~/requirements/store/requirement-props'
import { fuse, type PropStream } from '~/state/components/fuse'
import { getShownMode } from '~/state/lists/list-state'
import { requestToButtonState } from '~/state/requests/button-state'
import { TaskType } from '~/tasks/task-type'
import { watchAnswerLock } from './answer-lock'
import { keepQuestions } from './keep-questions'
import { type FormPage, RequirementViewFormView } from './requirement-form-view'

const { START } = ButtonState

const buildFormPage = (
  collection: string,
  item: typeof projectFormRequirementReduxItem,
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
    const loading$ = state$.pipe(map(item.options.getState), distinctUntilChanged())
    const saveMode$ = state$.pipe(
      map((state) => requestToButtonState(options.getState(state))),
      distinctUntilChanged(),
    )
    const drafts$ = state$.pipe(map(getAnswerDrafts), distinctUntilChanged(), map(Object.values))
    const lock$ = watchAnswerLock(shown$)
    let saveMode: ButtonState = START
    let hasLeft = false

    const saveForm: FormPage['onSaveForm'] = (draft) => {
      if (!getResponseId(draft) || saveMode !== START) return
      dispatch(savingAnswers(draft))
      dispatch(actions.sendRequest(toAnswersUpdate(draft, fillIn(draft)), { isLeft: hasLeft }))
    }
    const leaveSave = () => {
      if (saveMode !== START) dispatch(actions.leaveRequest())
    }
    return () =>
      combineLatest([shown$, loading$, breadcrumbPath$, saveMode$, drafts$, lock$]).pipe(
        map(([requirement, loading, breadcrumbPath, mode, drafts, lock]) => {
          saveMode = mode
          return {
            collection,
            requirement,
            mode: getShownMode(loading),
            onRetryLoad: () => void dispatch(item.actions.retryItem({}, { id: loading.id })),
            breadcrumbPath,
            saveMode,
            onGoBack: () => void dispatch(getWayBack(requirement, taskStates)),
            onClickEdit(event: MouseEvent) {
              event.stopPropagation()
              if (requirement) dispatch(showModal({ model: requirement }))
            },
            onSaveForm: saveForm,
            onLeaveSave: leaveSave,
            drafts: drafts.filter((draft) => draft.record.id === requirement?.id),
            lock,
            onKeep: (draft: AnswerDraft) => void dispatch(keepAnswers(draft)),
            onCancel: (draft: AnswerDraft) => void dispatch(cancelAnswers(draft)),
            onSend: (draft: AnswerDraft) => void dispatch(sendAnswers(draft)),
            onDelete: (draft: AnswerDraft) => void dispatch(dropAnswers(draft)),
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
  projectFormRequirementReduxItem,
  updateProjectFormReqResponseReduxRequest,
  TaskType.PROJECT,
)
export const AssetRequirementViewForm = buildFormPage(
  ASSET_FORM_REQUIREMENT_COLLECTION,
  assetFormRequirementReduxItem,
  updateAssetFormReqResponseReduxRequest,
  TaskType.ASSET,
)
