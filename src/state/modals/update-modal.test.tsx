/*
 * Runs a real `UpdateModal` in a test store with a stubbed `fetch` and fake timers, and checks
 * which actions follow a request and what they leave in the state. The tests go from a plain
 * success through overruled settings and failures to requests that are replaced or left behind.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { buildTestStore } from '~/state/epics/test-store'
import { logger } from './test-modals'
import { UpdateModal, type UpdateModalOptions } from './update-modal'
import { buildReducer } from './update-modal-state'

const Profile = () => null
const showMessageSync = vi.fn()

const build = (
  options: Partial<
    Omit<UpdateModalOptions<object>, 'loadComponent' | 'modalComponent' | 'getState'>
  > = {},
) => {
  const modal = new UpdateModal<{ name: string }>({
    prefix: '@@profile',
    // The test store's state is the dialog's slice itself, so there is nothing to pick from it.
    getState: (state) => state as never,
    requestUrl: '/api/users/u1',
    modalComponent: Profile,
    logger,
    ...options,
  })
  return {
    modal,
    store: buildTestStore(modal.reducers.reducer, modal.epics.epics, {
      $toast: { showMessageSync },
      $translate: { text: (key: string) => key },
    }),
    ...modal.actions,
  }
}

describe('a dialog with a request of its own', () => {
  const fetch = vi.fn<typeof globalThis.fetch>()
  beforeEach(() => {
    vi.useFakeTimers()
    vi.stubGlobal('fetch', fetch)
    // One `Response` can serve several calls here, as the body of a successful reply is not read.
    fetch.mockReset().mockResolvedValue(new Response())
  })
  afterEach(() => {
    vi.unstubAllGlobals()
    vi.useRealTimers()
  })

  it('posts the body as JSON, shows the success for a while and hides', async () => {
    const { store, sendRequest } = build()
    store.dispatch(sendRequest({ body: { a: 1 } }))
    expect(fetch).toHaveBeenCalledWith('/api/users/u1', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: '{"a":1}',
    })
    expect(store.getState()).toMatchObject({ isFetching: true })
    // The success shows for the default 5000 ms: after 4999 it is still there, and one more hides
    // the dialog.
    await vi.advanceTimersByTimeAsync(4999)
    expect(store.getState()).toMatchObject({ isFetching: false, showSuccess: true })
    await vi.advanceTimersByTimeAsync(1)
    expect(store.names()).toEqual(['SEND_REQUEST', 'REQUEST_SUCCESS', 'HIDE_MODAL'])
    expect(store.getState()).toEqual({
      isShowingModal: false,
      isFetching: false,
      showSuccess: false,
      err: null,
    })
  })

  it('lets the settings of a dialog overrule the common ones', () => {
    const { store, sendRequest } = build({
      requestMethod: 'PATCH',
      // The address comes from `data`, which is not sent: `u2` ends up in the path, and the body
      // is just `1`.
      requestUrl: ({ payload }) => `/api/users/${(payload.data as { id: string }).id}`,
      getHeaders: () => ({ 'Content-Type': 'text/plain' }),
      requestOptions: { method: 'PUT', mode: 'cors' },
    })
    // `PUT` wins over `PATCH`, because `requestOptions` is applied last.
    store.dispatch(sendRequest({ body: 1, data: { id: 'u2' } }))
    expect(fetch).toHaveBeenCalledWith('/api/users/u2', {
      method: 'PUT',
      mode: 'cors',
      headers: { 'Content-Type': 'text/plain' },
      body: '1',
    })
  })

  it.each([
    ['a refusal', () => Promise.resolve(new Response(null, { status: 404 })), { status: 404 }],
    ['no answer', () => Promise.reject(new Error('offline')), new Error('offline')],
  ])('keeps %s, and stays open', async (_name, answer, err) => {
    fetch.mockImplementation(answer)
    const { store, sendRequest } = build()
    store.dispatch(sendRequest({ body: {} }))
    // Twice the default time for a message, so a `HIDE_MODAL` would have come by now.
    await vi.advanceTimersByTimeAsync(10_000)
    expect(store.names()).toEqual(['SEND_REQUEST', 'REQUEST_ERROR'])
    expect(store.getState().err).toMatchObject(err)
  })

  it('tells the outcome of the newest request only', async () => {
    const { store, sendRequest } = build({ showMessageTime: 0 })
    // Meant for the first request alone; the second gets the successful reply of `beforeEach`.
    fetch.mockResolvedValueOnce(new Response(null, { status: 500 }))
    store.dispatch(sendRequest({ body: 1 }))
    store.dispatch(sendRequest({ body: 2 }))
    await vi.advanceTimersByTimeAsync(0)
    // Skips the two `SEND_REQUEST`. The 500 of the replaced request must not appear among the
    // rest.
    expect(store.names().slice(2)).toEqual(['REQUEST_SUCCESS', 'HIDE_MODAL'])
  })

  it('starts fresh when it opens again, whatever becomes of what it left behind', async () => {
    const { store, showModal, hideModal, sendRequest } = build()
    store.dispatch(showModal({ name: 'Ann' }))
    store.dispatch(sendRequest({ body: { name: 'Anna' } }))
    // Set after the first request has gone out, so it is the second, with `Anne`, that fails.
    fetch.mockResolvedValueOnce(new Response(null, { status: 500 }))
    store.dispatch(hideModal())
    store.dispatch(showModal({ name: 'Ann' }))
    store.dispatch(sendRequest({ body: { name: 'Anne' } }))
    store.dispatch(hideModal())
    store.dispatch(showModal({ name: 'Bea' }))
    await vi.advanceTimersByTimeAsync(10_000)
    // Both left requests still report, in an order that does not matter, hence the sorting. No
    // `HIDE_MODAL` follows them.
    expect(store.names().slice(-2).toSorted()).toEqual(['REQUEST_ERROR', 'REQUEST_SUCCESS'])
    expect(store.getState()).toMatchObject({ name: 'Bea', err: null, showSuccess: false })
    // The state of `Bea` knows nothing of the failure, so a message tells it, once; the success
    // stays silent.
    expect(showMessageSync).toHaveBeenCalledOnce()
  })

  it('refuses to build a reducer without its actions', () => {
    expect(() => buildReducer(build().modal as never, {} as never)).toThrow(
      'update-modal/buildReducer missing required actions',
    )
  })
})
