// @vitest-environment node
import { get, ref, set } from 'firebase/database'
import { expect, test, vi } from 'vitest'
import { enterCompany } from '../../test-company'
import type { TestMember } from '../../test-member'

/**
 * All tests below share this one company and run in order, each building on what the earlier ones
 * left. The first needs a task that has no chat yet, the second counts exactly two messages, and
 * the third expects the admin to follow already.
 */
const { server, admin, user: rigger } = await enterCompany('admin', 'user')
/**
 * A chat has the id of its record, so this one id serves for the task, for `conversations/` and
 * for `/chat-channels/`.
 */
const task = server.idOf('tasks', 'As-built drawings')

/**
 * `more` is spread last, so a test can add fields that the server reads, such as `callouts` or
 * `id`, as well as some that it must ignore.
 */
const post = (member: TestMember, message: string, requestId?: string, more?: object) =>
  member.call('POST', `/chat-channels/${task}/messages/_sync`, { requestId, message, ...more })
const messages = async (member: TestMember) =>
  (await member.call('GET', `/chat-channels/${task}/messages?page=0&pageSize=20`)).body as {
    list: { id: string; message: string; author: { name: string }; date: number }[]
    total: number
  }

test('a record gets its chat when it is first asked for, and by those alone who see the record', async () => {
  // Read through the database client and not through a route, so that the node of
  // `conversations/:chat` decides whether the rigger may see it.
  const place = ref(rigger.database, `conversations/${task}/commentCount`)
  await expect(get(place)).rejects.toThrow()
  // `showChat` looks for the chat before it asks for rights, so a missing one gives 404 and not
  // 401.
  expect((await rigger.call('GET', `/chat-channels/${task}`)).status).toBe(404)
  const target = { id: task, collection: 'tasks' }
  const linked = await rigger.call('POST', '/chat-channels/_link', target)
  // Linking makes nobody a follower, so `subscribers` is empty. The tag is stored with the chat,
  // while the name of the parent is worked out at each reading.
  expect(linked.body).toMatchObject({
    id: task,
    target,
    name: 'As-built drawings',
    subscribers: [],
    metadata: { tagName: 'task', parentName: 'Mast strengthening 2026' },
  })
  expect((await get(place)).val()).toBe(0)

  // `linkChat` demands the right to read the record before it adds anything, so this refusal
  // leaves no chat behind.
  const secret = server.idOf('projects', 'Tender for the southern dales')
  const asked = { id: secret, collection: 'projects' }
  expect((await rigger.call('POST', '/chat-channels/_link', asked)).status).toBe(401)
  // The route hands over the channel alone, and `renameChat` takes the name from the task again.
  // The name that was sent has no effect.
  expect(
    (await rigger.call('PATCH', `/chat-channels/${task}`, { name: 'Mine' })).body,
  ).toMatchObject({ name: 'As-built drawings' })

  const [project, asset] = ['Mast strengthening 2026', 'Scar Top mast']
  // The id of an asset in a project is the asset's id followed by the project's. The order matters
  // here, and the name shows the two the other way round.
  const join = server.idOf('assets', asset) + server.idOf('projects', project)
  const joined = { id: join, collection: 'asset-projects' }
  expect((await rigger.call('POST', '/chat-channels/_link', joined)).body).toMatchObject({
    name: `${project} | ${asset}`,
  })
})

