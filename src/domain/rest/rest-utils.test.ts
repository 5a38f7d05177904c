/*
 * Runs the real `FetchUtils` and `RestUtils` together, with `fetch`, the queue's `addTask` and the
 * database's `push` replaced by mocks. A test sets how the server answers, calls a writer, and
 * then looks at the last request sent or the last command queued. The connection and the mocks are
 * shared by the whole file, so they are put back before each test.
 */
import { firstValueFrom } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { apiSilence$ } from '~/core-utilities/api-answers'
import { cancelSaves } from '~/core-utilities/cancelled-saves'
import { EDITING_GOES_ON, hasNoAnswer } from '~/core-utilities/failures'
import { ownChange$ } from '~/core-utilities/own-changes'
import { provideApiToken } from '~/core-utilities/rest-access'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import type { FirebaseQueueService } from '~/domain/queue'
import type { FirebaseUtil } from '~/domain/realtime'
import type { Services } from '~/platform/services'
import { FetchUtils } from './fetch-utils'
import { RestUtils } from './rest-utils'
import type { RestClass, RestInstance } from './writer-options'

const base64 = (value: object) => btoa(JSON.stringify(value))
/**
 * `exp` counts seconds, so the milliseconds of `Date.now()` are divided; the token stays valid for
 * a minute from loading the file.
 */
const claims = base64({ exp: Date.now() / 1000 + 60 })
const token = `${base64({ alg: 'none' })}.${claims}.signature`
const json = { headers: { 'content-type': 'application/json; charset=utf-8' } }
const reply = (body: unknown, status = 200) =>
  new Response(JSON.stringify(body), { status, ...json })
/**
 * What `fetch` rejects with when it gets no response at all, as opposed to a response with an
 * error status.
 */
const noNetwork = new TypeError('Failed to fetch')

/**
 * Shared with `restUtils`, so a test goes offline by changing `online` on this same object.
 */
const connection = { online: true, init() {} }
const push = vi.fn(async () => 'key')
const addTask = vi.fn()
const showI18nMessage = vi.fn()
const fetch = vi.fn<typeof globalThis.fetch>()
/**
 * Native promises stand in for Angular's, so no digest is needed for callbacks to run.
 */
const $q = {
  resolve: (value: unknown) => Promise.resolve(value),
  reject: (error: unknown) => Promise.reject(error),
} as unknown as angular.IQService
const store = {} as Services['$ngRedux']

const fetchUtils = new FetchUtils($q, { push } as unknown as FirebaseUtil, () => ({
  TOAST_TYPES: { error: 'error' },
  showI18nMessage,
}))
const restUtils = new RestUtils(
  connection,
  fetchUtils,
  { addTask } as unknown as FirebaseQueueService,
  store,
  $q,
)

/** An instance with edits, which `$serialize` gives as they are now. */
const build = (edits: Record<string, unknown>, isValid = true) => {
  // The methods go through `instance.edits` rather than a captured object, because `$revert`
  // without a field replaces the whole object.
  const instance = {
    $id: 'p1',
    $errors: { name: ['missing'] },
    edits,
    $isDirty: () => Object.keys(instance.edits).length > 0,
    $validate: () => isValid,
    // A copy, so edits made while a request is under way do not alter what was taken for sending.
    $serialize: () => ({ ...instance.edits }),
    $revert(field?: string) {
      if (field) delete instance.edits[field]
      else instance.edits = {}
    },
    $delete: vi.fn(async () => 'deleted'),
  }
  // Checks the shape but keeps the precise type, so tests can still reach `edits` and the mock
  // behind `$delete`.
  return instance satisfies RestInstance
}

const Project = {
  COLLECTION: 'projects',
  $get: vi.fn(async (id: string) => ({ $id: id }) as unknown as ReturnType<typeof build>),
  createFallbackMethod: 'projects/create',
  updateFallbackMethod: 'projects/update',
  updateStatusFallbackMethod: 'projects/status/update',
  fallbackIdProperty: 'projectId',
} satisfies RestClass<ReturnType<typeof build>>
/**
 * Has the same commands as `Project`; only the collection differs, which adds `requirementType:
 * 'file'` to its queued create and update commands.
 */
const Requirement = { ...Project, COLLECTION: 'file-requirements' }
/**
 * Names no queue commands, so a failed call has no other road to take.
 */
const Plain: RestClass<ReturnType<typeof build>> = { COLLECTION: 'teams', $get: Project.$get }

/**
 * Method, path and body of the last request. The path is cut after `/api`, so the expectations do
 * not depend on the server's address.
 */
const sent = () => {
  const [url, init] = fetch.mock.lastCall ?? []
  return [init?.method, String(url).replace(/^.*\/api/, ''), init?.body]
}
const queued = () => addTask.mock.lastCall?.[0]

