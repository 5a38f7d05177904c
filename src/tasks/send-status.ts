import { delay, filter, Subject, take } from 'rxjs'
import { apiAnswer$, USUAL_WAIT } from '~/core-utilities/api-answers'
import { EDITING_GOES_ON, hasNoAnswer } from '~/core-utilities/failures'
import { getCollection, getId } from '~/core-utilities/links'
import { getDomainClass } from '~/domain/redux-utils'
import { prepareStatus } from './before-status'

interface StatusClass {
  updateStatus(record: object, status: string, comment?: string): PromiseLike<unknown>
}

const hasStatus = (Class: object | null): Class is StatusClass =>
  Class !== null && 'updateStatus' in Class && typeof Class.updateStatus === 'function'

interface StatusRecord {
  name?: string
  status?: string | null
}

/** With what its member saw of the record. */
export interface SentStatus extends StatusRecord {
  id: string
  collection: string
  next: string
  comment?: string
}

interface Delivery {
  sent: SentStatus
  /** What is not answered may have reached the server. */
  state: 'moving' | 'unanswered' | 'over'
}

/** From the moment in which a status goes out until its outcome is known here. */
export const sending$ = new Subject<Delivery>()

/** What waits on this device, in place of what has waited there of the same record. */
export const waiting$ = new Subject<SentStatus>()

/** Why something was rejected, by the ids of the records: it was written, and could not be sent. */
export const unsentReasons = new Map<unknown, string>()

/** Lists and pages hear of a change a little later, each for itself. */
const NEWS_TIME = 15_000

export interface ShownStatus {
  status: string
  /** The server has it, though nothing that shows the record has heard of that. */
  isTaken?: boolean
  /** It stays on this device until the server answers. */
  isWaiting?: boolean
}

/** By the ids of the records: what was sent, and does not show everywhere yet. */
const shownStatuses = new Map<unknown, ShownStatus>()
/** By the same ids: what the device keeps, also from a former page. */
let keptStatuses: Readonly<Record<string, ShownStatus>> = {}
export const shownChange$ = new Subject<void>()

export function getShownStatus(model?: object | null) {
  const id = getId(model) ?? ''
  return shownStatuses.get(id) ?? keptStatuses[id] ?? null
}

export function showKept(statuses: typeof keptStatuses) {
  keptStatuses = statuses
  shownChange$.next()
}

function show(model: object, shown: ShownStatus) {
  shownStatuses.set(getId(model), shown)
  shownChange$.next()
}

/** A status that shows, or never will, is no longer on its way. */
export function forgetStatus(model: object, status: string) {
  if (getShownStatus(model)?.status !== status) return
  shownStatuses.delete(getId(model))
  shownChange$.next()
}

/** It may have gone through the database, while the lists get no answer: until then it shows from here. */
function awaitNews(model: object, moving: ShownStatus) {
  const taken = { ...moving, isTaken: true }
  const isLatest = () => [moving, taken].includes(getShownStatus(model) as ShownStatus)
  setTimeout(() => isLatest() && show(model, taken), NEWS_TIME)
  apiAnswer$
    .pipe(take(1), delay(NEWS_TIME), filter(isLatest))
    .subscribe(() => forgetStatus(model, moving.status))
}

const describe = (model: StatusRecord, next: string, comment?: string): SentStatus => ({
  id: getId(model) ?? '',
  collection: getCollection(model) ?? '',
  name: model.name,
  status: model.status,
  next,
  comment,
})

/** Settles with the work, or before that, once it has taken too long: nobody has to watch a dead line. */
const withPatience = (work: Promise<unknown>, onLate: () => void) =>
  new Promise<unknown>((resolve, reject) => {
    const timer = setTimeout(() => resolve(onLate()), USUAL_WAIT)
    work.finally(() => clearTimeout(timer)).then(resolve, reject)
  })

/** Has the server give a task, a requirement or a project another status. */
export async function deliverStatus(model: StatusRecord, next: string, comment?: string) {
  const Class = getDomainClass(model)
  if (!hasStatus(Class)) throw new Error(`A record without a status cannot become ${next}`)
  sending$.next({ sent: describe(model, next, comment), state: 'moving' })
  await prepareStatus(model, next)
  await (comment === undefined
    ? Class.updateStatus(model, next)
    : Class.updateStatus(model, next, comment))
  // Its member may have chosen another meanwhile.
  if (getShownStatus(model)?.status !== next) return
  const moving = { status: next }
  show(model, moving)
  awaitNews(model, moving)
}

/**
 * Sends what a member has chosen, and tells whether the server has it now. Without a network or an answer
 * it waits on this device, where they may still choose another.
 */
export async function sendStatus(model: StatusRecord, next: string, comment?: string) {
  const sent = describe(model, next, comment)
  let isWaiting = false
  const wait = () => {
    isWaiting = true
    waiting$.next(sent)
    forgetStatus(model, next)
  }
  const deliver = async () => {
    let state: Delivery['state'] = 'over'
    try {
      await deliverStatus(model, next, comment)
    } catch (error) {
      isWaiting = error !== EDITING_GOES_ON && (isWaiting || hasNoAnswer(error))
      forgetStatus(model, next)
      if (!isWaiting) throw error
      state = 'unanswered'
    } finally {
      sending$.next({ sent, state })
    }
  }
  if (navigator.onLine === false || getShownStatus(model)?.isWaiting) wait()
  else {
    show(model, { status: next })
    await withPatience(deliver(), wait)
  }
  return !isWaiting
}
