// @vitest-environment node
import { expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import { enterAsStranger, letIn, type TestMember } from '../test-member'

interface Pin {
  id: string
  target: { name: string }
  metadata: { parentName: string }
}

/**
 * The tests share these members and the server, so tasks stay assigned from one test to the next.
 */
const {
  server,
  org,
  owner,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('owner', 'power_user', 'user')

const list = async ({ call }: TestMember, query: string) =>
  ((await call('GET', `/next/user-priorities?${query}`)).body as { list: Pin[] }).list
const namesIn = async (member: TestMember, query: string) =>
  (await list(member, query)).map(({ target }) => target.name)

const TASK = 'Return the borrowed torque wrench to the depot'

test('what somebody has to do is among their priorities until it is another’s', async () => {
  expect(await namesIn(rigger, 'priority=1&pageSize=100')).toContain(TASK)
  const id = server.idOf('tasks', TASK)
  const channel = () => server.read(`users-meta/${rigger.uid}/channels/priorities`)
  const before = channel()
  // Moving a task changes what its assignee's list shows, so their channel has to change as well.
  await supervisor.call('PATCH', `/tasks/schedule/${id}`, { scheduled: 1000 })
  expect(channel()).not.toBe(before)
  const pin = { targetId: id, targetCollection: 'tasks', priority: 2 }
  // The task is in the list already, put there by the server; this raises the same pin from 1 to
  // 2.
  await rigger.call('POST', '/user-priorities', pin)
  await supervisor.call('PATCH', `/tasks/schedule/${id}`, { assignedTo: null })
  expect(await namesIn(rigger, 'priority=1&pageSize=100')).not.toContain(TASK)
  // With the assignment gone, the server's own level falls to 0, but the 2 that the member set
  // keeps the pin. Its id is the uid followed by the task's id.
  expect(server.read(`user-priorities/${rigger.uid}${id}`)).toMatchObject({
    priority: 2,
    serverPriority: 0,
  })
})

test('members find, change and sweep their own pins alone', async () => {
  const done = 'Load calculation for the new bracing'
  for (const name of [done, 'As-built drawings']) {
    const body = { targetId: server.idOf('tasks', name), targetCollection: 'tasks', priority: 2 }
    await supervisor.call('POST', '/user-priorities', body)
  }
  // One word is in the task's name and the other in its project's, so the filter has to look for
  // each word across all searched fields, whatever its case.
  const [pin] = await list(supervisor, 'priority=2&filter=bracing%20mast')
  expect(pin).toMatchObject({
    target: { name: done },
    metadata: { parentName: expect.stringMatching(/^Mast/) },
  })
  const path = `/user-priorities/${pin?.id}`
  const answers = [
    await rigger.call('PATCH', path, { priority: 1 }),
    await rigger.call('DELETE', path),
    await supervisor.call('PATCH', path, { priority: 7 }),
    await supervisor.call('DELETE', '/user-priorities/'),
    await supervisor.call('DELETE', '/user-priorities'),
  ]
  // Another member's pin can be neither changed nor deleted (401 twice), and 7 is no level (400).
  // The slash makes the fourth call one for a pin without an id (404), while the last, without it,
  // sweeps what is done.
  expect(answers.map(({ status }) => status)).toEqual([401, 401, 400, 404, 200])
  expect(await namesIn(supervisor, 'priority=2')).toEqual(['As-built drawings'])
})

const plan = (name: string, assignedTo: object) =>
  supervisor.call('PATCH', `/tasks/schedule/${server.idOf('tasks', name)}`, { assignedTo })
/**
 * Tasks are assigned to a profile in personnel, not to the uid, so this takes the member's first
 * one.
 */
const profileOf = ({ uid }: TestMember) =>
  Object.keys(server.read(`personnel-meta/${uid}/links/aliases`) as object)[0] as string

test('new work marks the home of whoever gets it, unless they took it themselves', async () => {
  const latest = () => server.read(`users-metrics/${supervisor.uid}/data/latestPriority`)
  const assignee = { id: profileOf(supervisor), collection: 'personnel' }
  const before = latest()
  // The supervisor assigns this to themselves: it joins their priorities, but the mark for news
  // stays as it was.
  await plan(TASK, assignee)
  expect(await namesIn(supervisor, 'priority=1&pageSize=100')).toContain(TASK)
  expect(latest()).toEqual(before)
  const id = server.idOf('tasks', TASK)
  // Taken away first, so that the owner's next call is a new assignment and not a repetition.
  await owner.call('PATCH', `/tasks/schedule/${id}`, { assignedTo: null })
  await owner.call('PATCH', `/tasks/schedule/${id}`, { assignedTo: assignee })
  expect(latest()).toMatchObject({ id: supervisor.uid + id, isRead: false })
})

test('whoever joins a team has its open tasks among their priorities, until they leave it', async () => {
  const team = { id: server.idOf('teams', 'Structures and power'), collection: 'teams' }
  const [open, pinned] = ['As-built drawings', 'Book the crane for Scar Top']
  const done = 'Tension record for all guy wires'
  for (const name of [open, pinned, done]) await plan(name as string, team)
  const setStatus = (status: string) =>
    supervisor.command('tasks/status/update', { taskId: server.idOf('tasks', done), status })
  // Done before anybody joins, so the team's newcomer must not get it until it is reopened below.
  await setStatus('approved')
  const change = (members: object) =>
    supervisor.command('teams/members/update', { data: { teamId: team.id, ...members } })
  const auto = () => namesIn(rigger, 'priority=1&pageSize=100')

  await change({ add: [profileOf(rigger)] })
  expect(await auto()).toEqual(expect.arrayContaining([open, pinned]))
  expect(await auto()).not.toContain(done)
  await setStatus('in_progress')
  expect(await auto()).toContain(done)
  const targetId = server.idOf('tasks', pinned as string)
  // Pinned by the rigger's own hand, this one has to outlast their leaving the team, while the
  // task that the server alone put there goes.
  await rigger.call('POST', '/user-priorities', {
    targetId,
    targetCollection: 'tasks',
    priority: 2,
  })
  await change({ remove: [profileOf(rigger)] })
  expect(await auto()).not.toContain(open)
  expect(await namesIn(rigger, 'priority=2')).toContain(pinned)

  await change({ add: [profileOf(rigger)] })
  expect(await auto()).toContain(open)
  // Deleting the team has to take away its tasks just as leaving it does.
  await supervisor.command('delete', { collection: 'teams', id: team.id })
  expect(await auto()).not.toContain(open)
})

test('a contact who joins finds what was planned for them, and only that when they come back', async () => {
  const guest = await enterAsStranger(server)
  // A person in the organization's list to whom work can be given before any user stands behind
  // them.
  const contact = { id: server.idOf('personnel', 'Aiko Tanabe'), collection: 'personnel' }
  await plan('As-built drawings', contact)
  await letIn(owner, guest, org, contact.id)
  expect(await namesIn(guest, 'priority=1')).toEqual(['As-built drawings'])
  const latest = () => server.read(`users-metrics/${guest.uid}/data/latestPriority`)
  expect(latest()).toMatchObject({ isRead: false })
  await owner.call('DELETE', `/organizations/${org}/members/${guest.uid}?deleteAlias=true`)
  // This time no contact is named, so the guest gets a fresh profile and nothing planned for the
  // old one comes along.
  await letIn(owner, guest, org)
  expect(await namesIn(guest, 'priority=1')).toEqual([])

  // What they can't open yet is no news to them.
  const known = latest()
  const place = { projectId: server.idOf('projects', 'Mast strengthening 2026'), orgId: org }
  const assignedTo = { id: profileOf(guest), collection: 'personnel' }
  // The task is private and the guest has no role in it yet, so being assigned is not enough to
  // see it.
  const secret = { name: 'Offer', isPrivate: true, assignedTo, ...place }
  const { id: task } = (await owner.call('POST', '/tasks', secret)).body as { id: string }
  expect(latest()).toEqual(known)
  const access = { task, targetProfile: assignedTo.id, role: 'user' }
  // The role opens the task, and the assignment made earlier now shows among their priorities.
  await owner.command('tasks/members/change-person', access)
  expect(await namesIn(guest, 'priority=1')).toEqual(['Offer'])
  await guest.close()
})
