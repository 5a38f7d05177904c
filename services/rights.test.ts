// @vitest-environment node
import { get, ref, set, update } from 'firebase/database'
import { expect, test, vi } from 'vitest'
import { linkTo } from './model'
import { watch } from './test-client'
import { enterCompany } from './test-company'
import type { TestMember } from './test-member'

/**
 * All tests share this server and company and build on each other in order: the stranger has to be
 * outside at first, joins through the invitation, and is a member when the last test begins. That
 * test removes the rigger, so it has to stay last.
 */
const {
  server,
  org,
  owner,
  user: rigger,
  stranger,
} = await enterCompany('owner', 'user', 'stranger')

// Records and lists refuse differently: a record answers the stranger with 401, a list with no
// entries and a total of 0.
test('a member sees their organization, a stranger nothing of it', async () => {
  const project = server.idOf('projects', 'Yearly height inspection')
  const paths = [`/organizations/${org}`, `/projects/${project}`]
  const lists = [`/organizations/${org}/people`, `/projects/${project}/assets`]
  for (const path of paths) {
    expect((await rigger.call('GET', path)).status).toBe(200)
    expect((await stranger.call('GET', path)).status).toBe(401)
  }
  for (const path of lists) {
    // This asks just for something with a length, so an empty list would pass too.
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
  // The member reads each node first, which proves that it exists; the stranger's error then comes
  // from missing rights and not from a missing node.
  for (const node of nodes) {
    expect((await get(ref(rigger.database, node))).exists()).toBe(true)
    await expect(get(ref(stranger.database, node))).rejects.toThrow('Permission denied')
  }
  // Their own membership they may always ask for.
  const own = `organizations-meta/${org}/links/members/${stranger.uid}`
  // A null value means that the read was allowed and found nothing; a forbidden one would reject.
  expect((await get(ref(stranger.database, own))).val()).toBeNull()
})

// The reads and all but one of the writes are tried as the owner, so that even the highest role
// tested here is shown to meet these limits.
test('nobody reads secrets or whole collections, or writes what belongs to the server', async () => {
  const { database } = owner
  const closed = ['/', 'projects', 'users', '_accounts', '_root-api-queue/tasks']
  for (const path of [...closed, `user-preferences/${rigger.uid}`])
    await expect(get(ref(database, path))).rejects.toThrow('Permission denied')
  // Each pair is a path and the value to set there. The last value is null, which in this database
  // deletes the node.
  const forged: [string, unknown][] = [
    ['_roles-meta/user/links/permissions/project_data_edit', true],
    [`organizations-meta/${org}/links/members/${rigger.uid}/role/id`, 'owner'],
    [`organizations-meta/${org}/channels/projects`, 1],
    [`projects/${server.idOf('projects', 'Site 2 access road')}/status`, 'complete'],
    [
      `projects/${server.idOf('projects', 'Site 2 access road')}/organization/id`,
      server.idOf('organizations', 'Bay Rescue Volunteers'),
    ],
    [
      'personnel/fake',
      { organization: linkTo('organizations', org), user: linkTo('users', stranger.uid) },
    ],
    [`projects/${server.idOf('projects', 'Site 2 access road')}`, null],
  ]
  // The slice leaves out the deletion of the project, so this test says nothing about whether an
  // owner may do that directly.
  for (const [path, value] of forged.slice(0, -1))
    await expect(set(ref(database, path), value)).rejects.toThrow('PERMISSION_DENIED')
  for (const [path, value] of forged)
    await expect(set(ref(rigger.database, path), value)).rejects.toThrow('PERMISSION_DENIED')
})

test('a role allows the same over REST, through the queue and in the database', async () => {
  const project = server.idOf('projects', 'Site 10 access road')
  // The three attempts run one after another, and the database's success or rejection is mapped to
  // 200 or 401, so that one array can compare all three ways.
  const attempts = async ({ call, command, database }: TestMember, name: string) => [
    (await call('PATCH', `/projects/${project}`, { name })).status,
    (await command('projects/update', { id: project, name })).statusCode,
    await update(ref(database, `projects/${project}`), { name }).then(
      () => 200,
      () => 401,
    ),
  ]
  expect(await attempts(rigger, 'Mine now')).toEqual([401, 401, 401])
  expect(await attempts(owner, 'Site 10 road')).toEqual([200, 200, 200])
  // Any one of the three writes would leave this name; it is the statuses above that show each way
  // worked.
  expect(server.read(`projects/${project}/name`)).toBe('Site 10 road')
})

test('a command runs only for the one who sent it, and its record is there with the reply', async () => {
  const create = { name: 'Night shift', orgId: org }
  // Here the promise rejects with the database's own error, as the command is sent under another's
  // uid; a command that was taken in but refused resolves with a statusCode instead.
  await expect(rigger.command('projects/create', create, owner.uid)).rejects.toThrow(
    'PERMISSION_DENIED',
  )
  const reply = await rigger.command('projects/create', create)
  expect(reply).toEqual({ statusCode: 200, projectId: expect.any(String) })
  // Read at once, without waiting, so the record has to be stored before the reply goes out.
  expect(server.read(`projects/${reply.projectId}`)).toMatchObject({
    name: 'Night shift',
    createdBy: linkTo('users', rigger.uid),
  })
  expect(await rigger.command('projects/fly', {})).toMatchObject({ statusCode: 400 })
  // The general delete takes the collection as an input, and here removes the project created
  // above.
  expect(await owner.command('delete', { id: reply.projectId, collection: 'projects' })).toEqual({
    statusCode: 200,
  })
})

test('an id can not lead to another place', async () => {
  // Five ids with two methods make ten commands. The owner sends them, so a lack of rights can not
  // explain the refusal; the empty id has to give 404 as well.
  for (const id of ['../users/x', 'a/../../users', '..', 'a.b', ''])
    for (const method of ['delete', 'projects/update'])
      expect(await owner.command(method, { id, collection: 'projects', name: 'x' })).toMatchObject({
        statusCode: 404,
      })
})

test('a private project shows itself to those who got access, and to nobody else', async () => {
  const project = server.idOf('projects', 'Tender for the southern dales')
  const seen = async () => (await rigger.call('GET', `/projects/${project}`)).status
  // Belonging to the organization is not enough for a private project: the rigger starts with 401.
  expect(await seen()).toBe(401)

  // Takes the first key of the rigger's aliases, since access is given to a profile's id and not
  // to a uid. The membership checked below is nevertheless stored under the uid.
  const targetProfile = Object.entries(
    server.read(`personnel-meta/${rigger.uid}/links/aliases`) as object,
  )[0]?.[0]
  const access = { project, targetProfile }
  await owner.command('projects/members/change-person', { ...access, role: 'user' })
  expect(await seen()).toBe(200)
  expect(server.read(`projects-meta/${project}/links/members/${rigger.uid}/role/id`)).toBe('user')

  const watched = watch(rigger.database, `projects/${project}`)
  // The first value has to arrive before access is taken away; otherwise the listener might be
  // refused from the start, and its error would not show that a running one gets cut off.
  await vi.waitFor(() => expect(watched.values).toHaveLength(1))
  await owner.command('projects/members/remove-person', access)
  expect(await seen()).toBe(401)
  await vi.waitFor(() => expect(watched.errors).toHaveLength(1))
})

test('a member changes their own name, and their colleagues see it', async () => {
  const names = { name: 'Jo Whitfield', firstName: 'Jo' }
  // Even the owner can not rename another user this way.
  expect((await owner.call('PATCH', `/users/${rigger.uid}`, names)).status).toBe(401)
  // The extra fields do not make the call fail: it answers 200, and the checks below show that
  // role, email and avc were not taken over. Setting avc to null would have deleted it.
  const more = { ...names, role: 'Boss', email: owner.email, avc: null }
  expect((await rigger.call('PATCH', `/users/${rigger.uid}`, more)).status).toBe(200)
  const { role, email, avc } = server.read(`personnel/${rigger.uid}`) as Record<string, unknown>
  expect([role, email, avc]).toEqual([undefined, rigger.email, expect.any(Number)])
  // The filter decodes to "jo w" and finds the new name despite its small letters, so the list has
  // to follow the change.
  expect(
    (await owner.call('GET', `/organizations/${org}/people?filter=jo%20w`)).body,
  ).toMatchObject({
    list: [{ name: 'Jo Whitfield', role: 'Rigger', email: 'jonah.whitfield@example.com' }],
  })
  expect(server.read(`users/${rigger.uid}/displayName`)).toBe('Jo Whitfield')
})

test('an invited person joins with the role that was meant for them', async () => {
  const contact = server.idOf('personnel', 'Aiko Tanabe')
  const invite = {
    inviteeEmail: 'eve.stone@example.com',
    inviteeAlias: contact,
    organization: org,
    inviteeRoleId: 'power_user',
    inviteeRoleCollection: '_roles',
  }
  // The invitation travels as JSON text inside the command's data field, not as an object.
  const send = (member: TestMember) =>
    member.command('organizations/invites/send', { data: JSON.stringify(invite) })
  expect(await send(rigger)).toMatchObject({ statusCode: 401 })
  await send(owner)

  // The code is looked up in the store by the invited email. If sending had failed, code would be
  // undefined and the steps after it would fail.
  const codes = Object.entries(server.read('organization-invite-access-codes') as object)
  const [code] = codes.find(([, { inviteeEmail }]) => inviteeEmail === invite.inviteeEmail) ?? []
  const { inviteId } = (
    await stranger.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
  ).body as { inviteId: string }
  const answer = { inviteId, status: 'accepted' }
  // Knowing the inviteId is not enough: the rigger is refused, and the invitation has to stay open
  // for the stranger after that.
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
  // The contact that existed before is tied to the new member's account.
  expect(server.read(`personnel/${contact}/user/id`)).toBe(stranger.uid)
})

test('an organization keeps an owner, and who leaves it sees it no more', async () => {
  const membership = (member: TestMember) => `/organizations/${org}/members/${member.uid}`
  // The owner gets 400 and not 401: what stops them is the rule that an owner has to remain, not a
  // lack of rights.
  expect((await owner.call('DELETE', membership(owner))).status).toBe(400)
  expect((await rigger.call('DELETE', membership(stranger))).status).toBe(401)

  const organization = watch(rigger.database, `organizations/${org}`)
  // Waits until the listener has had its value, so that the later error can come just from the
  // removal.
  await vi.waitFor(() => expect(organization.values).toHaveLength(1))
  await owner.call('DELETE', `${membership(rigger)}?deleteAlias=true`)
  await vi.waitFor(() => expect(organization.errors).toHaveLength(1))
  // The removed rigger can still sign in and ask for their own organizations; the list is simply
  // empty.
  expect((await rigger.call('GET', `/users/${rigger.uid}/organizations`)).body).toMatchObject({
    total: 0,
  })
})
