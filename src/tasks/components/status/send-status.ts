import { useEffect, useSyncExternalStore } from 'react'
import { Subject } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { getDomainClass } from '~/domain/redux-utils'
import { prepareStatus } from '~/tasks/before-status'

interface StatusClass {
  updateStatus(record: object, status: string, comment?: string): PromiseLike<unknown>
}

const hasStatus = (Class: object | null): Class is StatusClass =>
  Class !== null && 'updateStatus' in Class && typeof Class.updateStatus === 'function'

/** Lists and pages hear of a change a little later, each for itself. */
const NEWS_TIME = 15_000

/** By the ids of the records: what was sent, and does not show everywhere yet. */
const sentStatuses = new Map<unknown, string>()
const changes$ = new Subject<void>()

function note(model: object, status: string) {
  sentStatuses.set(getId(model), status)
  changes$.next()
}

/** A status that shows, or never will, is no longer on its way. */
export function forgetStatus(model: object, status: string) {
  if (sentStatuses.get(getId(model)) !== status) return
  sentStatuses.delete(getId(model))
  changes$.next()
}

/** Has the server give a task, a requirement or a project another status. */
export async function sendStatus(model: object, status: string, comment?: string) {
  const Class = getDomainClass(model)
  if (!hasStatus(Class)) throw new Error(`A record without a status cannot become ${status}`)
  note(model, status)
  try {
    await prepareStatus(model, status)
    await (comment === undefined
      ? Class.updateStatus(model, status)
      : Class.updateStatus(model, status, comment))
  } catch (error) {
    forgetStatus(model, status)
    throw error
  }
  setTimeout(() => forgetStatus(model, status), NEWS_TIME)
}

const watch = (onChange: () => void) => {
  const watching = changes$.subscribe(onChange)
  return () => watching.unsubscribe()
}

/** The status that a record is about to have, wherever on the screen it was sent from. */
export function useSentStatus(model: object | null | undefined, status: string | null) {
  const sent = useSyncExternalStore(watch, () => sentStatuses.get(getId(model)) ?? null)
  useEffect(() => {
    if (model && sent && sent === status) forgetStatus(model, sent)
  }, [model, sent, status])
  return sent === status ? null : sent
}
