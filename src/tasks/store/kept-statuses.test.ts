/*
 * Follows a chosen status until the server has it, refuses it or its member drops it, with the
 * real epics in a test store and one fake record as the server. `choose` acts for the member,
 * `answer` is a ping that got through, and `start` with the state of a former app is a page that
 * was loaded again. `ask` and `tell` are emptied before each test, and the fake clock moves only
 * when a test moves it.
 */
import { of, throwError } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { apiAnswer$ } from '~/core-utilities/api-answers'
import { NoAnswer } from '~/core-utilities/failures'
import { DELETED } from '~/domain/merge-edit'
import { loadStoredState } from '~/state/persistence'
import { pingServerSuccess } from '~/state/server/ping-actions'
import { tellRecord } from '~/state/told-record'
import { beforeStatus } from '~/tasks/before-status'
import { KEPT_STATUSES_NAME } from '~/tasks/names'
import { openStatuses, serveRecord } from '~/tasks/test-statuses'
import { type KeptStatuses, settleStatus } from './kept-statuses'
import { forgetTakenStatuses, sendKeptStatuses, settlePartsFirst } from './kept-statuses-epics'
import { sendStatus } from './send-status'

// A null status is a record that its member may not see: the call ends in a 403. `server` is read
// at each call, not while the mock is set up, as vi.mock runs before `server` exists.
vi.mock('~/platform/http-client', () => ({
  sendHttpRequest: () =>
    server.status === null
      ? throwError(() => ({ status: 403 }))
      : of({ response: { item: { status: server.status } } }),
}))
/**
 * Hoisted like vi.mock itself, because the factory below needs this function before the imports
 * have run.
 */
const readStoredState = vi.hoisted(() => vi.fn())
vi.mock('~/state/persistence', async (importActual) => ({
  ...(await importActual<object>()),
  readStoredState,
}))
vi.mock('~/core-components/entry/conflicts', () => ({ settleConflicts: vi.fn() }))

const server = serveRecord()
const { updateStatus } = server
const ask = vi.fn()
const tell = vi.fn()
const mast = { id: 'mast', collection: 'tasks', name: 'Mast', seen: 'pending' }

/** An app that has what a former one has stored. */
function start(stored?: KeptStatuses) {
  const services = { $toast: { showMessageSync: tell }, $translate: { text: (key: string) => key } }
  const store = openStatuses([settlePartsFirst, sendKeptStatuses, forgetTakenStatuses], services)
  // Goes the same way as a real reload, so what loading makes of a stored status is tested along
  // with the rest.
  store.dispatch(loadStoredState({ tasks: { [KEPT_STATUSES_NAME]: stored } }))
  return {
    getAll: store.getAll,
    actions: store.actions,
    dispatch: store.dispatch,
    getKept: () => store.getAll().mast,
    // The second is needed for `tell`: tellTogether holds refusals back for 1000 ms, to join those
    // that are alike.
    answer: () => {
      store.dispatch(pingServerSuccess())
      return vi.advanceTimersByTimeAsync(1000)
    },
    // `more` comes last and wins, so a whole kept status can be handed in to try that one again.
    choose: (next: string, more = {}) => sendStatus({ ...mast, next, ...more }, store, ask),
  }
}

