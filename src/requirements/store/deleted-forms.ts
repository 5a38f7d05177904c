/*
 * Failures that mean a form is gone are turned into a showing of its unsaved answers, and then
 * into an action that ends the draft. Two streams find the drafts, one by requirement id and one
 * by response id, and share the rest of the way.
 */
import { catchError, EMPTY, exhaustMap, filter, from, groupBy, map, merge, mergeMap } from 'rxjs'
import { GONE, getFailureMessage } from '~/core-utilities/failures'
import { tellDeleted } from '~/forms/fields/merge-answers'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { answersNotSaved, getResponseId, keepAnswers } from './answer-drafts'
import { toEdit } from './form-answers'
import { assetFormRequirementReduxItem, projectFormRequirementReduxItem } from './items'
import { getAnswerDrafts } from './selectors'

/**
 * With a deleted form its page goes too, so what was entered there is shown once more. It leaves the device
 * when its member has seen it.
 */
export const onDeletedForm: Epic = (action$, store) => {
  // Read anew for each failure, so that answers entered since the epic started are found.
  const getDrafts = () => Object.values(getAnswerDrafts(store.getState()))
  const read$ = action$.pipe(
    ofType(
      assetFormRequirementReduxItem.actions.loadItemError,
      projectFormRequirementReduxItem.actions.loadItemError,
    ),
    filter(({ payload }) => getFailureMessage(payload.err) === GONE.code),
    mergeMap(({ meta }) => getDrafts().filter(({ requirement }) => requirement.id === meta?.id)),
  )
  const sent$ = action$.pipe(
    ofType(answersNotSaved),
    filter(({ payload }) => payload.refusal === GONE.code),
    mergeMap(({ payload }) => getDrafts().filter((one) => getResponseId(one) === payload.response)),
  )
  // Grouping by response lets different forms be shown independently, while exhaustMap drops a
  // second failure of a form that is still being shown. Empty answers make the reducer remove the
  // draft. A rejected showing is caught inside, so the draft stays and the epic goes on listening.
  return merge(read$, sent$).pipe(
    groupBy(getResponseId),
    mergeMap((draft$) =>
      draft$.pipe(
        exhaustMap((draft) =>
          from(tellDeleted(toEdit(draft))).pipe(
            map(() => keepAnswers({ ...draft, answers: {} })),
            catchError(() => EMPTY),
          ),
        ),
      ),
    ),
  )
}
