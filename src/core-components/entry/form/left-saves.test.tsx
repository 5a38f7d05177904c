/*
 * Follows a save whose dialog closes before the save is done, from the form through the request
 * modal to a faked HTTP client. Each request stays open until a test answers it, which lets the
 * dialog go while the record is still being read. The save must then go out unseen, or leave a
 * message that can bring the dialog back with what was typed. Meanwhile `runningEdits$` has to
 * list the edit for as long as it could be lost.
 */
import { NEVER, Subject } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { click, find, openPage, pass, press, settle, type } from '~/core-components/test-components'
import { provideApiToken } from '~/core-utilities/rest-access'
import { runningEdits$ } from '~/core-utilities/running-edits'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { ToastService } from '~/core-utilities/toast'
import { injector } from '~/domain/sync-notifiers'
import type { HttpRequestConfig, HttpResponse } from '~/platform/http-client'
import type { RequestModalState } from '~/state/modals/redux-request-modal'
import { buildUpdateRequestModal } from '~/state/modals/request-modal-builders'
import { buildModalStore, logger } from '~/state/modals/test-modals'
import { buildFormModal } from './form-dialogs'

interface Mast {
  id: string
  name: string
}

/**
 * Each request is kept with the subject that answers it, so a test decides when and in what order
 * replies come.
 */
interface Call extends HttpRequestConfig {
  answer$: Subject<HttpResponse>
}

/**
 * Vitest moves `vi.mock` above the imports, so the array that its factory uses has to be hoisted
 * too.
 */
const calls = vi.hoisted(() => [] as Call[])
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest(config: HttpRequestConfig) {
    const answer$ = new Subject<HttpResponse>()
    calls.push({ ...config, answer$ })
    return answer$
  },
}))

const last = () => calls.at(-1) as Call
/**
 * Answers the newest request unless an older one is passed, and completes it as a single HTTP
 * reply would.
 */
const answer = (item: object, { answer$ } = last()) =>
  settle(() => {
    answer$.next({ status: 200, response: { item } } as HttpResponse)
    answer$.complete()
  })
const fail = () => settle(() => last().answer$.error({ status: 500 }))
const typed = () => (find('input') as HTMLInputElement).value

const pole: Mast = { id: 'p1', name: 'Pole' }
const tower: Mast = { id: 'p2', name: 'Tower' }
const toast = vi.fn<ToastService['showMessageSync']>()

const openDialogs = async () => {
  const { requestModal } = buildUpdateRequestModal<{ model: Mast }, Partial<Mast>>({
    prefix: '@@mast',
    path: 'masts',
    getState: (state) => state as unknown as RequestModalState<{ model: Mast }>,
    modalComponent: buildFormModal({
      title: 'default.edit.label',
      fields: { name: { label: 'projects.properties.name.label' } },
    }),
    logger,
  })
  const store = await buildModalStore(requestModal.reducers.reducer, requestModal.epics.epics, {
    $toast: { showMessageSync: toast, showI18nMessage: vi.fn() },
    $translate: { text: String },
  })
  const open = async (model: Mast) => {
    await store.show(requestModal.actions.showModal({ model }))
    // Opening a dialog reads its record, and the form is ready for typing only after this answer.
    await answer(model)
  }
  return { ...store, open }
}

openPage()
beforeEach(() => {
  provideApiToken(() => 'abc')
  // The stream of changes from elsewhere stays silent, so only the answered requests bring news of
  // a record.
  injector({ get: () => ({ firebaseRef: () => ({ observe: () => NEVER }) }) } as never)
  // Empties the array in place, because the mocked client keeps pushing into this same one.
  calls.length = 0
  toast.mockClear()
})
// Lets remaining timers run out, so that a message or a fading dialog does not reach into the next
// test.
afterEach(() => pass(20_000))
// A phone.
vi.mock('~/core-utilities/build-target', async (load) => ({
  ...(await load<object>()),
  isPhoneBuild: () => true,
}))

type App = Awaited<ReturnType<typeof openDialogs>>

const WAYS = {
  Escape: () => press(document.body, 'Escape'),
  'a tap beside it': () => click('.modal-backdrop'),
  'a change of the page': ({ modalManager }: App) => settle(() => modalManager.closeAllOnNav()),
}
const OUTCOMES = ['is sent', 'fails', 'meets what a colleague has changed'] as const

/**
 * Three ways of closing times three outcomes give nine cases. The outcome stands first in each
 * pair because the test's title names it first.
 */
const CASES = (Object.keys(WAYS) as (keyof typeof WAYS)[]).flatMap((way) =>
  OUTCOMES.map((outcome) => [outcome, way] as const),
)

it('goes out at once when a phone puts the app away', async () => {
  const app = await openDialogs()
  await app.open(pole)
  await type('input', 'Mine')
  await click('.FormModal__saveButton')
  // The save is still waiting for the record to be read again, and this request is never answered.
  // Hiding the page must send the change without it.
  expect(last().method).toBe('GET')
  const hidden = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  await settle(() => document.dispatchEvent(new Event('visibilitychange')))
  expect(last()).toMatchObject({ method: 'PATCH', body: '{"name":"Mine"}' })
  hidden.mockRestore()
  await answer({})
})

it.each(CASES)('a save %s after its dialog has gone by %s', async (outcome, way) => {
  const app = await openDialogs()
  await app.open(pole)
  await type('input', 'Mine')
  await click('.FormModal__saveButton')
  // Kept aside, because the dialog opened next sends a request of its own and `last()` would then
  // return that one.
  const reading = last()
  expect(reading).toMatchObject({ method: 'GET', url: expect.stringContaining('/masts/p1') })
  await WAYS[way](app)
  // The next one opens while the former still fades out.
  await app.open(tower)
  await pass(400)
  expect(currentOf(runningEdits$)).toMatchObject([{ id: 'p1', collection: 'masts' }])

  // With "Theirs" in the record the typed "Mine" is in conflict, and without the dialog nobody can
  // be asked. No PATCH is expected then.
  const isChanged = outcome === 'meets what a colleague has changed'
  const item = isChanged ? { ...pole, name: 'Theirs' } : pole
  await answer(item, reading)
  if (!isChanged) {
    expect(last()).toMatchObject({
      method: 'PATCH',
      url: expect.stringContaining('/masts/p1'),
      body: '{"name":"Mine"}',
    })
    await (outcome === 'fails' ? fail() : answer({}))
  }
  await pass(5000)
  // The dialog of the other record must not be touched by how the earlier save ended.
  expect(typed()).toBe('Tower')
  // The fourth argument of the message holds its action and options; it is undefined when no
  // message was shown.
  const told = toast.mock.lastCall?.[3]
  expect(Boolean(told)).toBe(outcome !== 'is sent')
  // What only the message can bring back would go with the page.
  expect(currentOf(runningEdits$)).toHaveLength(told ? 1 : 0)

  // The action runs first and the closing after it. Closing the message must not give up the edit
  // that the action has just asked to bring back.
  await settle(() => {
    told?.action?.handler()
    told?.toastOptions?.onClose?.()
  })
  // It waits for the dialog that is open.
  expect(currentOf(runningEdits$)).toHaveLength(told ? 1 : 0)
  await press(document.body, 'Escape')
  await pass(400)
  if (!told) return
  // The dialog that returns reads its record again. Its input still shows "Mine" because the draft
  // is laid over the model, even where the record says "Theirs".
  await answer(item)
  expect(typed()).toBe('Mine')
  expect(currentOf(runningEdits$)).toEqual([])
})