beforeEach(() => {
  vi.useFakeTimers()
  for (const mock of [ask, tell]) mock.mockReset()
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// The columns are what others have made of the record, what the member answers (null: is not
// asked), what is sent and the state that is kept. The member saw `pending` each time. Two
// rejections still raise the question, as 'Too dark' is not 'Blurred', while `in_progress` raises
// none. An answer left open keeps the choice as `refused`; 'theirs' drops it.
it.each([
  ['somebody has decided otherwise', 'approved', 'mine', ['rejected,Blurred'], 'taken'],
  ['their decision stays', 'approved', 'theirs', [], undefined],
  ['that is left open', 'approved', undefined, [], 'refused'],
  ['they decided the same, for another reason', 'rejected', 'mine', ['rejected,Blurred'], 'taken'],
  ['their reason stays', 'rejected', 'theirs', [], undefined],
  ['the work has begun by itself', 'in_progress', null, ['rejected,Blurred'], 'taken'],
])('judges what the member saw: %s', async (_case, others, side, expected, state) => {
  const app = start()
  Object.assign(server, { status: others, lastChange: { by: 'bo', comment: 'Too dark' } })
  ask.mockResolvedValue(side)
  await app.choose('rejected', { comment: 'Blurred' })
  expect(ask).toHaveBeenCalledTimes(side === null ? 0 : 1)
  expect(server.getSent()).toEqual(expected)
  expect(app.getKept()?.state).toBe(state)
})

it.each([
  ['pending', ['submitted']],
  ['approved', []],
])('compares with %s also where the database is silent', async (status, expected) => {
  const app = start()
  Object.assign(server, { status, hasDatabase: false })
  ask.mockResolvedValue('theirs')
  const sending = app.choose('submitted')
  // The clock has to move before `sending` is awaited: any wait for the silent database would
  // stand still with it.
  await vi.advanceTimersByTimeAsync(4000)
  await sending
  expect(server.getSent()).toEqual(expected)
})

it('asks again where others have gone on while the member was asked', async () => {
  const app = start()
  server.status = 'approved'
  // Answers the first question only. The second gets undefined from the bare mock, which leaves it
  // open, so in the end nothing is sent.
  ask.mockImplementationOnce(async () => {
    server.status = 'cancelled'
    // Its member thinks for long: nothing waits for the line meanwhile.
    await vi.advanceTimersByTimeAsync(60_000)
    // A call without an answer is `late` after 5000 ms, as a test below shows. The time a member
    // takes to decide must not count towards that.
    expect(app.getKept()?.state).toBe('moving')
    return 'mine'
  })
  await app.choose('submitted')
  expect(ask.mock.calls.map(([, theirs]) => theirs.status)).toEqual(['approved', 'cancelled'])
  expect(server.getSent()).toEqual([])
})

// The columns are what the server has when the app comes back, how it refuses the call if it does,
// what is sent then, and the reason told.
it.each([
  ['sends', 'pending', undefined, ['submitted,At last'], undefined],
  [
    'sends, though the work has begun since,',
    'in_progress',
    undefined,
    ['submitted,At last'],
    undefined,
  ],
  ['does not send twice', 'submitted', undefined, [], undefined],
  ['does not undo what others did since:', 'approved', undefined, [], 'approved'],
  ['tells of what has gone:', null, undefined, [], 'gone'],
  ['tells of a refusal of', 'pending', { status: 423 }, ['submitted,At last'], 'locked'],
])(
  '%s a status that was on its way when the app ended',
  async (_does, status, refusal, expected, told) => {
    // Does not settle, so the status is still `moving` when the former app is left behind.
    updateStatus.mockReturnValueOnce(new Promise(() => {}))
    const former = start()
    former.choose('submitted', { comment: 'At last' })
    await vi.advanceTimersByTimeAsync(0)
    // Drops the call of the former app, so that getSent counts just what the new one sends.
    updateStatus.mockClear()
    if (refusal) updateStatus.mockRejectedValueOnce(refusal)
    Object.assign(server, { status, lastChange: { by: 'ann', comment: 'At last' } })
    // The stored `moving` must come back as `waiting`, for sendKeptStatuses sends nothing in
    // another state.
    const app = start(former.getAll())
    // The second ping arrives while the first is still being worked on, and may lead neither to
    // another call nor to another toast.
    await Promise.all([app.answer(), app.answer()])
    expect(server.getSent()).toEqual(expected)
    const reason = `failure.${told}.message`
    expect(tell.mock.calls.map(([text, name]) => [text, name])).toEqual(
      told ? [[reason, 'Mast']] : [],
    )
    // Where the record has gone nothing could show it, and the next page has no use for what was taken.
    const left = start(app.getAll()).getKept()
    if (!told || told === 'gone') expect(left).toBeUndefined()
    else expect(left).toMatchObject({ state: 'refused', refusal: reason, comment: 'At last' })
  },
)

it('keeps what was refused until its member tries again, and asks them then', async () => {
  const left = { ...mast, next: 'submitted', tried: [], state: 'waiting' as const }
  const app = start({ mast: left })
  server.status = 'approved'
  await app.answer()
  // The first ping refused the status, since the server has `approved` where the member saw
  // `pending`. This one shows that a refused status is not tried again by itself.
  await app.answer()
  const refused = app.getKept()
  expect(refused).toMatchObject({ state: 'refused' })
  expect([ask.mock.calls.length, server.getSent()]).toEqual([0, []])

  ask.mockResolvedValueOnce(undefined)
  await app.choose('submitted', refused)
  expect(app.getKept()).toMatchObject({ state: 'refused', refusal: refused?.refusal })
  ask.mockResolvedValueOnce('mine')
  await app.choose('submitted', refused)
  expect([server.getSent(), app.getKept()?.state]).toEqual([['submitted'], 'taken'])
})

it('tells in one of all that is refused for the same reason, as each says so in its row', async () => {
  const ids = ['mast', 'roof', 'pier']
  const wait = (id: string) => ({ ...mast, id, next: 'submitted', tried: [], state: 'waiting' })
  const app = start(Object.fromEntries(ids.map((id) => [id, wait(id)])) as KeptStatuses)
  server.status = 'approved'
  await app.answer()
  expect(Object.values(app.getAll()).map(({ state }) => state)).toEqual(ids.map(() => 'refused'))
  // All three still have a row, so they are grouped by reason and named by a count. A lone refusal
  // passes through `reduce` untouched, which is why other tests find 'Mast' in this place.
  expect(tell).toHaveBeenCalledExactlyOnceWith(
    'failure.approved.message',
    'unsent.edits.label',
    'error',
  )
})

it('sends what goes with a status also where somebody else has given the same', async () => {
  const prepare = vi.fn(async () => {})
  beforeStatus(prepare)
  const app = start({ mast: { ...mast, next: 'submitted', tried: [], state: 'waiting' } })
  Object.assign(server, { status: 'submitted', lastChange: { by: 'bo' } })
  await app.answer()
  // The server has `submitted` already and needs no call for it, but what was registered with
  // beforeStatus has to run all the same.
  expect(prepare).toHaveBeenCalledOnce()
  expect([server.getSent(), app.getKept()?.state]).toEqual([[], 'taken'])
})

it.each([
  ['goes on once there is a line again', 'submitted', 'taken'],
  ['leaves it to its member where somebody has closed it once more', 'approved', 'refused'],
])('opens closed work, then sends what waits for it, and %s', async (_does, later, state) => {
  const found: unknown[] = []
  // Notes what the server has whenever the preparation gets through. The first run fails with
  // status 0, which counts as no answer and not as a refusal.
  const prepare = vi.fn(async () => void found.push(server.status))
  prepare.mockRejectedValueOnce({ status: 0 })
  beforeStatus(prepare)
  const app = start()
  server.status = 'approved'
  expect(await app.choose('submitted', { seen: 'approved' })).toBe(false)
  // The work had to be opened before the preparation could run, so the server has the status while
  // the rest still waits.
  expect([server.status, app.getKept()?.state]).toEqual(['submitted', 'waiting'])
  server.status = later
  await app.answer()
  // One call in both cases: after the ping just the preparation is left to do, and where the work
  // is `approved` again not even that.
  expect([server.getSent(), app.getKept()?.state]).toEqual([['submitted'], state])
  expect(found).toEqual(state === 'taken' ? ['submitted'] : [])
})

/**
 * `page` names another page than this one, which makes sendKeptStatuses ask isUpTo before it
 * sends.
 */
const wait = { ...mast, next: 'submitted', tried: [], state: 'waiting' as const, page: 'other' }

// The columns are what storage holds by now, which pages are open, what this page sends and what
// it keeps. Storage is believed first: where the status is `taken` or absent there, it goes here
// too. One that still waits there is left alone while its page is open, and sent from here once
// that is closed.
it.each([
  ['as long as that is open', wait, ['other'], [], 'waiting'],
  ['and takes it over from a closed one', wait, [], ['submitted'], 'taken'],
  ['which has sent it', { ...wait, state: 'taken' }, ['other'], [], undefined],
  ['which was closed since its member took it back', undefined, [], [], undefined],
])(
  'leaves a status to the page that has files for it, %s',
  async (...[, left, open, sent, state]) => {
    const held = open.map((name) => ({ name }))
    // The name of an open page is among the held locks, so an empty list makes 'other' a closed
    // one.
    vi.stubGlobal('navigator', { onLine: true, locks: { query: async () => ({ held }) } })
    const app = start({ mast: wait })
    readStoredState.mockResolvedValue({ tasks: { [KEPT_STATUSES_NAME]: left && { mast: left } } })
    await app.answer()
    expect([server.getSent(), app.getKept()?.state]).toEqual([sent, state])
  },
)

const refused = { ...mast, next: 'submitted', tried: ['submitted'], state: 'refused' as const }

it('lets a new choice take the place of a refused one', async () => {
  const app = start({ mast: refused })
  await app.choose('cancelled')
  expect([server.getSent(), app.getKept()?.state]).toEqual([['cancelled'], 'taken'])
})

it('ends what was refused with its record, and shows its reason until that was read', async () => {
  const app = start({ mast: { ...refused, comment: 'Blurred' } })
  await app.answer()
  expect(app.getKept()?.state).toBe('refused')
  let read = () => {}
  const reading = new Promise<undefined>((resolve) => {
    read = () => resolve(undefined)
  })
  // Keeps the member reading until read() is called. Up to then the refused status must stay, so
  // that a reload would still show its reason and comment.
  vi.mocked(settleConflicts).mockClear().mockReturnValueOnce(reading)
  server.status = null
  // The second ping finds the reading still open and must not begin another.
  for (let answers = 0; answers < 2; answers += 1) await app.answer()
  expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
    { label: { text: 'Mast' }, mine: 'Blurred', theirs: DELETED, isLost: true },
  ])
  expect(start(app.getAll()).getKept()?.state).toBe('refused')
  read()
  await vi.advanceTimersByTimeAsync(0)
  // The one toast came during the reading: it takes 1000 ms to appear, and no time has passed
  // since read().
  expect([app.getAll(), tell.mock.calls.length]).toEqual([{}, 1])
})

