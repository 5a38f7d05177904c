// @vitest-environment node
import { describe, expect, test } from 'vitest'
import type { ActiveTimer } from '../../../src/timers/active-timer'
import { type Branch, linkIn } from '../../model'
import { enterCompany } from '../../test-company'
import { letIn, type TestMember } from '../../test-member'

const MINUTE = 60_000

/**
 * All tests share this one company and build on what earlier ones left. The rigger is taken out
 * near the end, let in again by the next test and then given other roles, so the order matters.
 */
const { server, org, user: rigger, owner } = await enterCompany('user', 'owner')
const start = Date.now() - 60 * MINUTE

const taskOf = (name: string) => ({ collection: 'tasks', id: server.idOf('tasks', name) })

const send = async (timer: object, member = rigger) => {
  const { status, body } = await member.call('POST', '/active-timers/_sync', timer)
  return { status, timer: body as ActiveTimer }
}
const sync = async (timer: object) => (await send(timer)).timer
const read = async <Row = ActiveTimer>(path: string, member = rigger) =>
  ((await member.call('GET', path)).body as { list: Row[] }).list

interface Entry {
  id: string
  start: number
  end?: number
  by: { name: string }
}
/**
 * The log has the latest end first, which is the reverse of the order of a timer's own intervals.
 */
const logOf = (target: { id: string }) =>
  read<Entry>(`/project-tasks/${target.id}/timer-activities?pageSize=100`)

describe('a timer that a device sends', () => {
  test('is one, however often it is sent, with an entry for each span in the log of its task', async () => {
    const target = taskOf('As-built drawings')
    const sent = { requestId: '@@activeTimersQueue-a', target, intervals: [{ start }] }
    const first = await sync(sent)
    // No id is sent, so findStored goes by task and time: both spans begin at the same moment and
    // run to now, hence they overlap. The requestId plays no part in that.
    const again = await sync(sent)
    expect(again.id).toBe(first.id)
    expect(first).toMatchObject({
      target: { ...target, value: 'As-built drawings' },
      user: rigger.uid,
      startedAt: start,
    })
    const end = start + 10 * MINUTE
    const [running] = first.intervals
    // The first interval still carries its id, so its entry is changed in place; the second has
    // none and gets a new entry. They last 10 minutes and 1 minute, and the minute of pause
    // between them is not counted, which makes 11.
    const paused = await sync({
      ...first,
      intervals: [
        { ...running, end },
        { start: end + MINUTE, end: end + 2 * MINUTE },
      ],
      isStopped: true,
    })
    expect(paused.totalTime).toBe(11 * MINUTE)
    const log = await logOf(target)
    expect(log.map(({ id }) => id)).toEqual(paused.intervals.map(({ id }) => id).reverse())
    expect(log[1]).toMatchObject({ start, end, by: { name: expect.any(String) } })
    // A stopped timer stays stored but leaves its member's list, which holds it only while isGoing
    // is true.
    expect(await read('/active-timers')).not.toContainEqual(
      expect.objectContaining({ id: first.id }),
    )
  })

  test('joins what another device has timed of the same work, and no other', async () => {
    const target = taskOf('Tension record for all guy wires')
    const one = await sync({ requestId: 'one', target, intervals: [{ start }] })
    // Reaches from a minute before the first start to a minute after it, so it overlaps the open
    // interval and the two merge. logWork then keeps a single entry for both.
    const joined = await sync({
      requestId: 'two',
      target,
      intervals: [{ start: start - MINUTE, end: start + MINUTE }],
    })
    expect(joined.id).toBe(one.id)
    expect(joined.intervals).toHaveLength(1)
    expect(await logOf(target)).toHaveLength(1)
    // Even the same requestId, task and start lead to a separate timer here, as isOwn rules out
    // the rigger's.
    const { timer: hers } = await send({ requestId: 'one', target, intervals: [{ start }] }, owner)
    expect(hers.id).not.toBe(one.id)
    const stopped = await sync({ ...joined, isStopped: true })
    expect(stopped.startedAt).toBeNull()
    // The stopped timer's span ended when it was closed, and this one starts no earlier, so they
    // do not overlap. It is left running, and the next test needs it as the first in the list.
    const next = await sync({ requestId: 'three', target, intervals: [{ start: Date.now() }] })
    expect(next.id).not.toBe(one.id)
  })

  test('is its member’s alone, of a task that they see, and has times', async () => {
    const target = taskOf('As-built drawings')
    const [mine] = await read('/active-timers')
    const statusOf = async (timer: object, member?: TestMember) =>
      (await send(timer, member)).status
    // An id that belongs to somebody else's timer is answered just like one that does not exist.
    expect(await statusOf({ ...mine }, owner)).toBe(404)
    expect(await statusOf({ target: { ...target, id: 'none' }, intervals: [{ start }] })).toBe(404)
    expect(await statusOf({ target, intervals: [] })).toBe(400)
    // Object(null) is an empty object, so its missing start fails isTime and the timer is refused
    // as invalid.
    expect(await statusOf({ target, intervals: [null] })).toBe(400)
  })
})

