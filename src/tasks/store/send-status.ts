import { catchError, defer, firstValueFrom, from, race, switchMap, throwError, timer } from 'rxjs'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { USUAL_WAIT } from '~/core-utilities/api-answers'
import {
  EDITING_GOES_ON,
  GONE,
  getFailureMessage,
  hasNoAnswer,
  isFinal,
} from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { DomainClass } from '~/domain/entities/abstract-domain-class'
import { readLatest } from '~/domain/entities/records/settle-edits'
import { DELETED } from '~/domain/merge-edit'
import { getDomainClass } from '~/domain/redux-utils'
import { readRecord } from '~/domain/rest/read-record'
import type { MessageKey } from '~/i18n/en'
import { isLockedStatus } from '~/projects/locks'
import type { EpicStore } from '~/state/epics/epic'
import { type ToldRecord, tellRecord } from '~/state/told-record'
import { prepareStatus } from '~/tasks/before-status'
import { isDecided } from '~/tasks/decided-status'
import {
  type ChosenStatus,
  chooseStatus,
  type KeptStatus,
  seeStatus,
  settleStatus,
} from './kept-statuses'
import { getKeptStatuses } from './selectors'

interface StatusClass extends DomainClass {
  updateStatus(
    record: object,
    status: string,
    comment?: string,
  ): PromiseLike<{ item?: ToldRecord } | null | undefined>
}

/** A status, and why it was given. */
export type Verdict = Pick<ChosenStatus, 'comment'> & { status: string }

/** Whose status stays, where somebody else has decided since: nothing when its member leaves that open. */
export type AskWhatStays = (
  kept: KeptStatus,
  theirs: Verdict,
) => PromiseLike<'mine' | 'theirs' | undefined>

const CHANGED = { status: 409 }
const CHANGED_MESSAGE: MessageKey = 'failure.approved.message'

const find = (store: EpicStore, id: string) => getKeptStatuses(store.getState())[id]

function getStatusClass(record: KeptStatus) {
  const Class = getDomainClass(record)
  if (Class && 'updateStatus' in Class) return Class as StatusClass
  throw new Error(`A record without a status cannot become ${record.next}`)
}

/** In ms. */
const DATABASE_PATIENCE = 2000

/** The database has most records at hand, but may be cut off, or refuse, where calls still go through. */
async function readStatus(kept: KeptStatus) {
  const Class = getStatusClass(kept)
  const { online } = Class.$$services.connection
  const call = defer(() => readRecord<Record<string, unknown>>(Class.COLLECTION, kept.id))
  const reading = from(readLatest(Class, kept.id)).pipe(
    catchError((error) => (isFinal(error) ? call : throwError(() => error))),
  )
  const calling = timer(online ? DATABASE_PATIENCE : 0).pipe(switchMap(() => call))
  const record = await firstValueFrom(race(reading, calling))
  if (!record) throw GONE
  return (record.status as string | undefined) ?? kept.seen ?? null
}

/** Who has given the record the status that it has now, and why. */
async function readLastChange(kept: KeptStatus) {
  const { COLLECTION, $$services } = getStatusClass(kept)
  const path = [`${COLLECTION}-meta`, kept.id, 'status-changes']
  const changes = await $$services.database.read<Record<string, Verdict & { by: string }>>(path)
  return Object.values(changes ?? {}).at(-1)
}

/** Work says by itself that a part of it was rejected: that is this member's own doing, too. */
const addOwnRejection = (kept: KeptStatus, store: EpicStore): KeptStatus =>
  Object.values(getKeptStatuses(store.getState())).some(
    ({ next, state, within }) =>
      next === 'rejected' && state !== 'refused' && within?.includes(kept.id),
  )
    ? { ...kept, tried: [...kept.tried, 'has_rejection'] }
    : kept

