// @vitest-environment node
import { ref, update } from 'firebase/database'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { linkTo, type Role } from '../model'
import { enterAs, type TestMember } from '../test-member'
import { startTestServer, type TestServer } from '../test-server'

let server: TestServer
let owner: TestMember
let admin: TestMember
let org: string

beforeAll(async () => {
  server = await startTestServer({ hasSampleData: true })
  owner = await enterAs(server, 'owner')
  admin = await enterAs(server, 'admin')
  org = server.idOf('organizations', 'Calder Valley Field Services')
})

afterAll(async () => {
  for (const { close } of [owner, admin]) await close()
  await server.stop()
})

const invite = (sender: TestMember, inviteeRoleId: Role, inviteeEmail = 'ada@example.com') =>
  sender.command('organizations/invites/send', {
    data: { organization: org, inviteeEmail, inviteeRoleId },
  })
const roleOf = ({ uid }: TestMember) =>
  server.read(`organizations-meta/${org}/links/members/${uid}/role/id`)

test('nobody invites to a role above their own, nor raises an invitation to it', async () => {
  expect(await invite(admin, 'owner')).toMatchObject({ statusCode: 401 })
  const { inviteId } = await invite(admin, 'user')
  const place = `organization-invites/${inviteId}`
  const raise = { inviteeRole: linkTo('_roles', 'owner') }
  expect((await admin.call('PATCH', `/${place}`, raise)).status).toBe(401)
  await expect(update(ref(admin.database, place), raise)).rejects.toThrow('PERMISSION_DENIED')
  expect((await admin.call('PATCH', `/${place}`, { inviteeRole: { id: 'king' } })).status).toBe(400)

  await update(ref(admin.database, place), { inviteeRole: linkTo('_roles', 'admin') })
  expect((await owner.call('PATCH', `/${place}`, raise)).status).toBe(200)
  expect(server.read(`${place}/inviteeRole/id`)).toBe('owner')
})

test('a member who accepts an invitation keeps the stronger role', async () => {
  const accept = async (member: TestMember, inviteeRoleId: Role) => {
    await invite(owner, inviteeRoleId, member.email)
    const code = server.mailTo(member.email).at(-1)?.split('/').pop()
    const { body } = await member.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
    await member.command('organizations/invites/response', {
      ...(body as object),
      status: 'accepted',
    })
    return roleOf(member)
  }
  expect(await accept(owner, 'user')).toBe('owner')
  expect(await accept(admin, 'owner')).toBe('owner')
})

test('a deleted organization leaves no name, address or entry behind', async () => {
  await invite(owner, 'user', 'bea@example.com')
  expect((await owner.call('DELETE', `/organizations/${org}`)).status).toBe(200)
  const left = JSON.stringify(
    ['organization-invite-access-codes', 'organization-invites', 'user-invites'].map(server.read),
  )
  expect(left).toBe('[null,null,null]')
  expect(JSON.stringify(server.read('users-meta'))).not.toContain(org)
  expect((await admin.call('GET', `/users/${admin.uid}/organizations`)).body).toMatchObject({
    total: 0,
  })
})
