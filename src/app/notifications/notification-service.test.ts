/*
 * Drives NotificationService through a real test store and its epics, with toasts and sounds
 * replaced by fakes. Each test builds its own service with `start`, then looks at the notes, at
 * what the store was told, at the body's classes and at the toasts still shown. Note ids therefore
 * begin at 0 and toast ids at 1 in every test.
 */
import angular from 'angular'
import { combineReducers } from 'redux'
import { Subject, throwError } from 'rxjs'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { click, find, openPage, pass, settle } from '~/core-components/test-components'
import * as buildTarget from '~/core-utilities/build-target'
import type { ToastOptions } from '~/core-utilities/toast'
import { buildTestStore } from '~/state/epics/test-store'
import { hidePanel, showPanel } from './actions'
import { epics } from './epics'
import { type NewNote, NoteState } from './note'
import { NotificationService } from './notification-service'
import { getNotifications, system } from './system-state'

const { ERROR, PROGRESS, INDEFINITE, COMPLETE, INFO } = NoteState

openPage()

/** Toasts that close as the real ones do: each tells of it before `dismiss` returns. */
function buildToasts() {
  const shown = new Map<number, { message?: string | null; title?: string | null } & ToastOptions>()
  let count = 0
  const dismiss = (id?: number) => {
    for (const [shownId, { toastOptions }] of shown)
      if (id === undefined || id === shownId) {
        // Deleted before onClose runs, so a handler that dismisses the same toast again finds
        // nothing and cannot loop.
        shown.delete(shownId)
        toastOptions?.onClose?.()
      }
  }
  return {
    shown,
    dismiss,
    showMessageSync(message?: string, title?: string, _type?: string, options: ToastOptions = {}) {
      const { replaces } = options.toastOptions ?? {}
      // A replaced toast goes without onClose here, so the service itself has to clear the id on
      // the note it belonged to.
      if (replaces !== undefined) shown.delete(Number(replaces))
      shown.set(++count, { message, title, ...options })
      return count
    },
  }
}

function start() {
  // Filled in after the store is built, because the service needs the store and the epics need the
  // service.
  const dependencies: Record<string, unknown> = {}
  const store = buildTestStore(combineReducers({ system }) as never, epics, dependencies)
  const toasts = buildToasts()
  const sounds = { playPositive: vi.fn(), playNegative: vi.fn() }
  // Every sound fails, so a rejection that playSoundOf did not catch would surface as an unhandled
  // one.
  for (const play of Object.values(sounds)) play.mockRejectedValue(new Error('no sound'))
  const service = new NotificationService({
    $ngRedux: store,
    $toast: toasts,
    audioNotificationService: sounds,
    componentWrapper: (component: unknown) => component,
  } as never)
  dependencies.NotificationService = service
  const told = () => getNotifications(store.getState() as never)
  return { ...store, service, toasts, sounds, told }
}

/**
 * The button's own class has the same prefix, so it is listed along with the pulse.
 */
const pulses = () => [...document.body.classList].filter((name) => name.startsWith('processing-'))

/** The promises of the legacy layer tell their progress too. */
const injector = angular.injector(['ng'])
const [$q, $rootScope] = [injector.get('$q'), injector.get('$rootScope')]
/**
 * Callbacks of `$q` promises run only in a digest, so each notify, resolve or reject needs one
 * before its effect can be seen.
 */
const digest = () => $rootScope.$digest()

beforeAll(() => import('./panel'))
beforeEach(() => {
  // The body outlives each service, and classes left by one test would show up in the next.
  document.body.className = ''
})
afterEach(() => void vi.restoreAllMocks())

it('tells how many notes there are and how the most urgent one stands', () => {
  const { service, told } = start()
  const add = (state?: NoteState) => service.addNotification({ name: 'plan' }, state)
  expect(add()).toBe(0)
  expect([told(), pulses()]).toEqual([
    { showButton: true, size: 1, state: INDEFINITE },
    ['processing-queue-btn', 'processing-active'],
  ])
  for (const state of [COMPLETE, INFO, ERROR]) add(state)
  expect([told(), pulses()]).toEqual([
    { showButton: true, size: 4, state: ERROR },
    ['processing-queue-btn', 'processing-error'],
  ])
  // Takes the notes in COMPLETE and ERROR, ids 1 and 3; INDEFINITE and INFO stay.
  service.sweep()
  expect(told()).toEqual({ showButton: true, size: 2, state: INDEFINITE })
  // Id 1 went with the sweep and 9 was never given; removing either does nothing.
  for (const id of [0, 1, 2, 9]) service.removeNotification(id)
  expect([told(), pulses()]).toEqual([{ showButton: false, size: 0, state: null }, []])
  // Ids are not used again, even once the list is empty.
  expect(add()).toBe(4)
})

