/*
 * Runs ReduxRequest, and the record requests built on it, in a test store with no network, and
 * checks the actions and slice states that follow. In the command tests each call is a subject, so
 * the test decides when and how it is answered, while fake timers carry the automatic reset. The
 * record tests replace only the factory's `ajax`, so the method, address and body are those that
 * AjaxFactory really forms. The last tests cover how an answer becomes a status and a status
 * becomes a button state.
 */
import { firstValueFrom, of, Subject } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import { ownChange$ } from '~/core-utilities/own-changes'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import { makeActionCreator } from '~/state/action'
import { RequestStatus } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { ButtonState, requestToButtonState } from './button-state'
import { buildCreateRequest, buildDeleteRequest, buildUpdateRequest } from './record-requests'
import { ReduxRequest, type ReduxRequestOptions, type ReduxRequestState } from './redux-request'
import { getListResultResponseStatus, getSuccessOnlyResponseStatus } from './response-status'

const logger = { error: vi.fn() } as unknown as Logger
const leaveRoom = makeActionCreator('@@room/LEAVE')

/**
 * One call that went out, with the subject through which a test answers it.
 */
interface Call {
  id: number
  answer$: Subject<HttpResponse>
}

/**
 * Builds a command and a store that runs its reducer and epics. The given options override the
 * defaults, and the action creators are spread into the result for direct use.
 */
const build = (options: Partial<ReduxRequestOptions<{ id: number }, { id: number }>> = {}) => {
  const calls: Call[] = []
  const request = new ReduxRequest<{ id: number }>({
    prefix: '@@join',
    // The slice is the whole state of the test store.
    getState: (state) => state as unknown as ReduxRequestState,
    buildRequest: (_state, payload) => payload,
    requestFactory: {
      sendRequest: ({ id }) => {
        // A subject also tells, by `observed`, whether the command still listens to the call.
        const answer$ = new Subject<HttpResponse>()
        calls.push({ id, answer$ })
        return answer$
      },
    },
    getResponseStatus: getSuccessOnlyResponseStatus,
    resetActions: [leaveRoom],
    autoReset: 3500,
    logger,
    ...options,
  })
  const store = buildTestStore(request.reducers.reducer, request.epics.epics)
  return { calls, request, store, ...request.actions }
}

