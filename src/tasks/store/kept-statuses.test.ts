import { Subject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { NoAnswer } from '~/core-utilities/failures'
import { injector } from '~/domain/redux-utils'
import type { ReduxAction } from '~/state/action'
import type { EpicStore } from '~/state/epics/epic'
import { loadStoredState } from '~/state/persistence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import { getShownStatus, sendStatus, unsentReasons } from '~/tasks/send-status'
import {
  type KeptStatuses,
  keepSentStatuses,
  keptStatuses,
  sendKeptStatuses,
  showKeptStatuses,
} from './kept-statuses'

const updateStatus = vi.fn()
const tell = vi.fn()
const bolts = { id: 'bolts', collection: 'tasks', name: 'Bolts', status: 'pending' }

/** An app that has what a former one has stored. */
function start(stored?: KeptStatuses) {
  let state: KeptStatuses | undefined
  const action$ = new Subject<ReduxAction>()
  const dispatch = (action: ReduxAction) => {
    state = keptStatuses(state, action)
    action$.next(action)
    return action
  }
  const settings = { serverStatus: { isOnline: true } }
  const getState = () => ({ settings, tasks: { [KEPT_STATUSES_NAME]: state } })
  const store = { getState, dispatch }
  const services = { $toast: { showMessageSync: tell }, $translate: { text: (key: string) => key } }
  const running = [keepSentStatuses, sendKeptStatuses, showKeptStatuses].map((epic) =>
    epic(action$, store as unknown as EpicStore, services as never).subscribe(dispatch),
  )
  dispatch(loadStoredState({ tasks: { [KEPT_STATUSES_NAME]: stored } }))
  return {
    getKept: () => state,
    answer: () => action$.next(pingServerSuccess()),
    end: () => running.forEach((one) => void one.unsubscribe()),
  }
}

let record: object | null

beforeEach(() => {
  vi.resetAllMocks()
  // Only what nobody listens to makes the page hear what the server has now.
  let known: object | null = bolts
  const read = async (path: string | string[]) => {
    if (path === 'record') return known
    known = record
  }
  const Class = {
    updateStatus,
    $$records: { path: () => 'record' },
    $$services: { database: { read } },
  }
  const $domain = { getDomainClass: () => Class }
  injector({ get: (name: string) => (name === '$domain' ? $domain : Promise) } as never)
})

it.each([
  ['sends', { status: 'pending' }, undefined, 1, undefined],
  ['sends, though the work has begun since,', { status: 'in_progress' }, undefined, 1, undefined],
  ['does not send twice', { status: 'submitted' }, undefined, 0, undefined],
  ['does not undo what others did since:', { status: 'approved' }, undefined, 0, 'approved'],
  ['tells of what has gone:', null, undefined, 0, 'gone'],
  ['tells of a refusal of', { status: 'pending' }, { status: 423 }, 1, 'locked'],
])(
  '%s a status that was on its way when the app ended',
  async (_does, now, refusal, sent, told) => {
    record = now
    updateStatus.mockReturnValueOnce(new Promise(() => {}))
    const former = start()
    sendStatus(bolts, 'submitted', 'At last')
    await vi.waitFor(() => expect(updateStatus).toHaveBeenCalled())
    const left = former.getKept()
    former.end()

    updateStatus.mockReset()
    if (refusal) updateStatus.mockRejectedValueOnce(refusal)
    const app = start(left)
    app.answer()
    app.answer()
    await vi.waitFor(() => expect(app.getKept()).toEqual({}))
    app.end()
    expect(updateStatus).toHaveBeenCalledTimes(sent)
    if (sent) expect(updateStatus.mock.calls[0]?.slice(1)).toEqual(['submitted', 'At last'])
    expect(unsentReasons.get('bolts')).toBe(told && 'At last')
    unsentReasons.clear()
    expect(tell.mock.calls.map(([reason, name]) => [reason, name])).toEqual(
      told ? [[`failure.${told}.message`, 'Bolts']] : [],
    )
  },
)

it('keeps it until the server can be reached, and says that it waits', async () => {
  const mast = { ...bolts, id: 'kept' }
  record = mast
  updateStatus.mockRejectedValueOnce({ status: 503 })
  const app = start({ kept: { ...mast, next: 'submitted' } })
  app.answer()
  await vi.waitFor(() => expect(app.getKept()?.kept).toMatchObject({ isMoving: false }))
  expect(getShownStatus(mast)).toEqual({ status: 'submitted', isWaiting: true })
  expect(updateStatus).toHaveBeenCalledTimes(1)
  app.answer()
  await vi.waitFor(() => expect(app.getKept()).toEqual({}))
  expect(updateStatus).toHaveBeenCalledTimes(2)
  app.end()
})

it.each([
  ['sends what was chosen in place of', 'cancelled', 'pending', 'cancelled'],
  ['sends it also where the server has got', 'cancelled', 'submitted', 'cancelled'],
  ['sends nothing more of', 'pending', 'pending', undefined],
  ['leaves what others made of', 'pending', 'approved', undefined],
  ['takes back, where the server has got it,', 'pending', 'submitted', 'pending'],
])(
  '%s a status that waits, when its member has chosen again: %s',
  async (does, next, now, sent) => {
    const mast = { ...bolts, id: does }
    record = { ...mast, status: now }
    updateStatus.mockResolvedValue({})
    const app = start({ [does]: { ...mast, next: 'submitted' } })
    expect(await sendStatus(mast, next)).toBe(false)
    expect(getShownStatus(mast)).toEqual({ status: next, isWaiting: true })
    expect(updateStatus).not.toHaveBeenCalled()
    app.answer()
    await vi.waitFor(() => expect(app.getKept()).toEqual({}))
    expect(updateStatus.mock.calls[0]?.[1]).toBe(sent)
    app.end()
  },
)

it('tries again soon where the server has failed for a moment', async () => {
  vi.useFakeTimers()
  const mast = { ...bolts, id: 'mast' }
  record = mast
  updateStatus.mockRejectedValue({ status: 503 })
  const app = start({ mast: { ...mast, next: 'submitted' } })
  app.answer()
  await vi.advanceTimersByTimeAsync(25_000)
  expect(updateStatus).toHaveBeenCalledTimes(3)
  updateStatus.mockResolvedValue({})
  await vi.advanceTimersByTimeAsync(10_000)
  expect(app.getKept()).toEqual({})
  app.end()
  vi.useRealTimers()
})

it.each([
  ['sends it again', 'submitted', 'pending', ['submitted', 'submitted']],
  ['does not send it twice', 'submitted', 'submitted', ['submitted']],
  ['takes it back where the server has got it', 'pending', 'submitted', ['submitted', 'pending']],
])('lets a status wait that got no answer, and %s', async (does, chosen, now, sent) => {
  const mast = { ...bolts, id: `no answer, ${does}` }
  record = { ...mast, status: now }
  updateStatus.mockRejectedValueOnce({ status: 0 }).mockResolvedValue({})
  const app = start()
  expect(await sendStatus(mast, 'submitted')).toBe(false)
  expect(getShownStatus(mast)).toEqual({ status: 'submitted', isWaiting: true })
  if (chosen !== 'submitted') expect(await sendStatus(mast, chosen)).toBe(false)
  app.answer()
  await vi.waitFor(() => expect(app.getKept()).toEqual({}))
  expect(updateStatus.mock.calls.map(([, status]) => status)).toEqual(sent)
  app.end()
})

it('lets a status wait that is chosen without a network, and forgets one that is taken back', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  const mast = { ...bolts, id: 'offline' }
  record = mast
  updateStatus.mockResolvedValue({})
  const app = start()
  for (const next of ['submitted', 'pending']) expect(await sendStatus(mast, next)).toBe(false)
  expect(app.getKept()).toEqual({})
  await sendStatus(mast, 'submitted', 'At last')
  expect(getShownStatus(mast)).toEqual({ status: 'submitted', isWaiting: true })
  vi.unstubAllGlobals()
  app.answer()
  await vi.waitFor(() => expect(app.getKept()).toEqual({}))
  expect(updateStatus.mock.calls.map((call) => call.slice(1))).toEqual([['submitted', 'At last']])
  app.end()
})

