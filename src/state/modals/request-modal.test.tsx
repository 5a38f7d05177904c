/*
 * Runs dialogs against a real test store and modal manager, and reads the outcome from the page
 * text, the dispatched actions and the mocked services. The first cases take a plain dialog with
 * its own slice, then one whose component is loaded on demand; the larger group sends commands
 * through the update and create builders. Time is faked, so each wait in a test is an exact step:
 * closing is given about 300 ms, and a shown result up to 4000 ms. The toast and `ajax` mocks are
 * shared between tests, which is why their calls are cleared before they are counted.
 */
import { type Observable, of, Subject, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { ToastService } from '~/core-utilities/toast'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import { stateChangeSuccess } from '~/platform/router-store'
import type { RootState } from '~/state/root-state'
import { buildModel$ } from './model-stream'
import { ReactReduxModal } from './react-redux-modal'
import type { StoreBoundModalProps } from './react-redux-modal-hoc'
import { ReduxRequestModal, type RequestModalState } from './redux-request-modal'
import {
  buildCreateRequestModal,
  buildUpdateRequestModal,
  type FormModalProps,
} from './request-modal-builders'
import { buildModalStore, click, logger, page, pass, press, settle } from './test-modals'

interface Project {
  id: string
  name: string
}

// The helpers from test-modals move the clock by hand, so the fake timers must be in place before
// a test opens anything.
beforeEach(() => {
  vi.useFakeTimers()
  provideApiToken(() => 'abc')
})
afterEach(() => vi.useRealTimers())

const $toast = {
  showMessageSync: vi.fn<ToastService['showMessageSync']>(),
  showI18nMessage: vi.fn<ToastService['showI18nMessage']>(),
}

/**
 * Here the reducer under test is the root reducer, so the root state is the slice itself and no
 * key has to be picked.
 */
const readSlice = <Slice,>(state: RootState) => state as unknown as Slice

const Greeting = ({ name, onSuccess, onClose }: StoreBoundModalProps & { name?: string }) => (
  <>
    <button type="button" id="ok" onClick={() => onSuccess('done')}>
      Hello {name}
    </button>
    <button type="button" id="close" onClick={onClose} />
  </>
)

/**
 * Puts model, mode and draft into one line of text, so that a test can check them together. The
 * mode is an index into the words: 0 gives "ready", 2 "working", 3 "saved" and 4 "failed".
 */
const Form = ({
  model,
  mode,
  draft = {},
  onSave,
  onDraft,
  onCancel,
}: FormModalProps<{ name: string }, { name?: string }>) => (
  <>
    <p>
      {model?.name ?? 'new'} {['ready', '', 'working', 'saved', 'failed'][mode]}{' '}
      {...Object.values(draft)}
    </p>
    <button
      type="button"
      id="save"
      onClick={(event) => {
        event.stopPropagation()
        // The draft differs from the saved value by its leading blank. With the blank before it in
        // the markup, a restored draft reads "Pole ready  Mast", with two blanks.
        onDraft?.({ name: ' Mast' })
        onSave({ name: 'Mast' })
      }}
    />
    <button type="button" id="cancel" onClick={() => onCancel?.()} />
  </>
)

describe('a dialog that belongs to a slice', () => {
  const build = async (modalOptions = {}) => {
    const modal = new ReactReduxModal<{ name: string }>({
      prefix: '@@greeting',
      getState: readSlice,
      logger,
      modalComponent: Greeting,
      modalOptions,
    })
    const store = await buildModalStore(modal.reducers.reducer, modal.epics.epics)
    return { store, ...modal.actions }
  }

  it('shows the fields of its slice, and hides it when it leaves', async () => {
    const { store, showModal } = await build()
    await store.show(showModal({ name: 'Ann' }))
    expect(page()).toContain('Hello Ann')
    await click('#ok')
    await pass(300)
    expect(page()).not.toContain('Hello')
    // The whole slice is compared, so this also proves that `name` was removed and not merely
    // hidden.
    expect(store.getState()).toEqual({ isShowingModal: false })
  })

  it('closes when its slice is hidden', async () => {
    const { store, showModal, hideModal } = await build()
    await store.show(showModal({ name: 'Ann' }))
    await settle(() => store.dispatch(hideModal()))
    await pass(300)
    expect(page()).not.toContain('Hello')
  })

  // Ann is still closing when Bea is shown. The 600 ms outlast the closing time, so a late hide
  // that belonged to Ann would have shut Bea by then.
  it('stays open when it was shown anew while an earlier one of its kind was closing', async () => {
    const { store, showModal } = await build()
    await store.show(showModal({ name: 'Ann' }))
    await press('Escape')
    await store.show(showModal({ name: 'Bea' }))
    await pass(600)
    expect(page()).toContain('Hello Bea')
    await press('Escape')
    await pass(300)
    expect(store.getState()).toEqual({ isShowingModal: false })
  })

  it('passes its outcome on as a promise does', async () => {
    const { store, showModal } = await build()
    const meta = { resolve: vi.fn(), reject: vi.fn() }
    await store.show(showModal({ name: 'Ann' }, meta))
    await click('#ok')
    await pass(300)
    await store.show(showModal({ name: 'Ann' }, meta))
    await click('#close')
    await pass(300)
    // The argument of `onSuccess` reaches `resolve`, while closing rejects with undefined. The
    // second dismissal is an ordinary outcome, so nothing may be logged as an error.
    expect(meta.resolve).toHaveBeenCalledExactlyOnceWith('done')
    expect(meta.reject).toHaveBeenCalledExactlyOnceWith(undefined)
    expect(logger.error).not.toHaveBeenCalled()
  })

  it('passes its outcome on as actions, whose configured form stays as it was', async () => {
    const onSuccessAction = { type: 'greeted', payload: 'unchanged' }
    // The success action comes from the modal's options and the error action from the payload of
    // `showModal`, so both places are covered. The outcome replaces the payload in a copy:
    // "unchanged" becomes "done" in the dispatched action, but not in the configured object.
    const { store, showModal } = await build({ onSuccessAction })
    const onErrorAction = { type: 'ignored', payload: null }
    await store.show(showModal({ name: 'Ann', onErrorAction }))
    await click('#ok')
    await pass(300)
    expect(store.actions).toContainEqual({ type: 'greeted', payload: 'done' })
    await store.show(showModal({ name: 'Ann', onErrorAction }))
    await press('Escape')
    await pass(300)
    expect(store.actions).toContainEqual({ type: 'ignored', payload: undefined })
    expect(onSuccessAction.payload).toBe('unchanged')
  })
})

it('opens once its code has come, and tells of a network that keeps it', async () => {
  $toast.showI18nMessage.mockClear()
  const loadComponent = vi.fn(async () => Greeting)
  const modal = new ReactReduxModal<{ name: string }>({
    prefix: '@@greeting',
    getState: readSlice,
    logger,
    loadComponent,
  })
  const store = await buildModalStore(modal.reducers.reducer, modal.epics.epics, { $toast })
  const reject = vi.fn()
  const offline = new Error('offline')
  // Applies to the first call alone; later calls fall back to the loader that delivers the
  // component.
  loadComponent.mockRejectedValueOnce(offline)
  await store.show(modal.actions.showModal({ name: 'Ann' }, { reject }))
  expect($toast.showI18nMessage).toHaveBeenCalledOnce()
  expect(reject.mock.calls).toEqual([[offline]])
  // A failed load has to take the slice back too, or the store would claim a dialog that is not on
  // the page.
  expect(store.getState()).toEqual({ isShowingModal: false })

  for (const name of ['Bea', 'Cid']) {
    await store.show(modal.actions.showModal({ name }))
    expect(page()).toContain(`Hello ${name}`)
    await click('#close')
    await pass(300)
  }
  // Three shows make two loads: the failed one and Bea's. Cid opens with the component that Bea's
  // load brought, so a success is kept and a failure is tried again.
  expect(loadComponent).toHaveBeenCalledTimes(2)
})

it('opens for the last press only when its code is slow, and on no other page', async () => {
  const modal = new ReactReduxModal<{ name: string }>({
    prefix: '@@greeting',
    getState: readSlice,
    logger,
    loadComponent: () => new Promise((resolve) => setTimeout(resolve, 1000, Greeting)),
  })
  const { showModal } = modal.actions
  const store = await buildModalStore(modal.reducers.reducer, modal.epics.epics, { $toast })
  const reject = vi.fn()
  await store.show(showModal({ name: 'Ann' }, { reject }))
  // The page changes about 50 ms into a load of 1000 ms, so the waiting dialog is given up and its
  // caller is told through `reject`.
  await store.show({ type: stateChangeSuccess.TYPE, payload: {} })
  expect(reject).toHaveBeenCalledOnce()
  expect(store.getState()).toEqual({ isShowingModal: false })
  await store.show(showModal({ name: 'Bea' }, { reject }))
  await store.show(showModal({ name: 'Cid' }))
  // The second rejection is Bea's, whom Cid replaced while the code was still on its way.
  expect(reject).toHaveBeenCalledTimes(2)
  await pass(1000)
  // The pattern collects every greeting on the page, so a dialog of Ann or Bea that opened beside
  // Cid's would show up here.
  expect(page()?.match(/Hello \w+/g)).toEqual(['Hello Cid'])
  await click('#close')
  await pass(300)
})

describe('the dialog of a command', () => {
  const services = { $toast, $translate: { text: (key: string) => key } }
  // The `ajax` mock reads this variable when it is called, so a test can set another answer
  // between two saves without building the dialog anew.
  let answer$: Observable<HttpResponse>
  const ajax = vi.fn((_config: HttpRequestConfig) => answer$)
  const config = { prefix: '@@project', path: 'projects', logger }

  // Opens the update dialog for record p1, "Pole". It hands back `showModal` too, so that a test
  // can go on to another record in the same store.
  const open = async () => {
    const { reduxRequest, requestModal } = buildUpdateRequestModal({
      ...config,
      getState: readSlice<RequestModalState<{ model: Project }>>,
      modalComponent: Form,
    })
    // Replaces the sending function on the request's own factory, so the URL, method and body are
    // still built by the real code.
    Object.assign(reduxRequest.options.requestFactory, { ajax })
    const store = await buildModalStore(
      requestModal.reducers.reducer,
      requestModal.epics.epics,
      services,
    )
    const { showModal } = requestModal.actions
    await store.show(showModal({ model: { id: 'p1', name: 'Pole' } }))
    return { store, showModal }
  }

  beforeEach(() => {
    ajax.mockClear()
    $toast.showMessageSync.mockClear()
    answer$ = of({ status: 200 } as HttpResponse)
  })

  it('sends only the changes, shows the success and then closes with its content still there', async () => {
    const { store } = await open()
    expect(page()).toContain('Pole ready')
    await click('#save')
    expect(ajax.mock.lastCall?.[0]).toMatchObject({
      method: 'PATCH',
      url: expect.stringMatching(/\/projects\/p1$/),
      body: '{"name":"Mast"}',
    })
    // The success is still shown after 3400 ms and has been reset 150 ms later, so the two steps
    // enclose the moment of the reset.
    await pass(3400)
    expect(page()).toContain('Pole saved')
    await pass(150)
    // The order matters: the dialog's epic waits for the reset and answers it with the hide.
    expect(store.names().slice(-2)).toEqual(['RESET_REQUEST', 'HIDE_MODAL'])
    // The hide has been dispatched, but the content stays for the closing time; the mode is
    // "ready" again because the request was reset.
    expect(page()).toContain('Pole ready')
    await pass(300)
    expect(page()).not.toContain('Pole')
  })

  // Pairs a failed response with the message key it must lead to. A 400 without a response body
  // falls back to the general validation message, while one with a `code` shows that code.
  it.each([
    [{ status: 500 }, 'server.default.error.message'],
    [{ status: 400, response: null }, 'default.save.validation.message'],
    [{ status: 400, response: { code: 'default.blank.message' } }, 'default.blank.message'],
    [{ status: 0 }, 'default.error.offline.message'],
    [{ status: 403 }, 'failure.permission.message'],
  ])('stays open after the failure %j, says why, and is ready again', async (error, messageId) => {
    answer$ = throwError(() => error)
    await open()
    await click('#save')
    await pass()
    expect(page()).toContain('Pole failed')
    expect($toast.showI18nMessage).toHaveBeenLastCalledWith({ messageId, type: 'error' })
    // The builders set no `hideOnError`, so the reset after a failure makes the form ready again
    // and leaves the dialog open.
    await pass(4000)
    expect(page()).toContain('Pole ready')
    await press('Escape')
    await pass(300)
  })

  it('lets a save that it left behind go on, and starts fresh for the next record', async () => {
    const [first$, second$] = [new Subject<HttpResponse>(), new Subject<HttpResponse>()]
    answer$ = first$
    const { store, showModal } = await open()
    await click('#save')
    await press('Escape')
    await pass(300)
    await store.show(showModal({ model: { id: 'p2', name: 'Tower' } }))
    expect(page()).toContain('Tower ready')
    answer$ = second$
    await click('#save')
    // Leaving the dialog must not unsubscribe from the request, as that would cancel a save
    // already on its way.
    expect(first$.observed).toBe(true)
    // The first answer arrives while the second save is under way. The 4000 ms are longer than a
    // success is shown, so if it counted for Tower, the dialog would have said "saved" or closed
    // by now.
    await settle(() => first$.next({ status: 200 } as HttpResponse))
    await pass(4000)
    expect(page()).toContain('Tower working')
    await settle(() => second$.next({ status: 200 } as HttpResponse))
    expect(page()).toContain('Tower saved')
    await pass(4000)
    expect($toast.showMessageSync).not.toHaveBeenCalled()
  })

  // The columns are the wait before Escape, the wait after it, and the number of toasts expected.
  // An `after` of 0 also means that the failure comes while the dialog is still open. Then the
  // time left to read it decides: 500 ms is too short and a toast follows, 1500 ms is enough and
  // none does.
  it.each([
    ['long after it has gone', 0, 4000, 1],
    ['while it goes', 0, 100, 1],
    ['just before it goes', 500, 0, 1],
    ['that the user has read', 1500, 0, 0],
  ])('tells of a failure %s: %i ms open, %i ms closed', async (_when, before, after, told) => {
    const late$ = new Subject<HttpResponse>()
    answer$ = late$
    await open()
    await click('#save')
    const fail = () => settle(() => late$.error({ status: 500 }))
    if (!after) await fail()
    await pass(before)
    await press('Escape')
    await pass(after)
    if (after) await fail()
    // Lets the closing finish before the toasts are counted, since a failure shortly before or
    // during it may be told late.
    await pass(400)
    expect($toast.showMessageSync).toHaveBeenCalledTimes(told)
  })

  it('opens again with what was typed, once no other of its kind is open', async () => {
    const late$ = new Subject<HttpResponse>()
    answer$ = late$
    const { store, showModal } = await open()
    await click('#save')
    await press('Escape')
    await pass(300)
    await store.show(showModal({ model: { id: 'p2', name: 'Tower' } }))
    await settle(() => late$.error({ status: 0 }))
    // The title names the record that failed, Pole, although Tower's dialog is the one open now.
    const [text, title, type, options] = $toast.showMessageSync.mock.lastCall ?? []
    expect([text, title, type]).toEqual(['save.failed.message', 'Pole', 'error'])
    await settle(() => options?.action?.handler())
    await pass(100)
    // The toast's action has been used, yet Pole has to wait until Tower is gone; replacing
    // Tower's dialog would lose what is typed there.
    expect(page()).toContain('Tower ready')
    await press('Escape')
    await pass(400)
    expect(page()).toContain('Pole ready  Mast')
    await press('Escape')
    await pass(300)
  })

  it('creates a record from the whole form, and from what the feature adds', async () => {
    const { reduxRequest, requestModal } = buildCreateRequestModal({
      ...config,
      getState: readSlice<RequestModalState<{ orgId: string }>>,
      modalComponent: Form,
      // The second argument is what `showModal` brought, so the body can carry the parent's id,
      // which the form does not know.
      buildBody: (changes, { orgId }) => ({ ...changes, orgId }),
    })
    Object.assign(reduxRequest.options.requestFactory, { ajax })
    const store = await buildModalStore(
      requestModal.reducers.reducer,
      requestModal.epics.epics,
      services,
    )
    // PENDING is the state before anything has been sent, not that of a request under way.
    expect(store.getState()).toEqual({
      request: { status: 'PENDING', err: null },
      modal: { isShowingModal: false },
    })
    await store.show(requestModal.actions.showModal({ orgId: 'o1' }))
    expect(page()).toContain('new ready')
    const save = async () => {
      await click('#save')
      return JSON.parse(String(ajax.mock.lastCall?.[0].body))
    }
    const late$ = new Subject<HttpResponse>()
    answer$ = late$
    const first = await save()
    // The id is made on this side, before the server answers, which is what lets a repeated try
    // name the same record.
    expect(first).toEqual({ name: 'Mast', orgId: 'o1', id: expect.any(String) })
    await press('Escape')
    await pass(400)
    await settle(() => late$.error({ status: 0 }))

    // Nobody knows whether the first try has made it, so the next one is about the same record.
    answer$ = throwError(() => ({ status: 0 }))
    const [, , , options] = $toast.showMessageSync.mock.lastCall ?? []
    await settle(() => options?.action?.handler())
    await pass(100)
    // The 4000 ms let the failure reset, so the second round saves from a form that is ready again
    // in the same dialog.
    for (let tries = 0; tries < 2; tries++) {
      expect(await save()).toEqual(first)
      await pass(4000)
    }
    await press('Escape')
    await pass(400)
    await store.show(requestModal.actions.showModal({ orgId: 'o1' }))
    // A fresh `showModal` starts a new record, so the id of the failed one must not be used again.
    expect((await save()).id).not.toBe(first.id)
    await pass(4000)
  })

  it('names the first option that is missing', () => {
    // The shared config supplies the logger but neither part. With `getState` given, the next
    // check to fail is therefore the one for `reduxRequest`.
    const build = (options: object) => new ReduxRequestModal({ ...config, ...options } as never)
    expect(() => build({ getState: null })).toThrow('ReduxRequestModal missing required getState')
    expect(() => build({ getState: readSlice })).toThrow(
      'ReduxRequestModal missing required reduxRequest',
    )
  })
})

// The hidden slice between A and B carries no model and adds no value to the list. Passing
// undefined on there would empty the dialog while it is still closing.
it('the model of a dialog stays while it hides', () => {
  const slices$ = new Subject<RootState>()
  const models: unknown[] = []
  buildModel$({ state$: slices$, getModalState: readSlice }).model$.subscribe((model) =>
    models.push(model),
  )
  for (const slice of [
    { isShowingModal: false },
    { isShowingModal: true, model: 'A' },
    { isShowingModal: false },
    { isShowingModal: true, model: 'B' },
  ])
    slices$.next(slice as unknown as RootState)
  expect(models).toEqual([undefined, 'A', 'B'])
})
