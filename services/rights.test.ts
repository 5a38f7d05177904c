// @vitest-environment node
import { get, push, ref, remove, set, update } from 'firebase/database'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { linkTo } from './model/links'
import { SAMPLE_PASSWORD } from './sample-data'
import { connect, watch } from './test-client'
import { startTestServer, type TestServer } from './test-server'

let server: TestServer
let owner: Member
let rigger: Member
let stranger: Member
let org: string

interface Member {
  uid: string
  client: ReturnType<typeof connect>
  call: (method: string, path: string, body?: object) => Promise<{ status: number; body: never }>
  command: (method: string, input: object, user?: string) => Promise<unknown>
}

async function enter(name: string, password = SAMPLE_PASSWORD): Promise<Member> {
  const response = await fetch(`${server.url}/api/auth/token`, {
    method: 'POST',
    body: JSON.stringify({ grantType: 'password', username: `${name}@example.com`, password }),
  })
  const { idToken, firebaseToken, profile } = await response.json()
  const client = connect(server)
  await client.signIn(firebaseToken)
  return {
    uid: profile.id,
    client,
    call: async (method, path, body) => {
      const answer = await fetch(`${server.url}/api${path}`, {
        method,
        headers: { Authorization: `Bearer ${idToken}` },
        body: JSON.stringify(body),
      })
      return { status: answer.status, body: (await answer.json()) as never }
    },
    // As the app leaves a command in the queue and follows it.
    command: async (method, input, user = profile.id) => {
      const task = push(ref(client.database, '_root-api-queue/tasks'))
      await set(task, { user, data: JSON.stringify({ method, ...input }) })
      const state = () => server.read(`_root-api-queue/tasks/${task.key}`) as Record<string, never>
      await vi.waitFor(() => expect(state()._state).toMatch(/finished|error/))
      const { data, _error_details } = state()
      await remove(task)
      return JSON.parse((_error_details as { error: string } | undefined)?.error ?? String(data))
    },
  }
}

const find = (collection: string, name: string) => {
  const records = server.read(collection) as Record<string, { name?: string }>
  return Object.keys(records).find((id) => records[id]?.name === name) as string
}

beforeAll(async () => {
  server = await startTestServer({ hasSampleData: true })
  await server.signUp('Eve Stone')
  owner = await enter('ines.okafor')
  rigger = await enter('jonah.whitfield')
  stranger = await enter('eve.stone')
  org = find('organizations', 'Calder Valley Field Services')
})

afterAll(async () => {
  for (const { client } of [owner, rigger, stranger]) await client.close()
  await server.stop()
})

test('a member sees their organization, a stranger nothing of it', async () => {
  const project = find('projects', 'Yearly height inspection')
  const paths = [`/organizations/${org}`, `/projects/${project}`]
  const lists = [`/organizations/${org}/people`, `/projects/${project}/assets`]
  for (const path of paths) {
    expect((await rigger.call('GET', path)).status).toBe(200)
    expect((await stranger.call('GET', path)).status).toBe(401)
  }
  for (const path of lists) {
    expect((await rigger.call('GET', path)).body).toMatchObject({
      list: { length: expect.any(Number) },
    })
    expect((await stranger.call('GET', path)).body).toMatchObject({ list: [], total: 0 })
  }
  const nodes = [
    `projects/${project}`,
    `projects-meta/${project}/channels/data`,
    `organizations-meta/${org}/links/members`,
    `users/${owner.uid}`,
  ]
  for (const node of nodes) {
    expect((await get(ref(rigger.client.database, node))).exists()).toBe(true)
    await expect(get(ref(stranger.client.database, node))).rejects.toThrow('Permission denied')
  }
  // Their own membership they may always ask for.
  const own = `organizations-meta/${org}/links/members/${stranger.uid}`
  expect((await get(ref(stranger.client.database, own))).val()).toBeNull()
})

test('nobody reads secrets or whole collections, or writes what belongs to the server', async () => {
  const { database } = owner.client
  const closed = ['/', 'projects', 'users', '_accounts', '_root-api-queue/tasks']
  for (const path of [...closed, `user-preferences/${rigger.uid}`])
    await expect(get(ref(database, path))).rejects.toThrow('Permission denied')
  const forged: [string, unknown][] = [
    ['_roles-meta/user/links/permissions/project_data_edit', true],
    [`organizations-meta/${org}/links/members/${rigger.uid}/role/id`, 'owner'],
    [`organizations-meta/${org}/channels/projects`, 1],
    [`projects/${find('projects', 'Site 2 access road')}/status`, 'complete'],
    [
      `projects/${find('projects', 'Site 2 access road')}/organization/id`,
      find('organizations', 'Bay Rescue Volunteers'),
    ],
    [
      'personnel/fake',
      { organization: linkTo('organizations', org), user: linkTo('users', stranger.uid) },
    ],
    [`projects/${find('projects', 'Site 2 access road')}`, null],
  ]
  for (const [path, value] of forged.slice(0, -1))
    await expect(set(ref(database, path), value)).rejects.toThrow('PERMISSION_DENIED')
  for (const [path, value] of forged)
    await expect(set(ref(rigger.client.database, path), value)).rejects.toThrow('PERMISSION_DENIED')
})

