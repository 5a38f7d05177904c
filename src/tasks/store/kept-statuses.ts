import {
  catchError,
  debounceTime,
  distinctUntilChanged,
  filter,
  ignoreElements,
  map,
  merge,
  mergeMap,
  type Observable,
  tap,
} from 'rxjs'
import { EDITING_GOES_ON, getFailureMessage, isFinal } from '~/core-utilities/failures'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { readLatest } from '~/domain/entities/records/settle-edits'
import { getDomainClass } from '~/domain/redux-utils'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import { type Epic, type EpicStore, injectEpic } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { getIsOnline } from '~/state/server/server-status'
import { takeUpWork, unsentInState } from '~/state/unsent/unsent-in-state'
import { buildLogger } from '~/tasks/logger'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import {
  deliverStatus,
  type SentStatus,
  sending$,
  showKept,
  unsentReasons,
  waiting$,
} from '~/tasks/send-status'
import { getKeptStatuses } from './selectors'

const logger = buildLogger('kept-statuses')

/** In ms, while the server can be reached. */
const BEFORE_ANOTHER_TRY = 10_000

interface KeptStatus extends SentStatus {
  /** Something is on its way to this record: what is chosen meanwhile goes after that. */
  isMoving?: boolean
  /** Its member has been told that it waits. */
  isHeld?: boolean
  /** What the server may have got so far: if absent, this one. */
  tried?: readonly string[]
}

const listTried = ({ next, tried = [next] }: KeptStatus) => tried

/** By the ids of their records: what members have set, until they know what became of it. */
export type KeptStatuses = Readonly<Record<string, KeptStatus>>

const { prefix } = getKeptStatuses
const moveStatus = makeActionCreator<SentStatus>(prefix, 'MOVE_STATUS')
const holdStatus = makeActionCreator<SentStatus>(prefix, 'HOLD_STATUS')
const endStatus = makeActionCreator<SentStatus>(prefix, 'END_STATUS')
const markStatus = makeActionCreator<{ id: string; isMoving: boolean }>(prefix, 'MARK_STATUS')

const mark = (statuses: KeptStatuses, { id, isMoving }: { id: string; isMoving: boolean }) => {
  const kept = statuses[id]
  return kept ? { ...statuses, [id]: { ...kept, isMoving } } : statuses
}

const reduce = reduceCases<KeptStatuses>([
  on(markStatus, mark),
  on(moveStatus, (statuses, sent) => {
    const former = statuses[sent.id]
    const tried = [...new Set([...(former ? listTried(former) : []), sent.next])]
    return { ...statuses, [sent.id]: { ...former, ...sent, tried, isMoving: true } }
  }),
  on(holdStatus, (statuses, chosen) => {
    const { [chosen.id]: former, ...others } = statuses
    const tried = former ? listTried(former) : []
    const isTakenBack = chosen.next === chosen.status && !tried.length
    const held = { ...chosen, tried, isMoving: former?.isMoving, isHeld: true }
    return isTakenBack ? others : { ...others, [chosen.id]: held }
  }),
  on(endStatus, (statuses, { id, next }) => {
    const { [id]: ended, ...others } = statuses
    return ended?.next === next ? others : mark(statuses, { id, isMoving: false })
  }),
  on(loadStoredState, (statuses, stored) =>
    takeUpWork(statuses, stored, ['tasks', KEPT_STATUSES_NAME], { isMoving: false }),
  ),
])

export const keptStatuses = (statuses: KeptStatuses = {}, action: ReduxAction) =>
  reduce(statuses, action)

/** A phone may end the app before the server has a status. */
export const keepSentStatuses: Epic = () =>
  merge(
    waiting$.pipe(map(holdStatus)),
    sending$.pipe(
      map(({ sent, state }) => {
        if (state === 'moving') return moveStatus(sent)
        return state === 'over' ? endStatus(sent) : markStatus({ id: sent.id, isMoving: false })
      }),
    ),
  )

/** Members see what they have chosen, also after a restart. */
export const showKeptStatuses: Epic = (action$, store) =>
  action$.pipe(
    map(() => getKeptStatuses(store.getState())),
    distinctUntilChanged(),
    map((statuses) =>
      Object.values(statuses).map(({ id, next }) => [id, { status: next, isWaiting: true }]),
    ),
    tap((shown) => showKept(Object.fromEntries(shown))),
    ignoreElements(),
  )

/** Sends it, unless the record has gone on since: then nobody knows any more what it was meant for. */
async function sendAgain(kept: KeptStatus, isStillWanted: () => boolean) {
  const Class = getDomainClass(kept)
  const record = Class && (await readLatest(Class, kept.id))
  if (!isStillWanted()) return
  if (!record) throw { status: 404 }
  const status = record.status as KeptStatus['status']
  const hasGot = listTried(kept).some((tried) => tried === status)
  const isTakenBack = kept.next === kept.status
  if (status === kept.next || (isTakenBack && !hasGot)) return
  // Work begins by itself with its first photo or answer: nobody has decided anything then.
  const hasBegun = kept.status === 'pending' && status === 'in_progress'
  if (status !== kept.status && !hasGot && !hasBegun) throw { status: 409 }
  await deliverStatus({ ...kept, status }, kept.next, kept.comment)
}

/** When what waits may go: the server answers, or has failed for a moment only. */
const findChances = (action$: Observable<ReduxAction>, store: EpicStore) =>
  merge(
    action$.pipe(ofType(pingServerSuccess)),
    action$.pipe(
      ofType(holdStatus, markStatus, endStatus),
      debounceTime(BEFORE_ANOTHER_TRY),
      filter(() => getIsOnline(store.getState())),
    ),
  )

/** What an app that was ended has left goes on as soon as the server answers. */
export const sendKeptStatuses = injectEpic(['$toast', '$translate'], (action$, store, services) =>
  findChances(action$, store).pipe(
    mergeMap(() => Object.values(getKeptStatuses(store.getState()))),
    filter(({ isMoving }) => !isMoving),
    mergeMap(async (kept) => {
      const { id, next } = kept
      const isStillWanted = () => getKeptStatuses(store.getState())[id]?.next === next
      store.dispatch(markStatus({ id, isMoving: true }))
      try {
        await sendAgain(kept, isStillWanted)
      } catch (error) {
        if (error === EDITING_GOES_ON || !isStillWanted()) return endStatus(kept)
        if (!isFinal(error)) return markStatus({ id, isMoving: false })
        if (kept.comment) unsentReasons.set(kept.id, kept.comment)
        const reason = services.$translate.text(getFailureMessage(error))
        services.$toast.showMessageSync(reason, kept.name, TOAST_TYPES.error)
      }
      return endStatus(kept)
    }),
    catchError(epicErrorHandler<ReduxAction>(logger, 'sendKeptStatuses')),
  ),
)

export const unsentStatuses = unsentInState(getKeptStatuses, (statuses) =>
  Object.values(statuses).map(({ id, collection, name, isMoving, isHeld }) => ({
    kind: 'edit',
    id: `${collection}/${id}/status`,
    userId: getSignedInUserId(),
    target: { id, collection, name },
    status: isMoving && !isHeld ? 'moving' : 'waiting',
  })),
)
