// @vitest-environment node
import { jwtDecode } from 'jwt-decode'
import { beforeAll, expect, it, vi } from 'vitest'
import { enterCompany } from '../../test-company'
import type { TestMember } from '../../test-member'

const LOCKED = 'Tender for the southern dales'
/**
 * `task` and `admin` are declared further down. That works because these functions, and the
 * default for `channel`, are evaluated only when a test calls them.
 */
const call = (member: TestMember, command: string, body?: object, channel = task) =>
  member.call('POST', `/chat-channels/${channel}/video-sessions/${command}`, body)
const link = (id: string, collection: string) =>
  admin.call('POST', '/chat-channels/_link', { id, collection })

const { server, admin, user: rigger } = await enterCompany('admin', 'user')
const task = server.idOf('tasks', 'As-built drawings')

// `demandCalls` answers 404 for a record without a chat, so the chat has to be there before any
// call.
beforeAll(async () => {
  await link(task, 'tasks')
})

it('calls the invited, lets them join, and starts no second call beside one that runs', async () => {
  // The chat exists but has never had a session, so this 404 comes from `joinSession`. It holds
  // only before the first call of the file.
  expect((await call(rigger, 'join')).status).toBe(404)
  const { body } = await call(admin, 'create', { invites: [rigger.uid] })
  const { channelId, sessionId, sessionToken } = body as Record<string, string>
  expect(channelId).toBe(task)
  // `exp` counts seconds and `Date.now()` milliseconds.
  expect(Number(jwtDecode(String(sessionToken)).exp) * 1000).toBeGreaterThan(Date.now())
  const data = { type: 'video-chat-invite', channelId, sessionId }
  expect(server.read(`_pushes/${rigger.uid}`)).toEqual({ data })

  expect((await call(rigger, 'join')).body).toMatchObject({ sessionId })
  // `startSession` uses the stored session id again whether or not the call runs. That the admin
  // still stands among the participants below is what shows that the running call was kept.
  expect((await call(rigger, 'create', { invites: [] })).body).toMatchObject({ sessionId })
  expect((await admin.call('GET', `/chat-channels/${task}`)).body).toMatchObject({
    session: sessionId,
    sessionStarted: true,
    sessionParticipants: { [admin.uid]: true, [rigger.uid]: true },
  })
  // The call goes on after the first has left, and ends with the second, when no participant
  // remains.
  for (const member of [admin, rigger])
    await member.call('DELETE', `/chat-channels/${task}/video-sessions/participants`)
  expect(server.read(`conversations/${task}/sessionStarted`)).toBeFalsy()
})

it('tells those who follow a chat when it has a call, and when that is over', async () => {
  await rigger.call('PUT', `/chat-channels/${task}/subscription`)
  // `touchFollower` touches this place for each follower whenever the call changes, so a new value
  // means that the rigger's devices were told.
  const heard = () => server.read(`users-meta/${rigger.uid}/channels/chat-channels`)
  const news = [heard()]
  await call(admin, 'start', { invites: [] })
  news.push(heard())
  await admin.call('DELETE', `/chat-channels/${task}/video-sessions/participants`)
  news.push(heard())
  // Three different values: before the call, after its start and after its end.
  expect(new Set(news).size).toBe(3)
})

it('gives tokens in the older form too', async () => {
  // This entry switches the form of the tokens for the whole server, so it is taken out again at
  // the end.
  server.write({ '_video-calls/tokens': 'pairs' })
  const { body } = await call(admin, 'start', { invites: [] })
  const token = String((body as { sessionToken: string }).sessionToken)
  expect(Buffer.from(token.slice(4), 'base64').toString()).toMatch(/&expire_time=\d+$/)
  server.write({ '_video-calls/tokens': null })
})

/**
 * Enters a call and opens its line as a page would. `fetch` resolves while the body is still open,
 * so the line stays up until `leave` aborts it or the server ends it. `ask` tries the same token
 * again.
 */
const connect = async (member: TestMember, command: string) => {
  const { sessionToken } = (await call(member, command, { invites: [] })).body as {
    sessionToken: string
  }
  const page = new AbortController()
  const address = `${server.url}/video-calls?token=${encodeURIComponent(sessionToken)}`
  const ask = () => fetch(address, { signal: page.signal })
  const line = await ask()
  expect(line.status).toBe(200)
  return { ask, line, leave: () => page.abort() }
}

it('ends a call with the last page that is in it, however that went', async () => {
  const seen = async () => (await admin.call('GET', `/chat-channels/${task}`)).body
  const first = await connect(admin, 'start')
  const second = await connect(rigger, 'join')
  // The rigger now has two pages in the call, as happens when a page is loaded anew before the old
  // one is gone.
  const reloaded = await connect(rigger, 'join')
  second.leave()
  first.leave()
  // The server hears of a closed page only some time later, hence the waiting. The rigger has to
  // stay in, as the second page is still open.
  await vi.waitFor(async () =>
    expect(await seen()).toMatchObject({
      sessionStarted: true,
      sessionParticipants: { [rigger.uid]: true },
    }),
  )
  reloaded.leave()
  await vi.waitFor(async () => expect(await seen()).toMatchObject({ sessionStarted: false }))
  expect((await fetch(`${server.url}/video-calls?token=x`)).status).toBe(401)
})

it('lets nobody be in a call who has lost the sight of its record', async () => {
  const staying = await connect(admin, 'start')
  const leaving = await connect(rigger, 'join')
  // The admin still sees a private task, while the rigger loses it in the middle of the call.
  server.write({ [`tasks/${task}/isPrivate`]: true })
  // The body ends only when the server closes the line, so this waits for the rigger to be put
  // out.
  await leaving.line.text()
  expect((await leaving.ask()).status).toBe(401)
  await vi.waitFor(() =>
    expect(server.read(`conversations/${task}/sessionParticipants`)).toEqual({ [admin.uid]: true }),
  )
  staying.leave()
  // Later tests need the rigger to see the task again.
  server.write({ [`tasks/${task}/isPrivate`]: false })
})

it('refuses calls to those who may not see the record, and of organizations without calls', async () => {
  const locked = server.idOf('projects', LOCKED)
  await link(locked, 'projects')
  expect((await call(rigger, 'create', { invites: [] }, locked)).status).toBe(401)
  // The admin may see the project, but the rigger who is invited may not, and `readInvites`
  // refuses the whole call for that.
  expect((await call(admin, 'create', { invites: [rigger.uid] }, locked)).status).toBe(401)
  // With the caller these would be six, and five is the most. The number is checked before the
  // rights, so unknown ids give 400 here and not 401.
  const five = ['a', 'b', 'c', 'd', 'e']
  expect((await call(admin, 'create', { invites: five })).status).toBe(400)

  const org = server.read(`conversations/${task}/org`)
  server.write({ [`application-permissions/${org}/videoChat`]: false })
  // All three pass through `demandCalls`, which looks at the permission before anything about a
  // session.
  for (const command of ['create', 'start', 'join'])
    expect((await call(admin, command, { invites: [] })).status).toBe(401)
})

it('lets nobody be in a call by a token from before a new password', async () => {
  const org = server.read(`conversations/${task}/org`)
  // The test before switched calls off for this organization.
  server.write({ [`application-permissions/${org}/videoChat`]: true })
  const { line, ask } = await connect(rigger, 'start')
  await server.renewPassword(rigger.email)
  // Waits until the server ends the open line; after that the same token must not open a new one.
  await line.text()
  expect((await ask()).status).toBe(401)
})
