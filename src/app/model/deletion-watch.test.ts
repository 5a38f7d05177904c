/*
 * Checks when a record leaves the model because its source reports it deleted or refuses access.
 * The database is replaced by subjects kept by path, through which a case sends snapshots or
 * errors, and `isSignedIn` decides whether a separate single read succeeds. The log notes each
 * broadcast with the project held at that moment, which shows that listeners are told before the
 * record goes.
 */
import { defer, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { requestLogout } from '~/state/session-actions'
import {
  assignOrganizationToModel,
  assignProjectToModel,
  organizationDeleted,
  projectDeleted,
} from './actions'
import { deletionEpics } from './deletion-watch'
import { at, startTestModel } from './test-model'

const EVENT = 'event:deleting:project'

let records: Map<string, Subject<object>>
let isSignedIn: boolean
let log: unknown[]
let app: ReturnType<typeof startTestModel>

const forget = vi.fn()

/**
 * Called on each subscription, so a renewed watch puts a fresh subject under its path; one that
 * has failed cannot emit again.
 */
const observe = (path: string) => {
  const record = new Subject<object>()
  records.set(path, record)
  return record
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  records = new Map()
  isSignedIn = true
  log = []
  app = startTestModel({
    epics: deletionEpics,
    services: {
      $domain: { getDomainClass: () => ({ $$records: { forget } }) },
      EventBus: { broadcast: (event: string) => log.push([event, app.ids().project]) },
      FirebaseUtil: {
        firebaseRef: (path: string[]) => ({
          observe: () => defer(() => observe(path.join('/'))),
          once: async () => {
            if (!isSignedIn) throw new Error('refused')
            return { exists: () => false }
          },
        }),
      },
    },
  })
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Sends a snapshot to the watch of a project, and does nothing when none was ever opened.
 */
const tell = (id: string, exists: boolean, isDeleting?: boolean) =>
  records
    .get(`projects/${id}`)
    ?.next({ exists: () => exists, child: () => ({ val: () => isDeleting ?? null }) })

it.each([
  ['is on its way out', () => tell('p1', true, true)],
  ['has gone', () => tell('p1', false)],
])('takes a record that %s out of the model, after telling who works with it', (_name, remove) => {
  app.dispatch(assignProjectToModel(at('p1')))
  tell('p1', true)
  expect(app.ids()).toEqual({ project: 'p1' })
  remove()
  // A second report of the loss must not lead to a second broadcast or action.
  tell('p1', false)
  expect(log).toEqual([[EVENT, 'p1']])
  expect(app.actions.filter(({ type }) => type === projectDeleted.TYPE)).toEqual([
    projectDeleted('p1', 'deleted'),
  ])
  expect(app.ids()).toEqual({})
})

const refuse = async (times: number) => {
  for (let time = 0; time < times; time++) {
    records.get('projects/p1')?.error(new Error('refused'))
    // The path is back in the map only if the watch was opened again while the clock advanced.
    records.clear()
    await vi.advanceTimersByTimeAsync(2500)
  }
}

it('keeps a record that is refused for a moment, or with all others, and looks again until the logout', async () => {
  app.dispatch(assignProjectToModel(at('p1')))
  await refuse(3)
  tell('p1', true)
  // From here the single read is refused as well, so the refusals say nothing about this one
  // record, and even five in a row do not remove it.
  isSignedIn = false
  await refuse(5)
  expect(records.has('projects/p1')).toBe(true)
  expect(app.ids()).toEqual({ project: 'p1' })
  app.dispatch(requestLogout())
  // The logout has ended the watch, so this report reaches nobody.
  tell('p1', false)
  expect(log).toEqual([])
})

it('takes a record out of the model that the member may not see any more', async () => {
  app.dispatch(assignProjectToModel(at('p1')))
  // One refusal more than the three that the case above survives.
  await refuse(4)
  expect(log).toEqual([[EVENT, 'p1']])
  expect(app.ids()).toEqual({})
  expect(forget).toHaveBeenCalledExactlyOnceWith('p1')
})

it('takes an organization out of the model at once when the member was removed from it', async () => {
  app.dispatch(assignOrganizationToModel(at('o1')))
  records.get('organizations/o1')?.error(new Error('refused'))
  // No time passes; this only lets pending promises settle. A single refusal is enough for an
  // organization.
  await vi.advanceTimersByTimeAsync(0)
  expect(app.ids()).toEqual({})
  expect(app.actions).toContainEqual(organizationDeleted('o1', 'closed'))
})