const answer = { status: 200 } as HttpResponse
/**
 * Moves the clock by nothing, but lets waiting promise callbacks run.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)

describe('a command', () => {
  beforeEach(() => vi.useFakeTimers())
  afterEach(() => vi.useRealTimers())

  it('is fetching until its answer, shows it for a while and is ready again', async () => {
    const { calls, store, sendRequest } = build()
    store.dispatch(sendRequest({ id: 1 }))
    expect(store.getState()).toEqual({ status: 'IS_FETCHING', err: null })
    // The subject never completes: the first value is enough for success.
    calls[0]?.answer$.next(answer)
    await settled()
    expect(store.getState().status).toBe('SUCCESS')
    expect(store.actions.at(-1)?.payload).toEqual({
      status: 'SUCCESS',
      request: { id: 1 },
      ajaxResponse: answer,
    })
    // The reset is due 3500 ms after the answer, so one millisecond before that the result must
    // still show.
    await vi.advanceTimersByTimeAsync(3499)
    expect(store.getState().status).toBe('SUCCESS')
    await vi.advanceTimersByTimeAsync(1)
    expect(store.getState()).toEqual({ status: 'PENDING', err: null })
  })

  it('gives way to a newer send, which also keeps the slice from resetting', async () => {
    const { calls, store, sendRequest } = build()
    store.dispatch(sendRequest({ id: 1 }))
    store.dispatch(sendRequest({ id: 2 }))
    // The second send has unsubscribed from the first call, so a late answer to that one can't
    // reach the slice.
    expect(calls[0]?.answer$.observed).toBe(false)
    calls[1]?.answer$.next(answer)
    await vi.advanceTimersByTimeAsync(1000)
    // The success came at 0 ms, so its reset would be due at 3500. This send at 1000 cancels it;
    // the error at 2000 starts a new wait, which ends at 5500.
    store.dispatch(sendRequest({ id: 3 }))
    await vi.advanceTimersByTimeAsync(1000)
    calls[2]?.answer$.error({ status: 500 })
    await vi.advanceTimersByTimeAsync(3499)
    expect(store.getState()).toEqual({ status: 'ERROR', err: { status: 500 } })
    await vi.advanceTimersByTimeAsync(1)
    // A single reset at the end shows that the one belonging to the success never ran.
    expect(store.names()).toEqual([
      'SEND_REQUEST',
      'SEND_REQUEST',
      'REQUEST_SUCCESS',
      'SEND_REQUEST',
      'REQUEST_ERROR',
      'RESET_REQUEST',
    ])
  })

  it.each(['its own reset', 'an action that resets it'])('is abandoned by %s', async (cause) => {
    const { calls, store, sendRequest, resetRequest } = build()
    store.dispatch(sendRequest({ id: 1 }))
    // `leaveRoom` works here because `build` lists it among the `resetActions`.
    store.dispatch(cause === 'its own reset' ? resetRequest() : leaveRoom())
    expect(calls[0]?.answer$.observed).toBe(false)
    expect(store.getState().status).toBe('PENDING')
  })

  it('that is refused for want of a token still shows the error and resets itself', async () => {
    const { store, sendRequest } = build({
      requestFactory: {
        // Throws at once instead of giving a stream that fails, as AjaxFactory does when the token
        // is missing.
        sendRequest: () => {
          throw new Error('Cannot send request without auth token!')
        },
      },
    })
    store.dispatch(sendRequest({ id: 1 }))
    await settled()
    expect(store.getState()).toEqual({
      status: 'ERROR',
      err: new Error('Cannot send request without auth token!'),
    })
    await vi.advanceTimersByTimeAsync(3500)
    expect(store.getState().status).toBe('PENDING')
  })

  it('keeps its result when it has no automatic reset', () => {
    // Counts the epics instead of waiting: with 0 just one is left.
    expect(build({ autoReset: 0 }).request.epics.epics).toHaveLength(1)
  })

  it('names the first option that is missing', () => {
    const { request } = build()
    // Starts from complete options and sets the named ones to undefined, so nothing else can be
    // the cause of the error.
    const without = (...names: string[]) =>
      new ReduxRequest({
        ...request.options,
        ...Object.fromEntries(names.map((name) => [name, undefined])),
      })
    // The message names `prefix` although `getState` is passed first: the order of the checks
    // decides, not that of the caller.
    expect(() => without('getState', 'prefix')).toThrow('ReduxRequest missing required prefix')
    expect(() => without('getResponseStatus')).toThrow(
      'ReduxRequest missing required getResponseStatus',
    )
  })
})

describe('the slice of a command', () => {
  it('may live in a parent record, which only the four own actions change', () => {
    const { request, sendRequest } = build()
    const join = request.reducers.buildSubStateReducer('join')
    const parent = { join: ReduxRequest.initialState, room: 'r1' }
    // The very same object must come back, even for an action listed in `resetActions`: the
    // reducer doesn't know it, so in the store the reset has to come through the epics.
    expect(join(parent, leaveRoom())).toBe(parent)
    expect(join(parent, sendRequest({ id: 1 }))).toEqual({
      join: { status: 'IS_FETCHING', err: null },
      room: 'r1',
    })
  })

  it('may turn an error into a message key', () => {
    const { request, requestError } = build({
      requestErrorReducer: (state) => ({ ...state, err: 'auth.error.message' }),
    })
    // An undefined state stands for the initial one. The custom reducer replaces `err` alone, and
    // the status is still ERROR.
    expect(request.reducers.reducer(undefined, requestError({ err: { status: 401 } }))).toEqual({
      status: 'ERROR',
      err: 'auth.error.message',
    })
  })
})

describe('requests for a record', () => {
  const options = {
    prefix: '@@project',
    // May stay constant, as these tests read the slice from the store itself.
    getState: () => ReduxRequest.initialState,
    path: 'projects',
    logger,
  }

  // A create sends its whole payload, an update only its `body`, and a delete none. The slash in
  // the id '../x' is encoded as %2F, so the id stays one segment of the path.
  it.each([
    ['POST', buildCreateRequest(options), { name: 'Mast' }, /\/api\/projects$/, '{"name":"Mast"}'],
    [
      'PATCH',
      buildUpdateRequest(options),
      { data: { id: 'p1', name: 'Old' }, body: { name: 'Mast' } },
      /\/api\/projects\/p1$/,
      '{"name":"Mast"}',
    ],
    [
      'DELETE',
      buildDeleteRequest(options),
      { id: '../x', isOpen: true },
      /\/api\/projects\/\.\.%2Fx\?isOpen=true$/,
      undefined,
    ],
  ])('go out as %s', async (method, request, payload, url, body) => {
    const ajax = vi.fn((_config: HttpRequestConfig) => of(answer))
    // Replaces the sender on the very factory that the request holds, so the config is still
    // formed by its own methods.
    Object.assign(request.options.requestFactory, { ajax })
    provideApiToken(() => 'abc')
    const store = buildTestStore(request.reducers.reducer, request.epics.epics)
    // Subscribed before the dispatch: the spy answers at once, so a later subscription could miss
    // the signal.
    const changed = firstValueFrom(ownChange$)
    store.dispatch(request.actions.sendRequest(payload as never))
    expect(ajax).toHaveBeenCalledOnce()
    // Lists look for it at once.
    await changed
    const config = ajax.mock.lastCall?.[0]
    expect(config).toMatchObject({ method, url: expect.stringMatching(url) })
    expect(config?.body).toBe(body)
  })

  it('for two records both go on, the later one alone in the slice', async () => {
    const answers: Record<string, Subject<HttpResponse>> = {}
    const { actions, reducers, epics, options: built } = buildDeleteRequest(options)
    const ajax = ({ url }: HttpRequestConfig) => {
      const answer$ = new Subject<HttpResponse>()
      // The last two characters of the address are the record's id, such as 'p1'.
      answers[url.slice(-2)] = answer$
      return answer$
    }
    Object.assign(built.requestFactory, { ajax })
    provideApiToken(() => 'abc')
    const store = buildTestStore(reducers.reducer, epics.epics)
    // A delete takes the record's id as its subject, so the second send doesn't end the first as
    // it would for the plain command above.
    for (const id of ['p1', 'p2']) store.dispatch(actions.sendRequest({ id, label: id }))
    answers.p1?.error({ status: 401 })
    await Promise.resolve()
    // The error of the earlier record is still dispatched, with its label, but the slice keeps
    // following p2, which is on its way.
    expect(store.actions.at(-1)).toMatchObject({ payload: { err: { status: 401 }, label: 'p1' } })
    expect(store.getState().status).toBe('IS_FETCHING')
    answers.p2?.next(answer)
    await Promise.resolve()
    expect(store.getState().status).toBe('SUCCESS')
  })

  // Without `explainFailure` two messages have been shown by the time the form is left. With it
  // only its own key is shown, since the epic that reacts to leaving is not added.
  it.each([
    ['what went with its form', undefined, ['failure.server.message', 'save.failed.message']],
    ['once what the device keeps', () => 'waits', ['waits']],
  ])('tell %s when it could not be saved', async (_name, explainFailure, told) => {
    const answer$ = new Subject<HttpResponse>()
    const {
      actions,
      reducers,
      epics,
      options: built,
    } = buildUpdateRequest({
      ...options,
      explainFailure,
    })
    Object.assign(built.requestFactory, { ajax: () => answer$ })
    provideApiToken(() => 'abc')
    const toasts: string[] = []
    // The services that the epics use. Translation gives back the key, and both ways to show a
    // toast fill one list, so the order of the messages is checked as well.
    const store = buildTestStore(reducers.reducer, epics.epics, {
      $translate: { text: (key: string) => key },
      $toast: {
        showI18nMessage: ({ messageId }: { messageId: string }) => toasts.push(messageId),
        showMessageSync: (message: string) => toasts.push(message),
      },
    })
    store.dispatch(actions.sendRequest({ data: { id: 'p1' }, body: {} }))
    answer$.error({ status: 503 })
    await Promise.resolve()
    // Comes after the failure, because the second message is for a member who leaves a form whose
    // save has failed.
    store.dispatch(actions.leaveRequest())
    expect(toasts).toEqual(told)
  })

  it('tell the name of the record that could not be deleted', async () => {
    // With no token the call fails before it is sent, so `ajax` needs no replacement here.
    provideApiToken(() => null)
    const { actions, reducers, epics } = buildDeleteRequest(options)
    const store = buildTestStore(reducers.reducer, epics.epics)
    store.dispatch(actions.sendRequest({ id: 'p1', label: 'Alpha' }))
    await Promise.resolve()
    // The label comes from the payload that was sent; it lets the message name the record.
    expect(store.actions.at(-1)).toMatchObject({
      type: '@@project/REQUEST_ERROR',
      payload: { label: 'Alpha' },
    })
  })
})

// An empty list and a missing body both count as no results. So does a text answer, even if it
// holds a filled list.
it.each([
  ['json', { list: [1] }, 'SUCCESS'],
  ['json', { list: [] }, 'NO_RESULTS'],
  ['json', null, 'NO_RESULTS'],
  ['text', { list: [1] }, 'NO_RESULTS'],
] as const)('a %s answer of %j is %s', (responseType, response, status) => {
  expect(getListResultResponseStatus(null, { responseType, response })).toBe(status)
})

it('a button shows the state of its request, and the start for an unknown one', () => {
  // Adds a status outside the enum, which has no entry in the table and so falls back to START.
  const modes = [...Object.values(RequestStatus), 'OTHER' as RequestStatus].map((status) =>
    requestToButtonState({ status }),
  )
  const { START, WORKING, SUCCESS, ERROR } = ButtonState
  // Follows the order of the enum's values; SUCCESS stands twice because NO_RESULTS shows as
  // success, too.
  expect(modes).toEqual([START, WORKING, SUCCESS, SUCCESS, ERROR, START])
})