it('ends what was refused only where calls say, too, that its member may not see the record', async () => {
  const app = start({ mast: refused })
  // The http mock still gives the status here, so the refusal stays. It ends below, when null
  // turns that answer into a 403.
  server.isClosed = true
  await app.answer()
  expect(app.getKept()?.state).toBe('refused')
  server.status = null
  await app.answer()
  expect([app.getAll(), tell.mock.calls]).toEqual([
    {},
    [['failure.permission.message', 'Mast', 'error']],
  ])
})

it('leaves what was refused alone when the one before it settles late', async () => {
  const app = start({ mast: refused })
  // This settles `pending`, while `submitted` is kept: an answer may touch a kept status only if
  // `next` is the same.
  app.dispatch(settleStatus({ id: 'mast', next: 'pending' }))
  await app.answer()
  expect([server.getSent(), app.getKept()?.state]).toEqual([[], 'refused'])
})

it('leaves a record that cannot be read to the judgement of the server', async () => {
  const app = start()
  server.status = null
  updateStatus.mockRejectedValueOnce({ status: 404 })
  // With nothing to compare, the status goes out unasked. A refusal then reaches the caller as a
  // rejection, unlike a dead line, which gives false, and nothing is kept.
  await expect(app.choose('rejected', { comment: 'Blurred' })).rejects.toEqual({ status: 404 })
  expect([server.getSent(), app.getAll()]).toEqual([['rejected,Blurred'], {}])
})

