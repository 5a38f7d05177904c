// @vitest-environment node
import { get, limitToLast, orderByKey, query, ref, set } from 'firebase/database'
import { beforeAll, expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

let projectId: string

/**
 * The tests share this company and the project made below, and build on each other's entries and
 * subscriptions, so their order matters.
 */
const { server, org, owner, admin, user } = await enterCompany('owner', 'admin', 'user')

beforeAll(async () => {
  const project = await owner.command('projects/create', { name: 'Roof', orgId: org })
  projectId = project.projectId as string
})

interface Entry {
  msg: string
  data: Record<string, { value?: string }>
}

/**
 * For example, "projects" and "p1" give "projects-meta/p1/links/feed".
 */
const feedOf = (collection: string, id: string) => `${collection}-meta/${id}/links/feed`
/**
 * Pairs of key and entry; a feed that nobody has written to yet counts as empty.
 */
const read = (path: string) => Object.entries((server.read(path) ?? {}) as Record<string, Entry>)
/**
 * Messages of the last entries, with the oldest of them first.
 */
const latest = (path: string, count = 1) =>
  read(path)
    .slice(-count)
    .map(([, { msg }]) => msg)

test('what happens to a record is told in its feed, and to the members who follow it', async () => {
  const own = feedOf('projects', projectId)
  const adminFeed = feedOf('users', admin.uid)
  // The admin does not follow the project yet, so the next change must leave this count as it is.
  const before = read(adminFeed).length
  // Two fields change in one request, yet the project's feed gets a single update message for it,
  // as the list of six below shows.
  await owner.call('PATCH', `/projects/${projectId}`, { description: 'Slates', jpgQuality: 50 })
  expect(read(adminFeed)).toHaveLength(before)
  await admin.call('PUT', `/projects/${projectId}/subscription`)

  const comment = 'Before the storms'
  await owner.command('projects/status/update', { projectId, status: 'in_progress', comment })
  await owner.call('PATCH', `/projects/${projectId}`, { description: '' })
  const assetId = server.idOf('assets', 'Scar Top mast')
  await owner.command('projects/assets/add', { projectId, assetId })
  // The record that joins an asset to a project has both ids, one after the other, as its own.
  await owner.command('delete', { collection: 'asset-projects', id: assetId + projectId })
  expect(latest(own, 6)).toEqual([
    'projects.create.message',
    'projects.update.message',
    'projects.status.change.comment.message',
    'projects.update.empty.message',
    'projects.create.child.message',
    'projects.delete.child.message',
  ])
  // The first two of the six came before the admin subscribed, so only the last four can be the
  // same in all three feeds.
  for (const member of [owner, admin])
    expect(latest(feedOf('users', member.uid), 4)).toEqual(latest(own, 4))
  // Index 2 is the status change, after the creation and the first update.
  const [, status] = read(own)[2] ?? []
  expect(status).toEqual({
    type: 'status_change',
    msg: 'projects.status.change.comment.message',
    data: {
      c_status: 'in_progress',
      p_status: 'pending',
      changedBy: { id: owner.uid, collection: 'personnel', value: 'Ines Okafor' },
      comment,
    },
    feedable: { id: projectId, collection: 'projects', value: 'Roof' },
    feedTarget: true,
    date: expect.any(Number),
  })
})

test('feeds keep the beginning of a text that would fill them all', async () => {
  // 60,000 characters, of which fewer than 12,000 may arrive in the follower's feed.
  const description = 'Slate '.repeat(10_000)
  await owner.call('PATCH', `/projects/${projectId}`, { description })
  const [, told] = read(feedOf('users', admin.uid)).at(-1) ?? []
  expect(told?.data.property).toBe('description')
  const value = String(told?.data.value)
  expect(value.length).toBeLessThan(description.length / 5)
  // The last character is left out of the comparison, since a shortened text may end in a mark
  // that the description does not have.
  expect(description.startsWith(value.slice(0, -1))).toBe(true)
})

test('nobody follows a record that they may not see', async () => {
  const place = `projects/${projectId}`
  // The admin has followed the project since the first test, so only its privacy can keep the
  // entry away.
  server.write({ [`${place}/isPrivate`]: true })
  const before = read(feedOf('users', admin.uid)).length
  await owner.command('projects/status/update', { projectId, status: 'complete' })
  // Taken back before the check, as the later tests need a project that the admin sees.
  server.write({ [`${place}/isPrivate`]: false })
  expect(read(feedOf('users', admin.uid))).toHaveLength(before)
})

test('members read their own feeds, and write none', async () => {
  const place = feedOf('users', admin.uid)
  // Asks as a page would, through the member's own database connection, where the access rules
  // apply; the keys must match what the server itself holds.
  const page = query(ref(admin.database, place), orderByKey(), limitToLast(2))
  expect(Object.keys((await get(page)).val())).toEqual(
    read(place)
      .slice(-2)
      .map(([key]) => key),
  )
  // Even the owner of the company is refused another member's feed.
  await expect(get(ref(owner.database, place))).rejects.toThrow(/permission/i)
  for (const path of [place, feedOf('projects', projectId)])
    await expect(set(ref(admin.database, `${path}/x`), { msg: 'Hello' })).rejects.toThrow(
      /permission/i,
    )
})

test('an entry gets the names of today, when asked by who may read it', async () => {
  const place = feedOf('projects', projectId)
  // Again the status change, which was stored while the project was still called "Roof". The
  // renaming below adds its entry at the end and so does not move this one.
  const [id, entry] = read(place)[2] ?? []
  await owner.call('PATCH', `/projects/${projectId}`, { name: 'Roofs' })
  const refresh = (member: TestMember, path: string) =>
    member.call('POST', `/activity-feed/refresh/${id}`, { path })
  expect((await refresh(admin, place)).status).toBe(200)
  // Nothing but the project's name may differ; who changed the status, and the comment, stay as
  // they were.
  expect(server.read(`${place}/${id}`)).toEqual({
    ...entry,
    feedable: { id: projectId, collection: 'projects', value: 'Roofs' },
  })
  // Somebody else's feed, a path that climbs out of its place, and a record that is no feed at
  // all.
  for (const path of [feedOf('users', owner.uid), 'users-meta/x/../feed', `projects/${projectId}`])
    expect((await refresh(admin, path)).status).toBeGreaterThan(400)
})

test('whoever sees a record no more learns no new name of it', async () => {
  const place = feedOf('users', admin.uid)
  // Kept as it stands before the renaming, to be compared as a whole at the end.
  const [id, entry] = read(place).at(-1) ?? []
  server.write({ [`projects/${projectId}/isPrivate`]: true })
  await owner.call('PATCH', `/projects/${projectId}`, { name: 'Who fell' })
  // The admin may still read this feed, so the request itself is in order; it is the link to the
  // hidden project that must keep its old name.
  await admin.call('POST', `/activity-feed/refresh/${id}`, { path: place })
  server.write({ [`projects/${projectId}/isPrivate`]: false })
  expect(server.read(`${place}/${id}`)).toEqual(entry)
})

test('the feed of a project keeps quiet about its private tasks', async () => {
  const name = 'Why the rope broke'
  // Searches the whole feed as text, so the name is found in whatever field of an entry it stands.
  const isTold = (...feed: [string, string]) => JSON.stringify(read(feedOf(...feed))).includes(name)
  const task = { projectId, orgId: org, name, isPrivate: true }
  const { taskId } = await owner.command('tasks/create', task)
  await owner.command('delete', { collection: 'tasks', id: taskId })
  // Silence in the project's feed alone could mean that nothing was told; the owner's own feed
  // shows that the entries were made.
  expect([isTold('projects', projectId), isTold('users', owner.uid)]).toEqual([false, true])
})

test('who does the work hears why it was rejected, and who approves it that it was handed in', async () => {
  const feeds = { worker: feedOf('users', user.uid), approver: feedOf('users', admin.uid) }
  const sizes = () => Object.values(feeds).map((feed) => read(feed).length)
  const task = { projectId, orgId: org, name: 'Slates' }
  const { taskId } = await owner.command('tasks/create', task)
  // Work is assigned to a record of the personnel, not to a user; the aliases lead from the user
  // to such records, by their ids as keys.
  const assignee = server.read(`personnel-meta/${user.uid}/links/aliases`) as object
  const [person = ''] = Object.keys(assignee)
  server.write({ [`tasks/${taskId}/assignedTo`]: { id: person, collection: 'personnel' } })
  // Without subscribers, the admin can't hear of the task by following the project, but only as
  // the one who approves it.
  server.write({ [`projects-meta/${projectId}/links/subscribers`]: null })

  const before = sizes()
  await user.call('PATCH', `/tasks/status/${taskId}`, { status: 'submitted' })
  // Worker first, then approver: handing in adds nothing to the feed of whoever did it, and one
  // entry to the other.
  expect(sizes()).toEqual([before[0], (before[1] ?? 0) + 1])
  const comment = 'Two are loose'
  await owner.call('PATCH', `/tasks/status/${taskId}`, { status: 'rejected', comment })
  const [, last] = read(feeds.worker).at(-1) ?? []
  expect(last?.data).toMatchObject({ c_status: 'rejected', comment })
  // Still a status change without a comment, as the handing in was.
  expect(latest(feeds.approver)).toEqual(['tasks.status.change.message'])
})

test('whoever is given work hears of it once, and a new name stands there once', async () => {
  const feed = feedOf('users', user.uid)
  const task = { projectId, orgId: org, name: 'Ridge' }
  // The user now has two reasons to hear of the task, as follower of the project and as assignee,
  // which must not make two entries.
  await user.call('PUT', `/projects/${projectId}/subscription`)
  const { taskId } = await owner.command('tasks/create', task)
  const [person = ''] = Object.keys(server.read(`personnel-meta/${user.uid}/links/aliases`) ?? {})
  const plan = (assignedTo: object | null) =>
    owner.call('PATCH', `/tasks/schedule/${taskId}`, { assignedTo })
  // Counted after the task was created, so that the follower's entry about its creation stays out.
  const before = read(feed).length
  await plan({ id: person, collection: 'personnel' })
  await plan(null)
  expect(
    read(feed)
      .slice(before)
      .map(([, { msg }]) => msg),
  ).toEqual(['personnel.task.assignment.message', 'personnel.task.reassignment.message'])
  // The task's own feed tells the same two changes from its side, in the same order.
  expect(latest(feedOf('tasks', String(taskId)), 2)).toEqual([
    'tasks.assignment.add.message',
    'tasks.assignment.remove.message',
  ])
  await owner.call('PATCH', `/tasks/${taskId}`, { name: 'Ridge tiles' })
  expect(latest(feed)).toEqual(['tasks.update.message.self'])
})
