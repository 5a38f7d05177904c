import { catchError, EMPTY, mergeMap, type Observable, of } from 'rxjs'
import { isFinal, isRecoverable } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import type { HttpResponse } from '~/platform/http-client'
import { ofType, type ReduxAction } from '~/state/action'
import { isErrorViewMode, ViewMode } from '~/state/enums'
import type { EpicStore } from '~/state/epics/epic'
import { askAgain } from '~/state/syncing/ask-again'
import { describeFailure, sendWithRetries } from '~/state/syncing/back-off'
import type { ItemSettings } from './item-options'
import type { ReduxObservableItemReducers } from './item-reducer'
import type { ItemMarks, ReduxObservableItemActions, ReduxObservableItemState } from './item-state'

/** The epics pass the record on without looking into it, so one type serves all. */
export type ItemSlice = ReduxObservableItemState<ItemMarks>

export interface ItemParts {
  actions: ReduxObservableItemActions<ItemMarks>
  options: ItemSettings<ItemMarks>
  reducers: ReduxObservableItemReducers<ItemMarks>
}

interface Failure {
  err: unknown
  mode: ViewMode
}

/** What cannot be shown is observed no longer. */
const giveUp = ({ actions }: ItemParts, id: string, failure: Failure): Observable<ReduxAction> =>
  of(actions.loadItemError(failure, { id }), actions.destroyItem({}, { id }))

const reportGone = (parts: ItemParts, id: string) =>
  giveUp(parts, id, {
    mode: ViewMode.EOTHER,
    err: Object.assign(new Error('NO_DATA'), { status: 404 }),
  })

interface Run {
  action$: Observable<ReduxAction>
  store: EpicStore
}

/** The whole record. Late answers are told from others by the id in their meta. */
export function requestItem(parts: ItemParts, { action$, store }: Run, id: string) {
  const { actions, options } = parts
  const { itemFactory, logger, parseItem } = options
  const meta = { id }
  const send = () => itemFactory.sendRequest({ id }, store.getState())
  return sendWithRetries(() => askAgain(send), {
    logger,
    name: 'requestItem',
    mayPass: isRecoverable,
    onDelay: (err) => store.dispatch(actions.loadItemDelay(describeFailure(err), meta)),
    asked$: action$.pipe(ofType(actions.retryItem)),
  }).pipe(
    mergeMap((answer) => {
      const { item } = options.parseItemResult(answer, parseItem)
      return item ? of(actions.loadItemSuccess({ item }, meta)) : reportGone(parts, id)
    }),
    catchError((err) => of(actions.loadItemError(describeFailure(err), meta))),
  )
}

/** "Not modified" comes as an error, though it is the usual answer. */
const acceptUnchanged = catchError<HttpResponse, Observable<HttpResponse>>((err) => {
  if (getErrorStatus(err) === 304) return of(err)
  throw err
})

/** The record again, only if it is another version than the one held. */
export function requestSync(parts: ItemParts, run: Run, { id, item }: ItemSlice) {
  const { store } = run
  const { actions, options } = parts
  if (!id) return EMPTY
  if (!item?.ETag) return requestItem(parts, run, id)
  const meta = { id }
  const request = { id, headers: { ETag: item.ETag } }

  const send = () => options.syncItemFactory.sendRequest(request, store.getState())
  return sendWithRetries(() => askAgain(send).pipe(acceptUnchanged), {
    logger: options.logger,
    name: 'requestSyncItem',
    mayPass: isRecoverable,
  }).pipe(
    mergeMap((answer): Observable<ReduxAction> => {
      const result = options.parseItemSyncResult(answer)
      if (result.item) return of(actions.syncItemSuccess({ item: result.item }, meta))
      if (result.hasChange) return reportGone(parts, id)
      // The record is as it was, so an error that was shown for lack of network has passed.
      const { mode, item: held } = options.getState(store.getState())
      return isErrorViewMode(mode) && held
        ? of(actions.syncItemSuccess({ item: held }, meta))
        : EMPTY
    }),
    catchError((err) => {
      const failure = describeFailure(err)
      return isFinal(err) ? giveUp(parts, id, failure) : of(actions.loadItemError(failure, meta))
    }),
  )
}