/** Has the server give the status, unless the record has it already. Tells whether it has it now. */
async function deliver(
  chosen: KeptStatus,
  now: KeptStatus['seen'],
  store: EpicStore,
  ask?: AskWhatStays,
): Promise<boolean> {
  // By the time that the work says so, the rejection may be forgotten here.
  const kept = addOwnRejection(chosen, store)
  const { id, next, seen, tried, comment } = kept
  const isWanted = () => find(store, id)?.next === next
  if (!isWanted()) return false
  const isSame = now === next
  if (isSame && !comment) {
    // A colleague may have handed the same in, without what this member has entered there.
    await prepareStatus({ ...kept, status: now }, next, isWanted)
    return true
  }
  // Somebody else may have given it the same status, for a reason of their own.
  const last = isSame ? await readLastChange(kept) : undefined
  const isOwn = isSame ? last?.by === getSignedInUserId() : tried.includes(now ?? '')
  if (isSame && isOwn && last?.comment === comment) return true
  if (!isOwn) {
    // It was taken back before the server got it: what others have made of the record stays.
    if (next === seen && !isSame) return false
    if (isDecided(seen, now)) {
      if (!ask) throw CHANGED
      const side = await ask(kept, { status: now ?? '', comment: last?.comment })
      if (!side) throw EDITING_GOES_ON
      if (side === 'theirs') return false
      store.dispatch(seeStatus({ id, seen: now }))
      // Others may have gone on while the member was asked.
      return deliver({ ...kept, seen: now }, await readStatus(kept), store, ask)
    }
  }
  const record = { ...kept, status: now }
  if (await prepareStatus(record, next, isWanted)) {
    const latest = await readStatus(kept)
    if (latest !== now || !isWanted()) return deliver(kept, latest, store, ask)
  }
  const Class = getStatusClass(kept)
  const answer = await (comment === undefined
    ? Class.updateStatus(record, next)
    : Class.updateStatus(record, next, comment))
  if (answer?.item) store.dispatch(tellRecord(answer.item))
  if (isLockedStatus(now)) {
    // If somebody closes it again meanwhile, that is decided anew.
    store.dispatch(seeStatus({ id, seen: null }))
    // Closed work took nothing of what waits for it.
    await prepareStatus({ ...record, status: next }, next, isWanted)
  }
  return true
}

/** Nothing shows the record any more, so what was written for it is shown once, to be copied. */
async function endStatus({ id, next, name, comment }: KeptStatus, store: EpicStore) {
  if (comment) {
    store.dispatch(settleStatus({ id, next, state: 'ended' }))
    const label = name ? { text: name } : 'status.label'
    await settleConflicts([{ label, mine: comment, theirs: DELETED, isLost: true }])
  }
  store.dispatch(settleStatus({ id, next }))
}

/**
 * Tries to send what is kept, and notes what has come of it. Tells whether the server has it now; fails
 * with what its member has to be told. Only while they look on can they be asked.
 */
export async function tryStatus(kept: KeptStatus, store: EpicStore, ask?: AskWhatStays) {
  const { id, next, comment, refusal } = kept
  const settle = (state?: KeptStatus['state'], refusal?: string) =>
    store.dispatch(settleStatus({ id, next, state, refusal }))
  let isThere = false
  try {
    const now = await readStatus(kept).catch((error) => {
      // The database may refuse a record for a moment that its member has in sight: the server judges.
      if (!ask || !isFinal(error)) throw error
      return undefined
    })
    isThere = now !== undefined
    const isTaken = await deliver(kept, isThere ? now : kept.seen, store, ask)
    settle(isTaken ? 'taken' : undefined)
    return isTaken
  } catch (error) {
    const isLeftOpen = error === EDITING_GOES_ON
    const isLate = find(store, id)?.state === 'late'
    if (!isLeftOpen && (ask ? isLate || hasNoAnswer(error) : !isFinal(error))) {
      settle('waiting')
      return false
    }
    const reason = isLeftOpen ? (refusal ?? CHANGED_MESSAGE) : getFailureMessage(error)
    // What fails at once is chosen again with one tap, unless something was written for it.
    const isWorthKeeping = !ask || comment !== undefined || refusal !== undefined
    if (isWorthKeeping && isThere) settle('refused', reason)
    else endStatus(kept, store)
    if (isLeftOpen) return false
    throw error
  }
}

/** What was refused stays only as long as there is a record that can show it, and its member may see that. */
export async function endWithRecord(kept: KeptStatus, store: EpicStore) {
  try {
    await readStatus(kept)
  } catch (error) {
    if (error !== GONE && getErrorStatus(error) !== 403) return
    endStatus(kept, store)
    throw error
  }
}

/**
 * Sends what a member has chosen, or tries again what was refused, and tells whether the server has it now.
 * Without a network or an answer it waits on this device, where they may still choose another.
 */
export async function sendStatus(chosen: ChosenStatus, store: EpicStore, ask: AskWhatStays) {
  store.dispatch(chooseStatus({ ...chosen, isOffline: navigator.onLine === false }))
  const { id, next } = chosen
  const kept = find(store, id)
  if (kept?.state !== 'moving') return false
  return new Promise<boolean>((resolve, reject) => {
    let patience: ReturnType<typeof setTimeout>
    // Nobody has to watch a dead line.
    const wait = () => {
      patience = setTimeout(() => {
        // Another one that was chosen meanwhile waits already.
        if (find(store, id)?.next === next)
          store.dispatch(settleStatus({ id, next, state: 'late' }))
        resolve(false)
      }, USUAL_WAIT)
    }
    const askInPeace: AskWhatStays = async (...question) => {
      clearTimeout(patience)
      const answer = await ask(...question)
      wait()
      return answer
    }
    wait()
    tryStatus(kept, store, askInPeace)
      .finally(() => clearTimeout(patience))
      .then(resolve, reject)
  })
}