test('timers go with their task', async () => {
  const target = taskOf('Walk round with the owner’s representative')
  const { id } = await sync({ target, intervals: [{ start }] })
  await owner.call('DELETE', `/tasks/${target.id}`)
  expect(server.read(`active-timers/${id}`)).toBeNull()
})

describe('the report of working time', () => {
  const report = async (filterOptions: object, member = owner) => {
    const query = new URLSearchParams({
      filterOptions: JSON.stringify(filterOptions),
      tz: 'America/New_York',
      dateFormat: "yyyy-MM-dd'T'HH:mm:ssZ",
    })
    const { body } = await member.call('GET', `/timer-activities/_report?${query}`)
    return (body as { list: Record<string, unknown>[] } | null)?.list ?? []
  }

  test('has the time of one task, or of all in a project, in the caller’s zone', async () => {
    const target = taskOf('Order 400 m of guy wire')
    // Months count from 0, so this is 1 July at 18:00 UTC, which is 14:00 in New York. The 90
    // minutes make 1.5 hours.
    const begun = Date.UTC(2026, 6, 1, 18)
    const intervals = [{ start: begun, end: begun + 90 * MINUTE }]
    await sync({ target, intervals, isStopped: true })
    expect(await report({ target })).toMatchObject([
      { 'Start Time': '2026-07-01T14:00:00-0400', Hours: 1.5, Worker: 'Jonah Whitfield' },
    ])
    const before = { useBefore: true, beforeDate: begun + 1 }
    const project = server.idOf('projects', 'Mast strengthening 2026')
    expect(await report({ project, dateRange: before })).toHaveLength(1)
    const elsewhere = server.idOf('projects', 'Coast lights to LED')
    expect(await report({ project: elsewhere, dateRange: before })).toEqual([])
  })

  test('has all hours of the last day, on the caller’s clock', async () => {
    const target = taskOf('Order 400 m of guy wire')
    // The last hour of the day on which clocks go forward in New York, and the first after it.
    const late = Date.UTC(2026, 2, 9, 3)
    // Both are sent as stopped, so each span ends with its own interval. If the first were left
    // going, its span would reach to now and the second would be joined to it.
    for (const start of [late, late + 61 * MINUTE])
      await sync({ target, intervals: [{ start, end: start + MINUTE }], isStopped: true })
    // Midnight in New York is 5:00 UTC here, as the clocks change only later that night. As
    // afterDate it is compared as a moment, as beforeDate by its day, so giving it twice means all
    // of 8 March: 23:00 is in, 0:01 on the 9th is out.
    const midnight = Date.UTC(2026, 2, 8, 5)
    const day = { useAfter: true, afterDate: midnight, useBefore: true, beforeDate: midnight }
    expect(await report({ target, dateRange: day })).toMatchObject([
      { 'Start Time': '2026-03-08T23:00:00-0400' },
    ])
  })

  test('counts the hours that were worked in the night in which clocks change', async () => {
    const target = taskOf('Rescue plan for three sites')
    // From 22:00 until 6:00 in New York.
    const [start, end] = [Date.UTC(2026, 2, 8, 3), Date.UTC(2026, 2, 8, 10)]
    // From 3:00 to 10:00 UTC is 7 hours, though the clock in New York moves on by 8. Hours are
    // taken from the milliseconds, so the skipped hour does not count.
    const intervals = [{ start, end }]
    await sync({ target, intervals, isStopped: true })
    const night = { useAfter: true, afterDate: start, useBefore: true, beforeDate: end }
    expect(await report({ target, dateRange: night })).toMatchObject([
      {
        'Start Time': '2026-03-07T22:00:00-0500',
        'End Time': '2026-03-08T06:00:00-0400',
        Hours: 7,
      },
    ])
  })

  test('is refused in a time zone that nobody knows', async () => {
    const { status } = await owner.call('GET', '/timer-activities/_report?tz=Nowhere')
    expect(status).toBe(400)
  })

  test('has nothing of what the caller may not see', async () => {
    const { body } = await owner.call('POST', '/tasks', {
      name: 'Offer',
      isPrivate: true,
      projectId: server.idOf('projects', 'Mast strengthening 2026'),
      orgId: server.idOf('organizations', 'Calder Valley Field Services'),
    })
    const target = { collection: 'tasks', id: (body as { id: string }).id }
    await send({ target, intervals: [{ start }] }, owner)
    // The owner's row proves that the entry exists, so the rigger's empty list comes from the read
    // right, which follows the task.
    expect(await report({ target })).toHaveLength(1)
    expect(await report({ target }, rigger)).toEqual([])
  })

  test('keeps the hours of tasks that have gone, for as long as their project stands', async () => {
    const make = async (path: string, body: object) =>
      ((await owner.call('POST', path, { orgId: org, ...body })).body as { id: string }).id
    const projectId = await make('/projects', { name: 'Short work' })
    const assetId = server.idOf('assets', 'Hawes cabinet 3')
    const place = await owner.command('projects/assets/add', { projectId, assetId })
    const milestoneId = await make('/milestones', { name: 'First', projectId })
    const templateOptions = { addToExisting: true }
    const addTask = (name: string, more: object = {}) =>
      make('/tasks', { name, projectId, ...more })
    const addTemplate = (name: string, more: object = {}) =>
      addTask(name, { assetSpecific: true, templateOptions, ...more })

    const doomed = [
      `tasks/${await addTask('Alone')}`,
      `tasks/${await addTask('Private', { isPrivate: true })}`,
      `tasks/${await addTemplate('Of the template')}`,
      `tasks/${await addTemplate('Private there', { isPrivate: true })}`,
    ]
    await addTask('In a group', { milestoneId })
    await addTemplate('Of the place')
    // Read from the stored data, as no call above returned the ids in asset-tasks. The
    // assetSpecific tasks themselves are left out, since no time is sent for them.
    const targets = ['tasks', 'asset-tasks'].flatMap((collection) =>
      Object.entries(server.read(collection) as Record<string, Branch>)
        .filter(([, task]) => linkIn(task, 'project')?.id === projectId && !task.assetSpecific)
        .map(([id]) => ({ collection, id })),
    )
    for (const target of targets) {
      // Each task gets a finished half hour and a span that still runs, hence two rows for each in
      // the report. Only the finished one can outlive its task.
      const intervals = [{ start, end: start + 30 * MINUTE }, { start: start + 40 * MINUTE }]
      expect(await send({ target, intervals }, owner)).toMatchObject({ status: 200 })
    }
    const before = await report({ project: projectId })
    expect(before).toHaveLength(2 * targets.length)

    for (const path of [
      ...doomed,
      `milestones/${milestoneId}`,
      `asset-projects/${place.assetProjectId}`,
    ])
      expect([path, (await owner.call('DELETE', `/${path}`)).status]).toEqual([path, 200])
    // Mirrors the choice in keepHours: no private task and nothing that still runs. A running span
    // began 40 minutes after start, so it shows about 0.33 hours rather than 0.5.
    const isKept = ({ Task, Hours }: Record<string, unknown>) =>
      !String(Task).startsWith('Private') && Hours === 0.5
    const byTask = (rows: Record<string, unknown>[]) =>
      rows.sort((a, b) => String(a.Task).localeCompare(String(b.Task)))
    // Whole rows are compared, so project, asset, worker and name must read as before, although
    // the entries now point to the project and Task comes from taskName.
    const after = await report({ project: projectId }, rigger)
    expect(byTask(after)).toEqual(byTask(before.filter(isKept)))
    expect(after.map(({ Task }) => Task)).toEqual([
      'Alone',
      'In a group',
      'Of the place',
      'Of the template',
    ])
    // These entries kept their own link to the asset, which assetOf reads before it turns to the
    // target.
    expect(await report({ project: projectId, asset: assetId })).toHaveLength(2)

    await owner.call('DELETE', `/projects/${projectId}`)
    expect(JSON.stringify(server.read('timer-activities'))).not.toContain(projectId)
  })
})

