// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

const { server, org, owner, user: rigger } = await enterCompany('owner', 'user')

test('members see in a month what is planned there, and hear when that changes', async () => {
  const projectId = server.idOf('projects', 'Site 2 access road')
  const scheduled = Date.UTC(2031, 4, 3, 12)
  // Two tasks at the same moment, one open and one private, so that only the right to see them can
  // tell them apart.
  for (const isPrivate of [false, true]) {
    const name = isPrivate ? 'Talk about money' : 'Pave'
    await owner.call('POST', '/tasks', { name, projectId, orgId: org, scheduled, isPrivate })
  }
  const namesIn = async ({ call }: TestMember, start: number, end: number) => {
    const path = `/calendar/organizations/${org}?timestart=${start}&timeend=${end}`
    return ((await call('GET', path)).body as { name: string }[]).map(({ name }) => name)
  }
  // Both ends of the time belong to it: a span of no length still finds a task that is due just
  // then.
  expect(await namesIn(owner, scheduled, scheduled)).toEqual(['Pave', 'Talk about money'])
  expect(await namesIn(rigger, scheduled - 1, scheduled + 1)).toEqual(['Pave'])
  // One millisecond after the tasks are due, they are no longer found.
  expect(await namesIn(rigger, scheduled + 1, scheduled + 2)).toEqual([])

  // April shows the first days of May as well.
  const months = [3, 4, 5].map((month) => Date.UTC(2031, month) / 60_000)
  // Changes are noted by month, under the minutes since 1970 at which the month begins. Here these
  // are April, May and June, as months count from 0.
  const told = () => months.map((month) => server.read(`taskScheduleUpdated/${org}/${month}`))
  expect(told()).toEqual([expect.any(Number), expect.any(Number), null])

  // A hundred days of work until then.
  const [name, duration] = ['Dig', 100 * 24 * 60]
  // The task is due on 3 May and lasts 144,000 minutes, so it begins on 23 January.
  await owner.call('POST', '/tasks', { name, projectId, orgId: org, scheduled, duration })
  // March holds neither its beginning nor its end, but lies between them.
  expect(await namesIn(rigger, Date.UTC(2031, 2), Date.UTC(2031, 2, 31))).toEqual(['Dig'])
  // Ends three days before the work begins.
  expect(await namesIn(rigger, Date.UTC(2031, 0), Date.UTC(2031, 0, 20))).toEqual([])
  const march = Date.UTC(2031, 2) / 60_000
  expect(server.read(`taskScheduleUpdated/${org}/${march}`)).toEqual(expect.any(Number))
})

test('only what changes in the calendar, or who sees it there, is signalled', async () => {
  const milestone = server.idOf('milestones', 'Steel and crane')
  const { id: projectId } = server.read(`milestones/${milestone}/project`) as { id: string }
  const scheduled = Date.UTC(2032, 4, 15, 12)
  const task = { name: 'Ask for money', projectId, orgId: org, scheduled, isPrivate: true }
  const { id } = (await owner.call('POST', '/tasks', task)).body as { id: string }
  const [targetProfile] = Object.keys(
    server.read(`personnel-meta/${rigger.uid}/links/aliases`) as object,
  )
  const signal = () => server.read(`taskScheduleUpdated/${org}/${Date.UTC(2032, 4) / 60_000}`)
  // Compares the mark of May before and after the change. The task was created earlier, so its own
  // signal is not counted.
  const isSignalled = async (change: Promise<unknown>) => {
    const before = signal()
    await change
    return signal() !== before
  }
  const changeTask = (fields: object) => owner.call('PATCH', `/tasks/${id}`, fields)
  const access = { task: id, targetProfile, role: 'user' }
  // Each change is awaited before the next begins, so none is credited with another's signal. The
  // milestone doesn't show in the calendar; the name does, and the new member alters who sees the
  // task.
  expect([
    await isSignalled(changeTask({ milestone: { id: milestone, collection: 'milestones' } })),
    await isSignalled(changeTask({ name: 'Ask for more' })),
    await isSignalled(owner.command('tasks/members/change-person', access)),
  ]).toEqual([false, true, true])
  // Shows that the first change did arrive, and was not silent for having failed.
  expect(server.read(`tasks/${id}/milestone/id`)).toBe(milestone)
})
