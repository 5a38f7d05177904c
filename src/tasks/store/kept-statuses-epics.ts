import {
  catchError,
  debounceTime,
  delay,
  EMPTY,
  filter,
  firstValueFrom,
  groupBy,
  ignoreElements,
  map,
  merge,
  mergeAll,
  mergeMap,
  type Observable,
  pipe,
  reduce,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { apiAnswer$ } from '~/core-utilities/api-answers'
import { getFailureMessage } from '~/core-utilities/failures'
import { isPageOpen, PAGE } from '~/core-utilities/open-pages'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { Services } from '~/platform/services'
import { ofType, type ReduxAction } from '~/state/action'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { readStoredState } from '~/state/persistence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { getIsOnline } from '~/state/server/server-status'
import { beforeStatus } from '~/tasks/before-status'
import { buildLogger } from '~/tasks/logger'
import {
  chooseStatus,
  followStatus,
  isToBeSent,
  type KeptStatus,
  resumeStatus,
  settleStatus,
} from './kept-statuses'
import { getKeptStatuses } from './selectors'
import { endWithRecord, tryStatus } from './send-status'

const logger = buildLogger('kept-statuses')

/** In ms, while the server can be reached. */
const BEFORE_ANOTHER_TRY = 10_000

/** In ms. Lists and pages hear of a change a little later, each for itself. */
const NEWS_TIME = 15_000

/** In ms: what is refused in that time for the same reason is told in one. */
const TOGETHER = 1000

/** When what waits may go: the server answers, or has failed for a moment only. */
const findChances = (action$: Observable<ReduxAction>, store: EpicStore) =>
  merge(
    action$.pipe(ofType(pingServerSuccess)),
    action$.pipe(
      ofType(chooseStatus, followStatus, settleStatus),
      debounceTime(BEFORE_ANOTHER_TRY),
      filter(() => getIsOnline(store.getState())),
    ),
  )

/**
 * Whether the other page that has files which go first still sees to a status. Meanwhile it may have sent that, or its
 * member may have taken it back there.
 */
async function isUpTo(page: string, id: string, store: EpicStore) {
  const isOpen = await isPageOpen(page)
  const stored = await readStoredState(getSignedInUserId() ?? '').catch(() => null)
  if (!stored) return true
  store.dispatch(followStatus({ id, page, stored }))
  const latest = getKeptStatuses(store.getState())[id]
  return latest?.state !== 'waiting' || latest.page !== page || isOpen
}

type Told = Pick<KeptStatus, 'id' | 'name'> & { reason: string }

/** Each row says what was refused there, but what has gone has none: that is named. */
const tellTogether = (
  { $toast, $translate }: Pick<Services, '$toast' | '$translate'>,
  hasRow: (id: string) => boolean,
) =>
  pipe(
    groupBy(({ id, reason }: Told) => (hasRow(id) ? reason : id), {
      duration: () => timer(TOGETHER),
    }),
    mergeMap((alike) =>
      alike.pipe(
        reduce((told, _next, at) => ({
          ...told,
          name: $translate.text('unsent.edits.label', { count: at + 1 }),
        })),
      ),
    ),
    tap(({ name, reason }) =>
      $toast.showMessageSync($translate.text(reason), name, TOAST_TYPES.error),
    ),
  )

/** What waits, also from a former page, goes on as soon as the server answers. */
export const sendKeptStatuses = injectEpic(['$toast', '$translate'], (action$, store, services) => {
  const getAll = () => getKeptStatuses(store.getState())
  return findChances(action$, store).pipe(
    mergeMap(() => Object.values(getAll())),
    mergeMap(async (kept) => {
      const { id, page } = kept
      try {
        if (kept.state === 'refused') await endWithRecord(kept, store)
        if (kept.state !== 'waiting') return []
        if (page && page !== PAGE && (await isUpTo(page, id, store))) return []
        store.dispatch(resumeStatus(kept))
        await tryStatus(kept, store)
        return []
      } catch (error) {
        return [{ ...kept, reason: getFailureMessage(error) }]
      }
    }),
    mergeAll(),
    tellTogether(services, (id) => getAll()[id]?.state === 'refused'),
    ignoreElements(),
    catchError(epicErrorHandler<ReduxAction>(logger, 'sendKeptStatuses')),
  )
})

/** Work that is closed locks all that is part of it: the statuses that were chosen there go first. */
export const settlePartsFirst: Epic = (action$, store) => {
  const isAwaited = (id: string) =>
    Object.values(getKeptStatuses(store.getState())).some(
      (kept) => kept.id !== id && kept.within?.includes(id) && isToBeSent(kept),
    )
  beforeStatus(async ({ id }, isWanted) => {
    if (!isAwaited(id)) return false
    await firstValueFrom(action$.pipe(filter(() => !isWanted() || !isAwaited(id))))
    return true
  })
  return EMPTY
}

/** What the server has taken may have gone through the database, while the lists get no answer. */
export const forgetTakenStatuses: Epic = (action$) =>
  action$.pipe(
    ofType(settleStatus),
    filter(({ payload }) => payload.state === 'taken'),
    mergeMap(({ payload: { id, next } }) =>
      merge(
        timer(NEWS_TIME).pipe(map(() => settleStatus({ id, next, state: 'unheard' }))),
        apiAnswer$.pipe(
          take(1),
          delay(NEWS_TIME),
          map(() => settleStatus({ id, next })),
        ),
      ).pipe(
        takeUntil(
          action$.pipe(
            ofType(chooseStatus),
            filter(({ payload }) => payload.id === id),
          ),
        ),
      ),
    ),
    catchError(epicErrorHandler<ReduxAction>(logger, 'forgetTakenStatuses')),
  )