const unanswered = new NoAnswer('The line is dead')

it.each([
  ['goes out once', undefined, null, ['submitted']],
  ['goes out again if it got no answer', undefined, unanswered, ['submitted', 'submitted']],
  ['gives way to another, which follows its answer', 'cancelled', null, ['submitted', 'cancelled']],
  ['gives way to another also without', 'cancelled', unanswered, ['submitted', 'cancelled']],
])('waits on a dead line, and %s', async (does, another, failure, sent) => {
  vi.useFakeTimers()
  const mast = { ...bolts, id: does }
  record = mast
  let settle = () => {}
  const answer = new Promise<void>((resolve, reject) => {
    settle = () => (failure ? reject(failure) : resolve())
  })
  updateStatus.mockReturnValueOnce(answer).mockResolvedValue({})
  const app = start()
  const sending = sendStatus(mast, 'submitted')
  expect(getShownStatus(mast)).toEqual({ status: 'submitted' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(await sending).toBe(false)
  if (another) expect(await sendStatus(mast, another)).toBe(false)
  expect(getShownStatus(mast)).toEqual({ status: another ?? 'submitted', isWaiting: true })
  app.answer()
  await vi.advanceTimersByTimeAsync(20_000)
  expect(updateStatus).toHaveBeenCalledTimes(1)
  if (!failure) record = { ...mast, status: 'submitted' }
  settle()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(app.getKept()).toEqual({})
  expect(updateStatus.mock.calls.map(([, status]) => status)).toEqual(sent)
  app.end()
  vi.useRealTimers()
})
