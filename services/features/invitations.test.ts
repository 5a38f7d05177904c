// @vitest-environment node
import { get, ref, update } from 'firebase/database'
import { expect, test } from 'vitest'
import { inOrg, linkTo, type Role } from '../model'
import { enterCompany } from '../test-company'
import { enter, type TestMember } from '../test-member'

/**
 * The tests share this company and run in order. What one changes stays for the next, so the test
 * that deletes the organization has to come last.
 */
const { server, org, owner, admin } = await enterCompany('owner', 'admin')

/**
 * `inviteeAlias` is the id of the contact that the invited person is to become.
 */
const invite = (
  sender: TestMember,
  inviteeRoleId: Role,
  inviteeEmail = 'ada@example.com',
  inviteeAlias?: string,
) =>
  sender.command('organizations/invites/send', {
    data: { organization: org, inviteeEmail, inviteeRoleId, inviteeAlias },
  })
const roleOf = ({ uid }: TestMember) =>
  server.read(`organizations-meta/${org}/links/members/${uid}/role/id`)

test('nobody invites to a role above their own, nor raises an invitation to it', async () => {
  expect(await invite(admin, 'owner')).toMatchObject({ statusCode: 401 })
  const { inviteId } = await invite(admin, 'user')
  const place = `organization-invites/${inviteId}`
  // The same change is tried through the API and directly in the database, since each way has to
  // refuse it by itself.
  const raise = { inviteeRole: linkTo('_roles', 'owner') }
  expect((await admin.call('PATCH', `/${place}`, raise)).status).toBe(401)
  await expect(update(ref(admin.database, place), raise)).rejects.toThrow('PERMISSION_DENIED')
  // An unknown role is a faulty input, hence 400, and not a matter of rights.
  expect((await admin.call('PATCH', `/${place}`, { inviteeRole: { id: 'king' } })).status).toBe(400)

  // Raising is allowed up to one's own role: the admin may go from user to admin, and only the
  // owner on to owner.
  await update(ref(admin.database, place), { inviteeRole: linkTo('_roles', 'admin') })
  expect((await owner.call('PATCH', `/${place}`, raise)).status).toBe(200)
  expect(server.read(`${place}/inviteeRole/id`)).toBe('owner')
})

test('an invitation to a higher role can not be turned to oneself', async () => {
  const { inviteId } = await invite(owner, 'owner', 'partner@example.com')
  const place = `organization-invites/${inviteId}`
  // With their own address in it, the admin could accept an invitation to a role above theirs.
  const turn = { inviteeEmail: admin.email }
  expect((await admin.call('PATCH', `/${place}`, turn)).status).toBe(401)
  await expect(update(ref(admin.database, place), turn)).rejects.toThrow('PERMISSION_DENIED')
  // The admin can read what is kept about the invitation, so the code of the letter must not be
  // found there: it would serve as well as the letter.
  const around = await get(ref(admin.database, `organization-invites-meta/${inviteId}`))
  // Each letter is a link that ends in its code; `at(-1)` takes the newest.
  const code = server.mailTo('partner@example.com').at(-1)?.split('/').pop()
  expect(JSON.stringify(around)).not.toContain(code)
})

test('a member who accepts an invitation keeps the stronger role', async () => {
  await invite(owner, 'user', owner.email)
  await owner.acceptInvitation()
  expect(roleOf(owner)).toBe('owner')
  // In the other direction the role does rise. From here on the admin has the role of owner, also
  // in the tests below.
  await invite(owner, 'owner', admin.email)
  await admin.acceptInvitation()
  expect(roleOf(admin)).toBe('owner')
})

test('an account with the address alone has no invitation: that takes the letter', async () => {
  const { inviteId } = await invite(owner, 'user', admin.email)
  // The entry for the user appears only once the code of the letter has been acknowledged.
  expect(server.read(`user-invites/${inviteId}`)).toBeNull()
})