test('a message that is sent twice is there once, by its writer and at the time of the server', async () => {
  // `postMessage` reads neither field: the author comes from `createdBy` and the date from
  // `dateCreated`.
  const fields = { author: { id: 'x' }, date: 5 }
  const first = await post(rigger, 'The last sheet is missing.', 'r1', fields)
  const again = await post(rigger, 'The last sheet is missing.', 'r1', fields)
  expect(again.body).toEqual(first.body)
  // `userOf` looks up the user behind this person, and `addFollowers` lets that user follow the
  // chat. That is how the admin, who writes nothing here, comes to follow it for the next test.
  const mention = { token: '@Ines', id: admin.uid, collection: 'personnel', idx: 0 }
  await post(rigger, '@Ines Okafor please look', 'r2', { callouts: [mention] })
  const { list, total } = await messages(admin)
  expect([total, list.map(({ message }) => message)]).toEqual([
    2,
    ['@Ines Okafor please look', 'The last sheet is missing.'],
  ])
  expect(list[1]?.author.name).toBeTruthy()
  expect(Math.abs(Date.now() - Number(list[1]?.date))).toBeLessThan(60_000)
  // Three posts were sent, but the repeated one must not raise the count: 0, then 1 for `r1`, then
  // 2 for `r2`.
  expect(server.read(`conversations/${task}/commentCount`)).toBe(2)
  // The longest message has 2048 characters, so this is one too many.
  expect((await post(rigger, 'x'.repeat(2049))).status).toBe(400)
  expect((await post(rigger, '')).status).toBe(400)
  for (const callouts of [Array.from({ length: 4 }, () => ({ ...mention, token: '' })), [mention]])
    expect((await post(rigger, 'All', 'r3', { callouts })).status).toBe(400)
})

test('those who write or are named follow a chat until they leave it, and hear of news', async () => {
  const followed = async (member: TestMember) => {
    const { body } = await member.call('GET', '/next/chat-channels?page=0&pageSize=100')
    return (body as { list: { id: string }[] }).list.map(({ id }) => id)
  }
  // The admin has only read so far, so this comes from being mentioned in the test before.
  expect(await followed(admin)).toContain(task)
  const other = server.idOf('tasks', 'Order 400 m of guy wire')
  await admin.call('POST', '/chat-channels/_link', { id: other, collection: 'tasks' })
  // The order goes back and forth, so each post has to bring its chat to the front again; a list
  // in the order of following would fail.
  for (const chat of [other, task, other]) {
    await admin.call('POST', `/chat-channels/${chat}/messages/_sync`, { message: 'And here?' })
    // Those with news come first, however many there are.
    expect((await followed(admin))[0]).toBe(chat)
  }
  const latest = `users-metrics/${admin.uid}/data/latestConversation`
  await post(rigger, 'Found it.')
  // Only followers other than the writer get this entry, so it has to be the rigger who posts.
  await vi.waitFor(() => expect(server.read(latest)).toMatchObject({ id: task, isRead: false }))
  await admin.call('DELETE', `/chat-channels/${task}/subscription`)
  expect(await followed(admin)).not.toContain(task)
  // The same, called as the record that it is.
  await admin.call('PUT', `/conversations/${task}/subscription`)
  expect(await followed(admin)).toContain(task)
  await admin.call('DELETE', `/conversations/${task}/subscription`)
  expect(await followed(admin)).not.toContain(task)
  // The rigger is left, who follows through writing; the admin has just gone.
  const { body } = await rigger.call(
    'GET',
    `/chat-channels/${task}/subscribers?page=0&pageSize=100`,
  )
  expect((body as { list: unknown[] }).list).toHaveLength(1)
})

test('a member keeps their own read marks, and nobody else does', async () => {
  // The mark lies under the user's own branch, and the test writes it straight to the database, so
  // the access rules alone tell the two users apart.
  const mark = (uid: string) => `users-meta/${uid}/links/conversation-metrics/${task}/readComments`
  await set(ref(rigger.database, mark(rigger.uid)), 2)
  expect(server.read(mark(rigger.uid))).toBe(2)
  await expect(set(ref(rigger.database, mark(admin.uid)), 2)).rejects.toThrow()
})