test('a role allows the same over REST, through the queue and in the database', async () => {
  const project = find('projects', 'Site 10 access road')
  const attempts = async ({ call, command, client }: Member, name: string) => [
    (await call('PATCH', `/projects/${project}`, { name })).status,
    ((await command('projects/update', { id: project, name })) as { statusCode: number })
      .statusCode,
    await update(ref(client.database, `projects/${project}`), { name }).then(
      () => 200,
      () => 401,
    ),
  ]
  expect(await attempts(rigger, 'Mine now')).toEqual([401, 401, 401])
  expect(await attempts(owner, 'Site 10 road')).toEqual([200, 200, 200])
  expect(server.read(`projects/${project}/name`)).toBe('Site 10 road')
})

test('a command runs only for the one who sent it, and its record is there with the reply', async () => {
  const create = { name: 'Night shift', orgId: org }
  await expect(rigger.command('projects/create', create, owner.uid)).rejects.toThrow(
    'PERMISSION_DENIED',
  )
  const reply = (await rigger.command('projects/create', create)) as Record<string, string>
  expect(reply).toEqual({ statusCode: 200, projectId: expect.any(String) })
  expect(server.read(`projects/${reply.projectId}`)).toMatchObject({
    name: 'Night shift',
    createdBy: linkTo('users', rigger.uid),
  })
  expect(await rigger.command('projects/fly', {})).toMatchObject({ statusCode: 400 })
  expect(await owner.command('delete', { id: reply.projectId, collection: 'projects' })).toEqual({
    statusCode: 200,
  })
})

test('an id can not lead to another place', async () => {
  for (const id of ['../users/x', 'a/../../users', '..', 'a.b', ''])
    for (const method of ['delete', 'projects/update'])
      expect(await owner.command(method, { id, collection: 'projects', name: 'x' })).toMatchObject({
        statusCode: 404,
      })
})

test('a private project shows itself to those who got access, and to nobody else', async () => {
  const project = find('projects', 'Tender for the southern dales')
  const seen = async () => (await rigger.call('GET', `/projects/${project}`)).status
  expect(await seen()).toBe(401)

  const targetProfile = Object.entries(
    server.read(`personnel-meta/${rigger.uid}/links/aliases`) as object,
  )[0]?.[0]
  const access = { project, targetProfile }
  await owner.command('projects/members/change-person', { ...access, role: 'user' })
  expect(await seen()).toBe(200)
  expect(server.read(`projects-meta/${project}/links/members/${rigger.uid}/role/id`)).toBe('user')

  const watched = watch(rigger.client.database, `projects/${project}`)
  await vi.waitFor(() => expect(watched.values).toHaveLength(1))
  await owner.command('projects/members/remove-person', access)
  expect(await seen()).toBe(401)
  await vi.waitFor(() => expect(watched.errors).toHaveLength(1))
})

test('a member changes their own name, and their colleagues see it', async () => {
  const names = { name: 'Jo Whitfield', firstName: 'Jo' }
  expect((await owner.call('PATCH', `/users/${rigger.uid}`, names)).status).toBe(401)
  expect((await rigger.call('PATCH', `/users/${rigger.uid}`, names)).status).toBe(200)
  expect(
    (await owner.call('GET', `/organizations/${org}/people?filter=jo%20w`)).body,
  ).toMatchObject({
    list: [{ name: 'Jo Whitfield', role: 'Rigger', email: 'jonah.whitfield@example.com' }],
  })
  expect(server.read(`users/${rigger.uid}/displayName`)).toBe('Jo Whitfield')
})

test('an invited person joins with the role that was meant for them', async () => {
  const contact = find('personnel', 'Aiko Tanabe')
  const invite = {
    inviteeEmail: 'eve.stone@example.com',
    inviteeAlias: contact,
    organization: org,
    inviteeRoleId: 'power_user',
    inviteeRoleCollection: '_roles',
  }
  const send = (member: Member) =>
    member.command('organizations/invites/send', { data: JSON.stringify(invite) })
  expect(await send(rigger)).toMatchObject({ statusCode: 401 })
  await send(owner)

  const codes = Object.entries(server.read('organization-invite-access-codes') as object)
  const [code] = codes.find(([, { inviteeEmail }]) => inviteeEmail === invite.inviteeEmail) ?? []
  const { inviteId } = (
    await stranger.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
  ).body as { inviteId: string }
  const answer = { inviteId, status: 'accepted' }
  expect(await rigger.command('organizations/invites/response', answer)).toMatchObject({
    statusCode: 401,
  })
  expect(await stranger.command('organizations/invites/response', answer)).toEqual({
    statusCode: 200,
    organizationId: org,
  })
  expect((await stranger.call('GET', `/organizations/${org}`)).body).toMatchObject({
    item: { role: 'power_user' },
  })
  expect(server.read(`personnel/${contact}/user/id`)).toBe(stranger.uid)
})

test('an organization keeps an owner, and who leaves it sees it no more', async () => {
  const membership = (member: Member) => `/organizations/${org}/members/${member.uid}`
  expect((await owner.call('DELETE', membership(owner))).status).toBe(400)
  expect((await rigger.call('DELETE', membership(stranger))).status).toBe(401)

  const organization = watch(rigger.client.database, `organizations/${org}`)
  await vi.waitFor(() => expect(organization.values).toHaveLength(1))
  await owner.call('DELETE', `${membership(rigger)}?deleteAlias=true`)
  await vi.waitFor(() => expect(organization.errors).toHaveLength(1))
  expect((await rigger.call('GET', `/users/${rigger.uid}/organizations`)).body).toMatchObject({
    total: 0,
  })
})
