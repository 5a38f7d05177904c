import { catchError, EMPTY, exhaustMap, filter, from, groupBy, map, merge, mergeMap } from 'rxjs'
import { GONE } from '~/core-utilities/failures'
import { getResponseId, toEdit } from '~/forms/answer-draft'
import { tellDeleted } from '~/forms/fields/merge-answers'
import { makeActionCreator, ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { type AnswerDrafts, answersNotSaved, dropAnswers } from './answer-drafts'
import { getAnswerDrafts } from './selectors'

/** Shows once more what was entered into forms that are deleted. */
export const showLostAnswers = makeActionCreator(getAnswerDrafts.prefix, 'SHOW_LOST_ANSWERS')

export const findLost = (drafts: AnswerDrafts) =>
  Object.values(drafts).filter(({ refusal }) => refusal === GONE.code)

/**
 * With a deleted form its page goes too, so what was entered there is shown once more. It leaves the device
 * when its member has seen it.
 */
export const tellLostAnswers: Epic = (action$, store) => {
  const listLost = () => findLost(getAnswerDrafts(store.getState()))
  const found$ = action$.pipe(
    ofType(answersNotSaved),
    filter(({ payload }) => payload.refusal === GONE.code),
    mergeMap(({ payload }) => listLost().filter((one) => getResponseId(one) === payload.response)),
  )
  return merge(found$, action$.pipe(ofType(showLostAnswers), mergeMap(listLost))).pipe(
    groupBy(getResponseId),
    mergeMap((draft$) =>
      draft$.pipe(
        exhaustMap((draft) =>
          from(tellDeleted(toEdit(draft))).pipe(
            map(() => dropAnswers(draft)),
            catchError(() => EMPTY),
          ),
        ),
      ),
    ),
  )
}