it('tries again soon where the server has failed for a moment', async () => {
  updateStatus.mockRejectedValue({ status: 503 })
  const app = start({ mast: { ...mast, next: 'submitted', tried: [], state: 'waiting' } })
  await app.answer()
  // Each failure starts the wait of 10,000 ms anew, so the tries fall at about 0, 10,000 and
  // 20,000 ms, and the clock now stands at 26,000. The fourth, at 30,000, comes within the time
  // added below.
  await vi.advanceTimersByTimeAsync(25_000)
  expect([server.getSent().length, app.getKept()?.state]).toEqual([3, 'waiting'])
  updateStatus.mockResolvedValue({})
  await vi.advanceTimersByTimeAsync(10_000)
  expect(app.getKept()?.state).toBe('taken')
})

// The columns are the second choice, what the server turns out to have, and what is sent after the
// ping. Status 0 leaves open whether `submitted` arrived. If it did, going back to `pending` takes
// a call; if the server still has `pending`, there is nothing to do.
it.each([
  ['sends what was chosen in place of', 'cancelled', 'pending', ['cancelled']],
  ['sends it also where the server has got', 'cancelled', 'submitted', ['cancelled']],
  ['sends nothing more of', 'pending', 'pending', []],
  ['leaves what others made of', 'pending', 'approved', []],
  ['takes back, where the server has got it,', 'pending', 'submitted', ['pending']],
])(
  '%s a status without an answer, when its member has chosen again: %s',
  async (_does, next, status, expected) => {
    updateStatus.mockRejectedValueOnce({ status: 0 })
    const app = start()
    expect(await app.choose('submitted')).toBe(false)
    // Only the first call was made to fail, so false means that this choice waits behind the
    // unanswered one.
    expect(await app.choose(next)).toBe(false)
    updateStatus.mockClear()
    server.status = status
    await app.answer()
    expect(server.getSent()).toEqual(expected)
    expect(app.getKept()?.state).not.toBe('waiting')
  },
)

it('lets a status wait that is chosen without a network, and forgets one that is taken back', async () => {
  vi.stubGlobal('navigator', { onLine: false })
  const app = start()
  // `pending` is what the member saw at first, so choosing it again leaves nothing to send.
  for (const next of ['submitted', 'pending']) expect(await app.choose(next)).toBe(false)
  expect(app.getAll()).toEqual({})
  await app.choose('submitted')
  expect(app.getKept()?.state).toBe('waiting')
  vi.unstubAllGlobals()
  await app.answer()
  expect(server.getSent()).toEqual(['submitted'])
})