test('a chat stands under the names of today, and can be found by them', async () => {
  const [project, asset] = ['Mast strengthening 2026', 'Scar Top mast']
  const id = server.idOf('projects', project)
  const join = { id: server.idOf('assets', asset) + id, collection: 'asset-projects' }
  await admin.call('PUT', `/chat-channels/${join.id}/subscription`)
  // The admin left this chat in an earlier test and has to follow it again to find it in the list.
  await admin.call('PUT', `/chat-channels/${task}/subscription`)
  // Nothing is written to the chats here. `namesOf` reads the names anew for the list, so the
  // project's new name must show at once.
  await admin.call('PATCH', `/projects/${id}`, { name: 'Masts before winter' })
  // The task's own name has no `winter` in it, so its chat is found through the parent's name.
  const { body } = await admin.call('GET', '/next/chat-channels?filter=winter')
  expect((body as { list: object[] }).list).toEqual(
    expect.arrayContaining([
      expect.objectContaining({ id: join.id, name: `Masts before winter | ${asset}` }),
      expect.objectContaining({
        id: task,
        metadata: { tagName: 'task', parentName: 'Masts before winter' },
      }),
    ]),
  )
  // The next tests look the project up by its old name.
  await admin.call('PATCH', `/projects/${id}`, { name: project })
})

test('of an asset that was removed and added again, all new messages are unread', async () => {
  const projectId = server.idOf('projects', 'Coast lights to LED')
  const assetId = server.idOf('assets', 'Morecambe pier pole')
  const id = assetId + projectId
  const link = () =>
    admin.call('POST', '/chat-channels/_link', { id, collection: 'asset-projects' })
  const mark = `users-meta/${rigger.uid}/links/conversation-metrics/${id}/readComments`
  await link()
  await set(ref(rigger.database, mark), 3)
  // As long as the chat exists, linking once more leaves the marks alone.
  await link()
  expect(server.read(mark)).toBe(3)
  // Adding the asset again gives the same joined id. The old mark of 3 would then make the first
  // three messages of the new chat, which counts from 0, look read.
  await admin.command('delete', { collection: 'asset-projects', id })
  await admin.command('projects/assets/add', { assetId, projectId })
  await link()
  expect(server.read(mark)).toBeNull()
})

test('nobody gets at a chat or a message by an id that they know', async () => {
  const place = {
    projectId: server.idOf('projects', 'Mast strengthening 2026'),
    orgId: server.idOf('organizations', 'Calder Valley Field Services'),
  }
  const made = await admin.call('POST', '/tasks', { name: 'Offer', isPrivate: true, ...place })
  const secret = (made.body as { id: string }).id
  const project = { name: 'Mine', orgId: place.orgId }
  // A project under the task's id would share the id of the task's chat, so the id has to be
  // refused, by the route and by a direct write.
  expect((await rigger.call('PUT', `/projects/${secret}`, project)).status).toBe(400)
  const record = { name: 'Mine', organization: { id: place.orgId, collection: 'organizations' } }
  await expect(set(ref(rigger.database, `projects/${secret}`), record)).rejects.toThrow()

  await admin.call('POST', '/chat-channels/_link', { id: secret, collection: 'tasks' })
  const { body } = await admin.call('POST', `/chat-channels/${secret}/messages/_sync`, {
    message: 'We ask for 40,000.',
  })
  const { id } = body as { id: string }
  // The rigger may write in the chat of `task`, but the id is of a message from another chat and
  // another writer. `findOwn` answers both cases alike, as not found.
  expect(await post(rigger, 'Hello', 'guess', { id })).toMatchObject({ status: 404 })

  // Who had access for a while hears no more of it.
  const [targetProfile] = Object.keys(
    server.read(`personnel-meta/${rigger.uid}/links/aliases`) as object,
  )
  const access = { task: secret, targetProfile }
  const news = () => server.read(`users-metrics/${rigger.uid}/data/latestConversation`)
  const write = (member: TestMember, message: string) =>
    member.call('POST', `/chat-channels/${secret}/messages/_sync`, { message })
  await admin.command('tasks/members/change-person', { ...access, role: 'user' })
  // By writing, the rigger becomes a follower, so the admin's next message reaches them.
  await write(rigger, 'Too little.')
  await write(admin, 'Then 42,000.')
  expect(news()).toMatchObject({ id: secret })
  const known = news()
  await admin.command('tasks/members/remove-person', access)
  await write(admin, 'Signed.')
  // The entry holds a date, so a fresh one for the same chat would show as well. `tellFollowers`
  // passes over followers who can no longer read the chat.
  expect(news()).toEqual(known)
})