beforeEach(() => {
  vi.clearAllMocks()
  vi.stubGlobal('fetch', fetch)
  // Clearing the mocks forgets their calls but not their behaviour, so this reset is needed to
  // drop a failure set by an earlier test. The reply is built anew per call because the body of a
  // `Response` can be read only once.
  fetch.mockReset().mockImplementation(async () => reply({ status: 200, id: 'new' }))
  addTask.mockReset().mockResolvedValue({ statusCode: 200, projectId: 'queued' })
  connection.online = true
  provideApiToken(() => token)
  provideSignedInUserId(() => 'u1')
})
afterEach(() => vi.unstubAllGlobals())

/**
 * Settles only when its signal is aborted, as a connection does that stands but brings nothing.
 */
const neverAnswer: typeof globalThis.fetch = (_url, init) =>
  new Promise((_, reject) => {
    init?.signal?.addEventListener('abort', () => reject(init.signal?.reason))
  })

describe('a call of the API', () => {
  it('carries the token, and whatever else the caller sets', async () => {
    await fetchUtils.requestWithAuth('/x', { headers: { 'X-More': '1' } })
    // `Headers` gives its names in lower case, hence the spelling here.
    expect(Object.fromEntries(fetch.mock.lastCall?.[1]?.headers as Headers)).toEqual({
      accept: 'application/json',
      authorization: `Bearer ${token}`,
      'cache-control': 'no-cache',
      'x-more': '1',
    })
  })

  it.each([
    ['missing', null],
    ['undecodable', 'abc'],
    ['expired', `x.${base64({ exp: Date.now() / 1000 - 1 })}.x`],
  ])('is not sent with a token that is %s', async (_state, bad) => {
    provideApiToken(() => bad)
    await expect(fetchUtils.requestWithAuth('/x')).rejects.toThrow('Authentication Expired')
    expect(fetch).not.toHaveBeenCalled()
  })

  it.each([
    [reply({ a: 1 }), { a: 1 }],
    [new Response('plain'), 'plain'],
  ])('gives the decoded reply', async (response, expected) => {
    fetch.mockResolvedValue(response)
    expect(await fetchUtils.request('/x')).toEqual(expected)
  })

  // `getResponse` defines a missing status as a property that is not enumerable, so `toEqual`
  // passes over it and the first row can expect the bare body.
  it.each([
    [reply({ code: 'no.way' }, 403), { code: 'no.way' }],
    [new Response('<html>', { status: 502, statusText: 'Bad Gateway' }), new Error('Bad Gateway')],
  ])('fails with what the server says', async (response, expected) => {
    fetch.mockResolvedValue(response)
    await expect(fetchUtils.request('/x')).rejects.toEqual(expected)
  })

  it('ends after a minute without an answer', async () => {
    // Must come before the request, or its time limit would run on the real clock.
    vi.useFakeTimers()
    fetch.mockImplementation(neverAnswer)
    const doubt = vi.fn()
    const doubting = apiSilence$.subscribe(doubt)
    // Handles the rejection from the start, so it is not reported as unhandled while the clock
    // moves on.
    const call = Promise.allSettled([fetchUtils.request('/x')])
    vi.advanceTimersByTime(5000)
    expect(doubt).toHaveBeenCalledOnce()
    // The doubt comes after 5 s, long before the call ends. The other 55 s complete the limit of
    // 60 s, and that end raises a silence of its own, which is not to be counted here.
    doubting.unsubscribe()
    vi.advanceTimersByTime(55_000)
    vi.useRealTimers()
    const [outcome] = await call
    expect(hasNoAnswer((outcome as PromiseRejectedResult).reason)).toBe(true)
  })

  // Only a code that has a message is shown by name. A number, an unknown code or no error at all
  // falls back to the general message.
  it.each([
    [noNetwork, 'default.error.offline.message'],
    [new TypeError('Load failed'), 'default.error.offline.message'],
    [{ code: 'no.way' }, 'no.way'],
    [{ code: 5 }, 'default.error.message'],
    [{ code: 'PERMISSION_DENIED' }, 'default.error.message'],
    [null, 'default.error.message'],
  ])('shows its failure %s as %s', (error, messageId) => {
    fetchUtils.notificationErrorHandler(error)
    expect(showI18nMessage).toHaveBeenCalledWith({ messageId, type: 'error' })
  })
})