const unanswered = new NoAnswer('The line is dead')

it.each([
  ['goes out once', undefined, null, ['submitted']],
  ['goes out again if it got no answer', undefined, unanswered, ['submitted', 'submitted']],
  ['gives way to another, which follows its answer', 'cancelled', null, ['submitted', 'cancelled']],
  ['gives way to another also without', 'cancelled', unanswered, ['submitted', 'cancelled']],
])('waits on a dead line, and %s', async (_does, another, failure, expected) => {
  // Ends the hanging first call from outside, with an answer or with the given failure.
  let settle = () => {}
  const answer = new Promise<void>((resolve, reject) => {
    settle = () => (failure ? reject(failure) : resolve())
  })
  updateStatus.mockReturnValueOnce(answer)
  const app = start()
  const sending = app.choose('submitted')
  expect(app.getKept()?.state).toBe('moving')
  await vi.advanceTimersByTimeAsync(5000)
  expect(await sending).toBe(false)
  if (another) expect(await app.choose(another)).toBe(false)
  expect(app.getKept()).toMatchObject({ next: another ?? 'submitted', state: 'late' })
  await app.answer()
  await vi.advanceTimersByTimeAsync(20_000)
  // Neither the ping nor the time may send anything while the first call is open, or two statuses
  // could reach the server in the wrong order.
  expect(server.getSent()).toHaveLength(1)
  // The hanging promise took the place of the usual mock, so the record has to be changed by hand
  // where the call got through.
  if (!failure) server.status = 'submitted'
  settle()
  await vi.advanceTimersByTimeAsync(10_000)
  expect(server.getSent()).toEqual(expected)
  expect(app.getKept()?.state).toBe('taken')
})

it('closes work once the statuses within it have gone, also where one fails at first', async () => {
  const wait = { ...mast, tried: [], state: 'waiting' as const, next: 'approved' }
  // `within` names the part itself as well. isAwaited skips the status's own id, or each would
  // wait for itself.
  const photos = { ...wait, id: 'photos', within: ['photos', 'mast'] }
  // Also lies within the work, but is not to be sent any more: if it counted, `mast` would wait
  // for it without end.
  const refused = { ...photos, id: 'refused', state: 'refused' as const }
  updateStatus.mockRejectedValueOnce({ status: 503 }).mockResolvedValue({})
  const app = start({ mast: { ...wait, within: ['mast'] }, photos, refused })
  await app.answer()
  await vi.advanceTimersByTimeAsync(10_000)
  // `mast` is held back over the failed try of `photos` and the 10,000 ms after it, and goes when
  // the second try is through.
  expect(updateStatus.mock.calls.map(([{ id }]) => id)).toEqual(['photos', 'photos', 'mast'])
  expect(app.getKept()?.state).toBe('taken')
})

it('closes work though its member has just rejected a part of it', async () => {
  server.status = 'in_progress'
  // Rejecting the part changes the work as well. `mast` was chosen at `in_progress`, yet
  // `has_rejection` must not pass for a decision of somebody else, so `cancelled` still goes out.
  updateStatus.mockImplementationOnce(async () => {
    server.status = 'has_rejection'
  })
  const wait = { ...mast, seen: 'in_progress', tried: [], state: 'waiting' as const }
  const photos = { ...wait, id: 'photos', next: 'rejected', within: ['photos', 'mast'] }
  const app = start({ mast: { ...wait, next: 'cancelled' }, photos })
  await app.answer()
  expect(server.getSent()).toEqual(['rejected', 'cancelled'])
  expect(app.getKept()?.state).toBe('taken')
})

it('tells all that hold the record what the server has made of it', async () => {
  const app = start()
  const item = { id: 'mast', status: 'submitted', validStatuses: ['pending', 'submitted'] }
  updateStatus.mockResolvedValueOnce({ status: 200, item })
  await app.choose('submitted')
  // The record is passed on as the server gave it, with its new `validStatuses`.
  expect(app.actions).toContainEqual(tellRecord(item))
})

it('keeps what the server has until the record should have heard of it', async () => {
  const app = start()
  await app.choose('submitted')
  await vi.advanceTimersByTimeAsync(15_000)
  // Time alone brings it to `unheard` and no further. It takes an answer of the api, and 15,000 ms
  // more, until the status is forgotten.
  expect(app.getKept()?.state).toBe('unheard')
  apiAnswer$.next()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(app.getAll()).toEqual({})
})
