/*
 * Runs the resolves without a router: a helper takes the function out of the injectable and calls
 * it with a made-up transition and injector. The records come from one fake `$get`, whose answer
 * depends on the id alone or on whether it may ask. The connection and its streams are shared and
 * changed as the tests go on, so their order matters.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { resolveRecord, resolveRecordInTime, TASK_STATE_HELPER } from './record-resolves'

const task = { $id: 't1' }
const $get = vi.fn(async (id: string, isAsked: boolean) => {
  if (id === 'offline') throw new Error('offline')
  // This promise never settles, so a page that opens all the same did not wait for the database.
  if (id === 'on its way' && isAsked) return new Promise(() => {})
  if (id === 'on its way') throw new Error('offline')
  return id === 't1' ? task : null
})

/**
 * A record built from a list takes over just these fields, which is why `metrics` is absent from
 * what the tests expect.
 */
const $constraints = { $stored: () => [['name']] }
const $factory = { instantiate: vi.fn((record: object) => record) }

const connected$ = new BehaviorSubject({ val: (): boolean => false })
const lost$ = new BehaviorSubject(true)
const connection = { online: false, lost$ }
const $state = { is: vi.fn(() => true), reload: vi.fn() }
const services: Record<string, object> = {
  $ngRedux: { getState: () => ({}) },
  $state,
  $$entityServices: {
    connection,
    database: { firebaseRef: () => ({ observe: () => connected$ }) },
  },
}

/** What the resolve gives for a route with that parameter. */
const resolve = (resolvable: unknown, param: string, value: unknown) => {
  // An injectable lists the names of its services first and the function last.
  const run = (resolvable as unknown[]).at(-1) as (...services: unknown[]) => unknown
  const $transition$ = { params: () => ({ [param]: value }), to: () => ({ name: 'app.page' }) }
  return run($transition$, {
    // A name that is not among the services counts as a domain class, so all classes share the
    // same fakes.
    get: (name: string) => services[name] ?? { $get, $constraints, $factory },
  })
}

const onTask = TASK_STATE_HELPER.createResolveTask('TaskDomain', 'app.projects.tasks')

it.each([null, '', 'gone', 'offline', 'a/../../users/u1', 'a.b'])(
  'a page of the task %j says that there is none, and where to go instead',
  async (id) => {
    $get.mockClear()
    // Only 'offline' makes `$get` throw, and an error that is not final allows a retry. The other
    // ids end in null without an error, so `canRetry` is false.
    await expect(resolve(onTask, 'taskId', id)).rejects.toEqual({
      code: 'NO_DATA',
      messageId: 'state.no.task.message',
      fallback: 'app.projects.tasks',
      canRetry: id === 'offline',
    })
    // Ids with a slash or a dot must be turned down before the read, or they would be used as a
    // path in the database.
    expect($get.mock.calls.map(([asked]) => asked).filter((asked) => /[./]/.test(asked))).toEqual(
      [],
    )
  },
)

it('a page gets the record that its address names, if it names one', async () => {
  expect(await resolve(onTask, 'taskId', 't1')).toBe(task)
  const onPerson = resolveRecord('PersonDomain', 'personId')
  expect(await resolve(onPerson, 'personId', 't1')).toBe(task)
  expect(await resolve(onPerson, 'personId', '')).toBeNull()
  await expect(resolve(onPerson, 'personId', 'offline')).rejects.toThrow('offline')
})

it('a page that opened without a network opens again when there is one', async () => {
  const onPerson = resolveRecordInTime('PersonDomain', 'personId')
  expect(await resolve(onPerson, 'personId', 'offline')).toBeUndefined()
  // The page is open, but the reload waits until the database reports a connection, which the next
  // line brings about.
  expect($state.reload).not.toHaveBeenCalled()
  connected$.next({ val: () => true })
  await vi.waitFor(() => expect($state.reload).toHaveBeenCalledExactlyOnceWith('app.page'))
  expect($state.is).toHaveBeenCalledWith('app.page', { personId: 'offline' })

  connection.online = true
  expect(await resolve(onPerson, 'personId', 'offline')).toBeUndefined()
  // Still the one call from above: with the connection online, a failed read leads to no reload.
  expect($state.reload).toHaveBeenCalledOnce()
})

it('a page does not wait for a record whose connection is lost meanwhile', async () => {
  lost$.next(false)
  const opening = resolve(resolveRecordInTime('PersonDomain', 'personId'), 'personId', 'on its way')
  lost$.next(true)
  expect(await opening).toBeUndefined()
})

// In the first two rows the read is silent past the 300 ms or fails with an error that is not
// final. Both leave `found` undefined, and the record is built from the list. In the last row the
// read wins.
it.each([
  ['the database is silent', 'on its way', { $id: 'on its way', name: 'Raise the mast' }],
  ['there is no network', 'offline', { $id: 'offline', name: 'Raise the mast' }],
  ['the database has it', 't1', task],
])('a page that a list led to opens with what that knows, where %s', async (_why, id, shown) => {
  const findListed = (_state: object, id: string) => ({ id, name: 'Raise the mast', metrics: {} })
  const onListed = TASK_STATE_HELPER.createResolveTask('TaskDomain', 'app.tasks', findListed)
  expect(await resolve(onListed, 'taskId', id)).toEqual(shown)
})

it('a list that is behind opens no page of what has gone', async () => {
  const onListed = TASK_STATE_HELPER.createResolveTask('TaskDomain', 'app.tasks', () => task)
  // Here `$get` answers null, which is not undefined: the database has spoken, so the listed task
  // is not used.
  await expect(resolve(onListed, 'taskId', 'gone')).rejects.toMatchObject({ code: 'NO_DATA' })
})