// Each row gives the percentage known before, the report, and the state and percentage expected.
// Percentages are cut, not rounded: 2 of 3 is floor(666.67) / 10 = 66.6. A report of uncomputable
// length turns the note INDEFINITE but keeps its 40, while an empty report leaves a note with a
// known percentage in PROGRESS.
it.each([
  [undefined, { loaded: 1, total: 3, lengthComputable: true }, PROGRESS, 33.3],
  [undefined, { loaded: 2, total: 3, lengthComputable: true }, PROGRESS, 66.6],
  [40, { loaded: 2, total: 0, lengthComputable: false }, INDEFINITE, 40],
  [40, 41, PROGRESS, 41],
  [40, { progress: 41 }, PROGRESS, 41],
  [40, {}, PROGRESS, 40],
  [undefined, {}, INDEFINITE, undefined],
  [undefined, null, INDEFINITE, undefined],
])('at %s percent reads the report %o', (before, report, state, progress) => {
  const { service } = start()
  const reports = new Subject()
  const id = service.addNotification({ progress: reports })
  if (before !== undefined) reports.next(before)
  reports.next(report)
  expect(service.getNotification(id)).toMatchObject({ __noteState: state })
  expect(service.getNotification(id)?.progress).toBe(progress)
})

it('follows the work to its end, and no longer what was replaced', () => {
  const { service, toasts, sounds } = start()
  const [first, second] = [$q.defer<void>(), $q.defer<void>()]
  const id = service.addNotification({
    name: 'Uploading plan',
    completeName: '',
    errorMessage: '',
    promise: first.promise,
    audio: { [ERROR]: true },
    toasts: { [ERROR]: true },
    getNameFromState: (_note, { __noteState }) => `Plan in state ${__noteState}`,
  })
  first.notify(10)
  digest()
  expect(service.getNotification(id)?.progress).toBe(10)
  service.updateNotificationPromise(id, second.promise)
  // The note now holds the second promise, so the callbacks of the first find that they are no
  // longer current and drop both the 20 and the success.
  first.notify(20)
  first.resolve()
  digest()
  expect(service.getNotification(id)).toMatchObject({ __noteState: PROGRESS, progress: 10 })

  second.reject(new Error('cut'))
  digest()
  // The name function is given the note as it will be, so it already sees state 0, which is ERROR.
  const failed = { name: 'Plan in state 0', message: 'An error occurred', __noteState: ERROR }
  expect(service.getNotification(id)).toMatchObject(failed)
  expect(sounds.playNegative).toHaveBeenCalledOnce()
  expect([...toasts.shown.values()]).toMatchObject([
    { title: 'Plan in state 0', message: 'An error occurred' },
  ])
  // Closed by itself, a toast leaves its note; closed by the user, it takes it along.
  toasts.dismiss()
  expect(service.getNotification(id)).toMatchObject({ ...failed, __toastId: undefined })
})

it('lets no failure of a progress stream escape, and a late report revive a note', async () => {
  const { service } = start()
  // This stream fails while the note is still being added, before it is in the list.
  const id = service.addNotification({ progress: throwError(() => new Error('cut')) }, COMPLETE)
  const reports = new Subject()
  service.updateNotificationProgress({ __noteId: id }, reports)
  // A report is held back only if its note is gone, not if the note has ended, so 50 brings a
  // COMPLETE note back to PROGRESS.
  reports.next(50)
  expect(service.getNotification(id)).toMatchObject({ __noteState: PROGRESS })
  reports.error(new Error('cut'))
  // RxJS throws an error that no subscriber handles from a later timer; waiting gives it the time
  // to show.
  await pass()
})

// Only DESKTOP depends on the build: ALWAYS goes even on a phone, and NEVER stays even in the
// browser.
it.each([
  ['ALWAYS', true, false],
  ['DESKTOP', true, true],
  ['DESKTOP', false, false],
  ['NEVER', false, true],
] as const)('removal %s (phone: %s): finished work stays: %s', async (removal, isPhone, stays) => {
  vi.spyOn(buildTarget, 'isPhoneBuild').mockReturnValue(isPhone)
  const { service } = start()
  const promise = Promise.resolve()
  const id = service.addNotification({ promise, removal: service.REMOVAL[removal] })
  // One millisecond short of the 1500 that finished work remains readable.
  await pass(1499)
  expect(service.getNotification(id)).toMatchObject({ __noteState: COMPLETE, message: null })
  await pass(1)
  expect(service.notificationExists(id)).toBe(stays)
})

