/*
 * Checks invitations at two levels: the plain request and its validation, then stored invitations
 * against a sample app with its own server. `invite` goes the whole way of creating, validating
 * and sending, and reads the access code from the letter. The app is started once for all the
 * tests, so different addresses keep their letters apart.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { createInvite, validateInvite } from './invite-request'

let app: SampleApp

beforeAll(async () => {
  // The real `fetch` is taken before the stub replaces it; otherwise the stub would call itself
  // without end.
  const { fetch } = globalThis
  app = await startSampleApp()
  vi.stubGlobal('fetch', (url: string, init: RequestInit) =>
    fetch(url.replace(location.origin, app.server.url), init),
  )
  // Vitest runs a function returned from `beforeAll` as teardown after the last test.
  return app.stop
})

/** An invitation of the sample organization to someone new. */
const invite = async (inviteeEmail: string) => {
  const Invite = app.get('OrganizationInviteDomain')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  // `Object.assign` fills the same object; a spread copy would lose the hidden `$errors` and text
  // form.
  const request = Object.assign(Invite.createInvite(), { inviteeEmail, organization })
  expect(Invite.validateInvite(request)).toBe(true)
  const { inviteId } = (await Invite.send(request)) as { inviteId: string }
  const [letter = ''] = app.server.mailTo(inviteeEmail)
  // The code is whatever follows the last slash of the letter.
  return { record: await Invite.$get(inviteId), inviteId, code: letter.split('/').pop() as string }
}

describe('what an invitation is made from', () => {
  const good = { inviteeEmail: 'ada@example.com', organization: 'o1' }

  it('starts with what is known of a contact', () => {
    const request = createInvite({ $id: 'p1', name: 'Ada', email: null })
    // The spread copies enumerable properties only, so the hidden ones stay out of the comparison.
    expect({ ...request }).toEqual({
      inviteeEmail: '',
      inviteeName: 'Ada',
      inviteeRole: { id: 'user', collection: '_roles' },
      inviteeAlias: 'p1',
      organization: '',
    })
    expect(String(request)).toBe('Ada')
    // With neither name nor address, the text form is the empty address.
    expect(String(createInvite())).toBe('')
  })

  it.each([
    [{}, []],
    [{ inviteeEmail: '' }, ['default.blank.message']],
    [{ inviteeEmail: 'ada@example' }, ['default.invalid.email.message']],
    [{ inviteeEmail: `${'a'.repeat(117)}@example.com` }, ['default.invalid.size.message']],
    [{ inviteeName: 'a'.repeat(65) }, ['default.invalid.size.message']],
    [{ inviteeRole: { id: 'king', collection: '_roles' } }, ['default.not.inlist.message']],
    [{ organization: '' }, ['default.blank.message']],
  ])('with %j it has the errors %j', (change, errors) => {
    // A row changes at most one field, so its error comes from that field. The long address has
    // 117 + 12 = 129 characters, one over the limit of 128, and the long name 65 against 64.
    const request = Object.assign(createInvite(), good, change)
    expect(validateInvite(request)).toBe(errors.length === 0)
    expect(request.$errors.map(({ defaultCode }) => defaultCode)).toEqual(errors)
  })
})

describe('an invitation', () => {
  it('can be changed after it was sent, sent again, withdrawn and deleted', async () => {
    const { record, inviteId } = await invite('ada@example.com')
    const stored = () => app.server.read(`organization-invites/${inviteId}`)
    if (!record) throw new Error('There is no invitation')
    record.inviteeName = 'Ada'
    await record.$save()
    expect(stored()).toMatchObject({ inviteeName: 'Ada', status: 'email_sent' })
    await record.resend()
    // One letter from the first sending and one from `resend`.
    expect(app.server.mailTo('ada@example.com')).toHaveLength(2)
    await record.cancel()
    expect(stored()).toMatchObject({ status: 'cancelled' })
    await record.$delete()
    expect(stored()).toBeNull()
  })

  it('is found by its code for as long as the server knows it', async () => {
    const { code, record } = await invite('bob@example.com')
    const AccessCode = app.get('OrganizationInviteAccessCodeDomain')
    // The added dot damages the code, which must give null and not an error.
    expect(await AccessCode.$get(`${code}.`)).toBeNull()
    const found = await AccessCode.$get(code)
    expect(found).toMatchObject({ inviterName: 'Ines Okafor' })
    await found?.requestNewCode()
    expect(app.server.mailTo('bob@example.com')).toHaveLength(2)
    await record?.cancel()
    // Polled, as the code need not be gone at the moment `cancel` resolves.
    await expect.poll(() => AccessCode.$get(code)).toBeNull()
    await expect(AccessCode.requestNewCode(code)).rejects.toMatchObject({ statusCode: 404 })
  })
})