describe('a new record', () => {
  const getBody = (_instance: unknown, data: object) => JSON.stringify(data)

  it('is loaded once the server has it', async () => {
    const afterSuccess = vi.fn()
    const create = restUtils.createProto(Project, { getBody, afterSuccess })
    // Subscribes before the call, since a change announced during it would otherwise be missed.
    const changed = firstValueFrom(ownChange$)
    expect(await create.call(build({}), { name: 'Roof' })).toEqual({ $id: 'new' })
    expect(sent()).toEqual(['POST', '/projects', '{"name":"Roof"}'])
    await changed
    expect(afterSuccess).toHaveBeenCalledWith({ $id: 'new' })
    // A reply without an id leaves nothing to load, so the result is null and not a failure.
    fetch.mockResolvedValue(reply({ status: 202 }))
    expect(await create.call(build({}), {})).toBeNull()
  })

  it('is made also while the database that would show it cannot be reached', async () => {
    vi.useFakeTimers()
    // The record is made, but loading it never ends. After 5 s the call gives up waiting and
    // fulfils with undefined instead of failing, as the server has the record already.
    Project.$get.mockReturnValueOnce(new Promise(() => {}))
    const making = restUtils.create(Project, { getBody })(build({}), {})
    await vi.advanceTimersByTimeAsync(5000)
    expect(await making).toBeUndefined()
    vi.useRealTimers()
  })

  it('goes through the queue when the call fails, and leaves a note of it', async () => {
    fetch.mockRejectedValue(noNetwork)
    const create = restUtils.create(Requirement, { getBody })
    // The id comes from the queue's reply, under the name in `fallbackIdProperty`: `projectId:
    // 'queued'` is what gets loaded.
    expect(await create(build({}), { name: 'Roof' })).toEqual({ $id: 'queued' })
    expect(addTask).toHaveBeenCalledWith(
      { name: 'Roof', requirementType: 'file', method: 'projects/create' },
      'u1',
      '_root-api-queue',
      'default_api',
    )
    // The note is a JSON string, so its date arrives as ISO text. The token in it is the middle
    // part only, still encoded and without the signature.
    const [path, note] = push.mock.lastCall as unknown as [string, string]
    expect([path, JSON.parse(note)]).toEqual([
      '_debug_data_',
      {
        date: expect.stringMatching(/^\d{4}-.*Z$/),
        data: { url: expect.stringMatching(/\/api\/file-requirements$/) },
        token: claims,
      },
    ])
  })

  // Offline, the caller gets an error with a code that can be shown; in the other two cases the
  // original failure comes through unchanged.
  it.each([
    ['offline', Project, {}, false, { code: 'default.error.offline.message' }],
    ['without a command', Plain, {}, true, noNetwork],
    ['when it may not', Project, { canUseFallback: false }, true, noNetwork],
  ])('does not take that road %s', async (_case, domainClass, options, online, error) => {
    fetch.mockRejectedValue(noNetwork)
    connection.online = online
    const create = restUtils.create(domainClass, { getBody, ...options })
    await expect(create(build({}), {})).rejects.toEqual(error)
    expect([addTask.mock.calls, push.mock.calls]).toEqual([[], []])
  })

  // The id is encoded in the path but stays as it is in the body.
  it('is put under an id of its own', async () => {
    await restUtils.createPut(Project, getBody)(build({}), { id: 'a b' })
    expect(sent()).toEqual(['PUT', '/projects/a%20b', '{"id":"a b"}'])
  })
})

describe('a changed record', () => {
  it('sends its edits and keeps those made meanwhile', async () => {
    const project = build({ name: 'Roof', size: 1, note: 'x' })
    // Edits the record while the request is under way: `size` goes from 1 to 2 and `late` is new.
    // Afterwards `name` and `note` are dropped, as they still equal what was sent, while `size: 2`
    // and `late` remain to be saved.
    fetch.mockImplementation(async () => {
      Object.assign(project.edits, { size: 2, late: true })
      return reply({})
    })
    await restUtils.updateProto(Project).call(project)
    expect(sent()).toEqual(['PATCH', '/projects/p1', '{"name":"Roof","size":1,"note":"x"}'])
    expect(project.edits).toEqual({ size: 2, late: true })
  })

  it.each([
    ['saved', restUtils.updateProto(Project)],
    ['deleted', restUtils.deleteProto(Project)],
  ])('is not %s any more once its member has cancelled', async (_what, write) => {
    fetch.mockImplementation(neverAnswer)
    const project = build({ name: 'A' })
    const writing = write.call(project)
    // The request has to be under way first, so that the cancelling meets a running call.
    await vi.waitFor(() => expect(fetch).toHaveBeenCalled())
    cancelSaves(0)
    await expect(writing).rejects.toBe(EDITING_GOES_ON)
    // A cancelled write must not come back by another road, neither through the queue nor through
    // the entity's own `$delete`.
    expect([addTask, project.$delete].map(({ mock }) => mock.calls)).toEqual([[], []])
  })

  // Having nothing to save is no failure and gives null, whereas an invalid record rejects with
  // its `$errors`. Neither reaches the server.
  it('sends nothing when it has no edits or errors', async () => {
    const update = restUtils.update(Project)
    expect(await update(build({}))).toBeNull()
    await expect(update(build({ name: '' }, false))).rejects.toEqual({ name: ['missing'] })
    expect(fetch).not.toHaveBeenCalled()
  })

  it('never reaches another path by its id', async () => {
    // The slashes are encoded, so the id remains a single segment below `/projects` and cannot
    // lead to `/users`.
    await restUtils.update(Project)({ ...build({ a: 1 }), $id: '../users/u1' })
    expect(sent()[1]).toBe('/projects/..%2Fusers%2Fu1')
    await restUtils.updateStatic('projects')('a/b', { a: 1 })
    expect(sent()).toEqual(['PATCH', '/projects/a%2Fb', '{"a":1}'])
  })

  it('goes through the queue with its id', async () => {
    // A refusal by the server takes this road too, not only a missing answer.
    fetch.mockResolvedValue(reply({ code: 'no.way' }, 400))
    await restUtils.update(Requirement)(build({ name: 'Roof' }))
    const command = { name: 'Roof', id: 'p1', method: 'projects/update', requirementType: 'file' }
    expect(queued()).toEqual(command)
  })
})

