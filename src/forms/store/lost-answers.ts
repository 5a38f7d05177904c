import { dequal } from 'dequal'
import {
  catchError,
  delay,
  distinctUntilChanged,
  EMPTY,
  exhaustMap,
  filter,
  from,
  groupBy,
  map,
  merge,
  mergeMap,
  switchMap,
  takeUntil,
} from 'rxjs'
import { getModelState } from '~/app/model/selectors'
import { watchRecord } from '~/app/model/watch-record'
import { GONE } from '~/core-utilities/failures'
import { DATA_TAG_LINK_COLLECTION } from '~/data-tags/names'
import { type AnswerDraft, getResponseId, toEdit } from '~/forms/answer-draft'
import { tellDeleted } from '~/forms/fields/merge-answers'
import { FORM_RESPONSE_COLLECTION } from '~/forms/names'
import { makeActionCreator, ofType } from '~/state/action'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { requestLogout } from '~/state/session-actions'
import { type AnswerDrafts, answersNotSaved, dropAnswers } from './answer-drafts'
import { getAnswerDrafts } from './selectors'

/** Shows once more what was entered into forms that are deleted. */
export const showLostAnswers = makeActionCreator(getAnswerDrafts.prefix, 'SHOW_LOST_ANSWERS')

/** What has to be there for the answers to be seen: with those to a tag also the link by which its record bears it. */
const findPaths = ({ record: { collection, id } }: AnswerDraft): [string, string][] =>
  collection === FORM_RESPONSE_COLLECTION
    ? [
        [collection, id],
        [DATA_TAG_LINK_COLLECTION, id],
      ]
    : [[collection, id]]

export const findLost = (drafts: AnswerDrafts) =>
  Object.values(drafts).filter(({ refusal }) => refusal === GONE.code)

/** In ms. An editor that is open adds what was typed there and not saved. */
const LATE = 1000

/** No row and no page tell of a deleted form any more, and nobody else could save what waits for it. */
export const findLostAnswers = injectEpic(['$domain', 'FirebaseUtil'], (action$, store, services) =>
  action$.pipe(
    filter(() => getModelState(store.getState()).user !== null),
    map(() => getAnswerDrafts(store.getState())),
    distinctUntilChanged(),
    map((drafts) =>
      Object.values(drafts)
        .filter(({ refusal }) => refusal !== GONE.code)
        .flatMap((draft) => findPaths(draft).map((path) => [getResponseId(draft), path] as const)),
    ),
    distinctUntilChanged((one, other) => dequal(one, other)),
    switchMap((waiting) =>
      merge(
        ...waiting.map(([response, path]) =>
          watchRecord(services, path).pipe(
            delay(LATE),
            map(() => answersNotSaved({ response, refusal: GONE.code })),
          ),
        ),
      ),
    ),
    takeUntil(action$.pipe(ofType(requestLogout))),
  ),
)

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