test('whoever is invited by the address of the one contact who has it becomes that contact', async () => {
  // The capital K is deliberate: addresses have to match whatever their case.
  const kim = { name: 'Kim', email: 'Kim@example.com', organization: inOrg(org) }
  // Each guest signs up with an address of their own, which is not the invited one. So a match can
  // only come from the address in the invitation, and `corrected` changes that before the guest
  // accepts.
  const join = async (name: string, address: string, corrected?: string) => {
    const { uid, email, password } = await server.signUp(name)
    const guest = await enter(server, email, password)
    const { inviteId } = await invite(owner, 'user', address)
    const place = `/organization-invites/${inviteId}`
    if (corrected) await owner.call('PATCH', place, { inviteeEmail: corrected })
    // The letter went to the first address, so its code is looked up there even after a
    // correction.
    const code = server.mailTo(address).at(-1)?.split('/').pop()
    await guest.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
    await guest.command('organizations/invites/response', { inviteId, status: 'accepted' })
    await guest.close()
    return uid
  }
  const isFree = () => server.read('personnel/kim/user') === null

  // Two contacts now share one address but for its case, so neither may be chosen for the first
  // guest.
  server.write({ 'personnel/kim': kim, 'personnel/namesake': { ...kim, email: 'kim@example.com' } })
  await join('Which One', 'kim@example.com')
  server.write({ 'personnel/namesake': null })
  // Only one contact is left with the address, but the invitation was corrected to another before
  // it was accepted, so Kim must stay free.
  await join('Somebody Else', 'kim@example.com', 'somebody.else@example.com')
  expect(isFree()).toBe(true)
  // This time one contact has the address and the invitation keeps it; the capital E must not
  // prevent the match.
  const uid = await join('Kim Himself', 'kim@Example.com')
  expect(server.read('personnel/kim')).toMatchObject({ name: 'Kim', user: { id: uid } })
})

test.each(['rejected', 'cancelled'])(
  'the letter of an invitation that is %s leads nowhere',
  async (status) => {
    // The status is part of the name, so that the two runs sign up different people.
    const { email, password } = await server.signUp(`Kit ${status}`)
    const kit = await enter(server, email, password)
    const { inviteId } = await invite(owner, 'user', email)
    const code = server.mailTo(email).at(-1)?.split('/').pop()
    const follow = () => kit.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
    // The letter works once while the invitation is open, so the 404 below comes from its end and
    // not from a wrong code.
    await follow()
    if (status === 'cancelled') {
      await owner.command('organizations/invites/cancelled', { inviteId })
      // Kit still has the invitation on screen and accepts too late; the answer tells that it was
      // cancelled.
      const late = { id: inviteId, selectedAction: 'accept' }
      expect((await kit.call('POST', '/user-todo-messages/_sync', late)).body).toMatchObject({
        type: 'invite_cancelled',
      })
    } else await kit.command('organizations/invites/response', { inviteId, status })
    expect((await follow()).status).toBe(404)
    expect(server.read(`organization-invite-access-codes/${code}`)).toBeNull()
    await kit.close()
  },
)

test('a letter that has run out brings one new letter, however often it is asked for at once', async () => {
  const email = 'late@example.com'
  await invite(owner, 'user', email)
  const code = server.mailTo(email).at(-1)?.split('/').pop()
  const place = `organization-invite-access-codes/${code}`
  // Eight days back, in milliseconds: 8 × 24 × 3,600,000 = 691,200,000.
  const longAgo = Date.now() - 8 * 24 * 3600_000
  server.write({ [`${place}/expires`]: longAgo, [`${place}/dateCreated`]: longAgo })
  const ask = () => owner.call('PUT', `/organization-invite-code-refresh/${code}`)
  // The second request uses the same old code and also gets 200, but no further letter is sent for
  // it.
  expect([(await ask()).status, (await ask()).status]).toEqual([200, 200])
  // The first letter is the expired one and `next` its replacement; `more` would hold any sent
  // twice.
  const [, next, ...more] = server.mailTo(email).map((letter) => letter.split('/').pop())
  expect(more).toEqual([])
  // Once the replacement is old as well, the first code brings another letter, which makes three.
  server.write({ [`organization-invite-access-codes/${next}/dateCreated`]: longAgo })
  await ask()
  expect(server.mailTo(email)).toHaveLength(3)
})

test('an invitation that is over is neither sent again, cancelled nor changed', async () => {
  const { inviteId } = await invite(owner, 'user')
  const act = (command: string) => owner.command(`organizations/invites/${command}`, { inviteId })
  // While the invitation is open, sending it again works; this shows that the 400s below come from
  // its status.
  expect((await act('resend')).statusCode).toBe(200)
  // Written straight into the store, which spares a guest who would have to accept it.
  server.write({ [`organization-invites/${inviteId}/status`]: 'accepted' })
  for (const command of ['resend', 'cancelled']) expect((await act(command)).statusCode).toBe(400)
  const place = `organization-invites/${inviteId}`
  const change = { inviteeName: 'Somebody else' }
  expect((await owner.call('PATCH', `/${place}`, change)).status).toBe(400)
  await expect(update(ref(owner.database, place), change)).rejects.toThrow('PERMISSION_DENIED')
  expect(server.read(place)).toMatchObject({ status: 'accepted' })
  // Neither way of changing it may have left the name behind.
  expect(server.read(`${place}/inviteeName`)).toBeNull()
})