describe('a change of status', () => {
  // Unlike an update, this drops `name` although only the status was sent. It also emits nothing
  // on `ownChange$`.
  it('carries the comment only when there is one, drops all edits and makes no list look early', async () => {
    const project = build({ name: 'Roof' })
    const lookEarly = vi.fn()
    const looking = ownChange$.subscribe(lookEarly)
    const update = restUtils.updateStatusProto(Project)
    await update.call(project, 'complete')
    expect(sent()).toEqual(['PATCH', '/projects/status/p1', '{"status":"complete"}'])
    expect(project.edits).toEqual({})
    await update.call(project, 'open', 'again')
    expect(sent()[2]).toBe('{"status":"open","comment":"again"}')
    expect(lookEarly).not.toHaveBeenCalled()
    looking.unsubscribe()
  })

  it('goes on when its member cancels a dialog that they have opened meanwhile', async () => {
    // Does nothing until `fetch` is called and puts the real `resolve` here, so the test can
    // answer after the cancelling.
    let answer = (_response: Response) => {}
    fetch.mockImplementation(
      (_url, { signal } = {}) =>
        new Promise((resolve, reject) => {
          answer = resolve
          // Would fail the call if cancelling reached its signal, so the reply at the end shows
          // that a change of status is not cancelled.
          signal?.addEventListener('abort', reject)
        }),
    )
    const updating = restUtils.updateStatus(Project)(build({}), 'submitted')
    await vi.waitFor(() => expect(fetch).toHaveBeenCalled())
    cancelSaves(0)
    answer(reply({ status: 200 }))
    expect(await updating).toEqual({ status: 200 })
  })

  it('goes through the queue with the id under the name that the class gives', async () => {
    fetch.mockRejectedValue(noNetwork)
    await restUtils.updateStatus(Requirement)(build({}), 'complete')
    const command = { status: 'complete', method: 'projects/status/update', projectId: 'p1' }
    // The id is called `projectId` here, where an update calls it `id`, and there is no
    // `requirementType`. The strict comparison also refuses keys that are present but undefined.
    expect(queued()).toStrictEqual(command)
    // When the queue fails as well, its error is the one that the caller gets, not that of the
    // first call.
    addTask.mockRejectedValue({ statusCode: 403 })
    await expect(restUtils.updateStatus(Project)(build({}), 'open')).rejects.toEqual({
      statusCode: 403,
    })
  })
})

// The entity's own `$delete` is only the second road: it is not called while the server answers,
// and once the call fails its result is returned and the detour noted.
it('deletes a record the way of all entities when the call fails', async () => {
  const project = build({})
  const remove = restUtils.deleteProto(Project)
  await remove.call(project)
  expect([sent(), project.$delete.mock.calls]).toEqual([['DELETE', '/projects/p1', undefined], []])
  fetch.mockRejectedValue(noNetwork)
  expect(await remove.call(project)).toBe('deleted')
  expect(push).toHaveBeenCalledOnce()
})

// The casts get past the compiler, to show that a wrong declaration throws at once and not only
// when the writer is first used.
it.each([
  ['create missing required domainClass', () => restUtils.create({} as never, {} as never)],
  ['create missing required getBody', () => restUtils.create(Project, {} as never)],
  ['update missing required domainClass', () => restUtils.update(null as never)],
  [
    'updateStatus expects a function for afterSuccess',
    () => restUtils.updateStatus(Project, { afterSuccess: 5 as never }),
  ],
  ['deleteProto missing required domainClass', () => restUtils.deleteProto({} as never)],
  ['update missing required collection', () => restUtils.updateStatic(null as never)],
])('refuses a wrong declaration: %s', (message, declare) => {
  expect(declare).toThrow(`restUtils.${message}`)
})