test('the work of somebody who has left counts up to then, also what was not sent before', async () => {
  const [known, unsent] = ['Order 400 m of guy wire', 'As-built drawings'].map(taskOf)
  const begun = { requestId: 'last', target: known, intervals: [{ start }] }
  const running = await sync(begun)
  // Begins ten minutes from now, as on a device whose clock is ahead. On leaving, closeStopped
  // ends it at the later of its start and now, which is its start, so the total is 0.
  const ahead = await sync({
    target: taskOf('Rescue plan for three sites'),
    intervals: [{ start: Date.now() + 10 * MINUTE }],
  })
  await owner.call('DELETE', `/organizations/${org}/members/${rigger.uid}`)
  const left = Date.now()
  const entries = await read<Entry>(`/project-tasks/${known?.id}/timer-activities`, owner)
  const last = entries.find((entry) => entry.start === start)
  expect(last).toMatchObject({ by: { name: 'Jonah Whitfield' } })
  expect(left - Number(last?.end)).toBeLessThan(MINUTE)

  const end = left + 5 * MINUTE
  // Overlaps the span from start to end, so the two merge into one. countSeen cuts that back to
  // when the task was last seen, which leaves a single interval.
  const late = { start: left + MINUTE, end }
  for (const timer of [
    { ...running, intervals: [{ start, end }, late] },
    { requestId: 'unsent', target: unsent, intervals: [{ start, end }, late] },
  ]) {
    const { status, timer: stopped } = await send(timer)
    expect(status).toBe(200)
    expect(stopped).toMatchObject({ isStopped: true, intervals: [{ start }] })
    expect(left - Number(stopped.endedAt)).toBeGreaterThanOrEqual(0)
  }
  // Alone, this span begins after the leaving. countSeen drops it, and with nothing left takeIn
  // answers as for a task that does not exist.
  expect((await send({ target: unsent, intervals: [late] })).status).toBe(404)
  // By a clock that is ahead, they began after they had left.
  expect(await send(ahead)).toMatchObject({ status: 200, timer: { isStopped: true, totalTime: 0 } })
})