test('an invitation that somebody has used stays theirs, whoever else has its letter', async () => {
  const guests: TestMember[] = []
  for (const name of ['Bo Berg', 'Cy Roe']) {
    const { email, password } = await server.signUp(name)
    guests.push(await enter(server, email, password))
  }
  const [first, second] = guests as [TestMember, TestMember]
  const { inviteId } = await invite(owner, 'user', first.email)
  const code = server.mailTo(first.email).at(-1)?.split('/').pop()
  const acknowledge = async ({ call }: TestMember) =>
    (await call('PUT', `/organization-invite-codes/${code}/acknowledge`)).body as typeof answer
  const answer = { inviteId }
  expect(await first.acceptInvitation()).toMatchObject({ organizationId: org })
  // Opening the letter again after accepting leads its user to the same invitation.
  expect(await acknowledge(first)).toEqual(answer)
  // The second guest gets an entry of their own under another id, already accepted and read, so
  // there is nothing left for them to answer.
  const seen = await acknowledge(second)
  expect(server.read(`user-invites/${seen.inviteId}`)).toMatchObject({
    user: { id: second.uid },
    status: 'accepted',
    isRead: true,
  })
  // The entry of the first guest must not have been passed on to the second.
  expect(server.read(`user-invites/${inviteId}`)).toMatchObject({
    user: { id: first.uid },
    status: 'accepted',
  })
  for (const { close } of guests) await close()
})

test('a member who opens the letter of somebody else leaves the invitation to them', async () => {
  const { inviteId } = await invite(owner, 'user', 'dee@example.com')
  const code = server.mailTo('dee@example.com').at(-1)?.split('/').pop()
  // The admin is a member already, so opening the letter gives them an entry of their own instead
  // of the invitation itself.
  const { body } = await admin.call('PUT', `/organization-invite-codes/${code}/acknowledge`)
  const seen = (body as { inviteId: string }).inviteId
  expect(server.read(`user-invites/${seen}`)).toMatchObject({
    user: { id: admin.uid },
    organization: { id: org },
    isRead: true,
  })
  // The id of that entry is no invitation, so rejecting it finds nothing and can't end the
  // invitation meant for somebody else.
  const answer = { inviteId: seen, status: 'rejected' }
  expect(await admin.command('organizations/invites/response', answer)).toMatchObject({
    statusCode: 404,
  })
  expect(server.read(`organization-invites/${inviteId}/status`)).toBe('email_sent')
  // The real invitation is still tied to no user, so the one it was sent to can take it up.
  expect(server.read(`user-invites/${inviteId}`)).toBeNull()
})

test('a contact becomes one member only, though two were invited as it', async () => {
  const contact = server.idOf('personnel', 'Aiko Tanabe')
  // Both are invited as the same contact before either accepts, so the choice falls only on
  // acceptance.
  const guests: TestMember[] = []
  for (const name of ['Aiko Tanabe', 'Eve Stone']) {
    const { email, password } = await server.signUp(name)
    guests.push(await enter(server, email, password))
    await invite(owner, 'user', email, contact)
  }
  for (const guest of guests)
    expect(await guest.acceptInvitation()).toMatchObject({ organizationId: org })
  // Whoever accepts first becomes the contact; the second still joins as a user, but without
  // taking it over.
  expect(server.read(`personnel/${contact}/user/id`)).toBe(guests[0]?.uid)
  expect(guests.map(roleOf)).toEqual(['user', 'user'])
  for (const { close } of guests) await close()
})

test('a deleted organization leaves no name, address or entry behind', async () => {
  // An open invitation makes sure that there is a letter code and an address to clear away.
  await invite(owner, 'user', 'bea@example.com')
  expect((await owner.call('DELETE', `/organizations/${org}`)).status).toBe(200)
  // As one text, the remains can be searched for traces at any depth, in keys as well as in
  // values.
  const left = JSON.stringify(
    [
      'organization-invite-access-codes',
      'organization-invites',
      'user-invites',
      `organizations-meta/${org}`,
    ].map(server.read),
  )
  for (const trace of [org, 'Calder Valley', 'bea@example.com']) expect(left).not.toContain(trace)
  expect(JSON.stringify(server.read('users-meta'))).not.toContain(org)
  // The other member must lose the organization from their list too, not only the owner who
  // deleted it.
  expect((await admin.call('GET', `/users/${admin.uid}/organizations`)).body).toMatchObject({
    total: 0,
  })
})