it('takes a note away before its action runs, once, and its toast with it', () => {
  const { service, toasts } = start()
  const seen: boolean[] = []
  // Records whether note 0 still exists at the moment the action runs; the expected false proves
  // that the removal came first.
  const retry = { label: 'Retry', handler: () => void seen.push(service.notificationExists(0)) }
  const note: NewNote = { message: 'no', actions: { [ERROR]: retry }, toasts: { [ERROR]: true } }
  service.reportError(note)
  // The spread hands back an ERROR handler that is bound already, and bindOne leaves it alone.
  // Wrapped twice, the outer handler would remove the note and the inner one, finding it gone,
  // would never do the work.
  service.updateNotification(0, {
    actions: { ...service.getNotification(0)?.actions, [INFO]: retry },
  })
  const [toast] = toasts.shown.values()
  toast?.action?.handler()
  // The second tap finds no note to remove, so the handler is skipped and `seen` keeps its single
  // entry.
  toast?.action?.handler()
  expect([seen, toasts.shown.size, service.notificationExists(0)]).toEqual([[false], 0, false])
  // The caller's own record stays as it was, and can be reported again.
  expect([service.reportError(note), service.reportError(note)]).toEqual([1, 2])
  // Toast 1 told of note 0, so toast 3 belongs to note 2. Its close button removes that note and
  // leaves note 1.
  toasts.shown.get(3)?.onCloseButton?.()
  expect([1, 2].map((id) => service.notificationExists(id))).toEqual([true, false])
})

it('gives all work that has ended well one toast, and what needs the user one each', async () => {
  const { service, toasts } = start()
  const open = { label: 'Open', handler: () => {} }
  const add = (name: string, promise: Promise<void>, actions?: NewNote['actions']) =>
    service.addNotification({
      name,
      promise,
      actions,
      toasts: { [COMPLETE]: true, [ERROR]: true },
    })
  const [one, two] = [add('1.jpg', Promise.resolve()), add('2.jpg', Promise.resolve())]
  add('3.jpg', Promise.reject(new Error('cut')))
  // An action for COMPLETE makes this toast one that needs the user, so it neither replaces
  // another nor is replaced.
  add('plan.pdf', Promise.resolve(), { [COMPLETE]: open })
  await pass()
  add('4.jpg', Promise.resolve())
  await pass()
  const titles = () => [...toasts.shown.values()].map(({ title }) => title)
  // 2.jpg took the place of 1.jpg, and 4.jpg that of 2.jpg. The failure and the note with a button
  // keep their own toasts.
  expect(titles()).toEqual(['3.jpg', 'plan.pdf', '4.jpg'])
  // Both notes lost their toast id when they were replaced, so removing them dismisses nothing and
  // the toast of 4.jpg stays.
  for (const id of [one, two]) service.removeNotification(id)
  expect(titles()).toEqual(['3.jpg', 'plan.pdf', '4.jpg'])
})

// A target that gives no numeric id is invalid, while 99 is well formed but unknown. Either way
// `find` throws before anything is followed or changed.
it('refuses what is no note of its own', () => {
  const { service } = start()
  expect(() => service.updateNotification('1' as never, {})).toThrow('Notification is invalid!')
  expect(() => service.updateNotificationPromise({} as never, Promise.resolve())).toThrow('invalid')
  expect(() => service.updateNotificationProgress({ __noteId: 99 }, new Subject())).toThrow(
    'Notification 99 does not exist!',
  )
})

it('shows its notes in the panel, where no toast is needed', async () => {
  const { service, toasts, dispatch } = start()
  service.reportError({ name: 'Roof.jpg', message: 'No room left', toasts: { [ERROR]: true } })
  // The panel is asked for before `init` has built it. The service only remembers the wish, and
  // the draw at the end of `init` fulfils it.
  await settle(() => {
    dispatch(showPanel())
    service.init()
  })
  expect(find('.NotificationItem.error').textContent).toBe('Roof.jpgNo room left')
  service.addNotification({ name: 'Mast.jpg', progress: 42.7 }, PROGRESS)
  service.addNotification({ name: 'Done.jpg', message: 'Saved' }, COMPLETE)
  await pass()
  const cards = [...document.querySelectorAll('.NotificationItem')]
  // Most urgent first: ERROR, PROGRESS, COMPLETE. The panel shows 42.7 as whole percent.
  expect(cards.map(({ textContent }) => textContent)).toEqual([
    'Roof.jpgNo room left',
    'Mast.jpg42%',
    'Done.jpgSaved',
  ])
  await click('.complete .NotificationItem__remove')
  expect(service.notificationExists(2)).toBe(false)

  await settle(() => dispatch(hidePanel()))
  expect(document.querySelector('.NotificationPanel')).toBeNull()
  await settle(() => service.showNotifications())
  // Opening the panel, once it is built, dismisses every toast, since it tells the same.
  expect(toasts.shown.size).toBe(0)
  // It must be cancelable, or preventDefault would have no effect and `defaultPrevented` would
  // stay false.
  const back = new Event('backbutton', { cancelable: true })
  await settle(() => document.dispatchEvent(back))
  expect([document.querySelector('.NotificationPanel'), back.defaultPrevented]).toEqual([
    null,
    true,
  ])
})