test('nothing counts of the time in which somebody was no member, also once they are back', async () => {
  await letIn(owner, rigger, org)
  const [known, unsent] = ['Order 400 m of guy wire', 'Book the crane for Scar Top'].map(taskOf)
  const begun = Date.now()
  const running = await sync({ requestId: 'known', target: known, intervals: [{ start: begun }] })
  await owner.call('DELETE', `/organizations/${org}/members/${rigger.uid}`)
  const left = Date.now()
  expect(server.read(`active-timers/${running.id}`)).toMatchObject({ isStopped: true })
  await letIn(owner, rigger, org)

  const back = Date.now() + 10
  const again = { start: back, end: back + MINUTE }
  // Turns an end no later than the leaving into true, as its exact moment is not known here; later
  // ends stay numbers and are compared exactly.
  const ends = async (timer: object) =>
    (await sync(timer)).intervals.map(({ end }) => Number(end) <= left || end)
  // The first span claims the whole absence and stops 5 ms short of the second, so they stay
  // apart. It is cut at the leaving, while the one begun after the return stands in full.
  const late = [{ start: begun, end: back - 5 }, again]
  expect(await ends({ ...running, intervals: late })).toEqual([true, again.end])
  // No lostOn is stored for this work, so the cut has to come from seenUntil alone.
  const other = { requestId: 'heard of late', target: unsent, intervals: late }
  expect(await ends(other)).toEqual([true, again.end])
  const entries = (await logOf(known as { id: string })).filter(({ start }) => start === begun)
  expect(entries.map(({ end }) => Number(end) <= left)).toEqual([true])
})

test('a timer ends with the role that let its member see the task', async () => {
  const setRole = (role: string) =>
    owner.command('organizations/roles/change', { organization: org, targetUser: rigger.uid, role })
  const { body } = await owner.call('POST', '/tasks', {
    name: 'Offer',
    isPrivate: true,
    projectId: server.idOf('projects', 'Mast strengthening 2026'),
    orgId: org,
  })
  const target = { collection: 'tasks', id: (body as { id: string }).id }
  await setRole('admin')
  const running = await sync({ requestId: 'admin', target, intervals: [{ start }] })
  await setRole('user')
  const left = Date.now()
  const end = left + 5 * MINUTE
  // A repeated report must not move the cut. takeIn leaves lostOn as it was set when the role
  // changed, so the claimed 5 extra minutes are taken off both times.
  for (const _time of [1, 2]) {
    const { timer } = await send({ ...running, intervals: [{ start, end }] })
    expect(timer).toMatchObject({ isStopped: true })
    expect(timer.endedAt).toBeLessThanOrEqual(left)
  }
})
