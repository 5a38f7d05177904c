// @vitest-environment node
import { expect, test } from 'vitest'
import { enterAs } from '../test-member'
import { startTestServer } from '../test-server'

test('whoever reports is seen by their colleagues, who hear of it', async () => {
  const server = await startTestServer({ hasSampleData: true })
  const [member, colleague] = [await enterAs(server, 'user'), await enterAs(server, 'admin')]
  const org = server.idOf('organizations', 'Calder Valley Field Services')
  // Looks the member up through the colleague's list, so that the test sees what others are shown
  // and not just what is stored.
  const find = async () => {
    const { body } = await colleague.call('GET', `/organizations/${org}/people?pageSize=100`)
    const { list } = body as { list: Record<string, { name: string; ETag: string }> }
    return Object.values(list).find(({ name }) => name === 'Jonah Whitfield')
  }
  const report = (isActive: boolean) => member.call('POST', '/users/presence', { isActive })
  const channel = () => Number(server.read(`organizations-meta/${org}/channels/people`))

  const [before, heard] = [await find(), channel()]
  // A report of false still counts as a sign of life: it sets lastSeen but leaves lastOnline
  // alone.
  expect((await report(false)).status).toBe(200)
  const away = await find()
  expect(away).toMatchObject({ lastSeen: expect.any(Number) })
  expect(away).not.toHaveProperty('lastOnline')
  // A new ETag and a higher channel number are how other clients learn that the copy they hold is
  // out of date.
  expect(away?.ETag).not.toBe(before?.ETag)
  expect(channel()).toBeGreaterThan(heard)
  await report(true)
  expect(await find()).toMatchObject({ lastOnline: expect.any(Number) })
  // The member's own person has their uid as its id, unlike the profiles they have in
  // organizations.
  const person = server.read(`personnel/${member.uid}`) as Record<string, number>
  expect(person).toMatchObject({ lastOnline: expect.any(Number) })

  // Where they join, they are there from the start.
  const { organizationId } = await member.command('organizations/create', { name: 'Own company' })
  const aliases = server.read(`personnel-meta/${member.uid}/links/aliases`) as object
  // Aliases map each profile to its organization, so the new company's id leads to the profile
  // made for it.
  const [profile] = Object.entries(aliases).find(([, org]) => org === organizationId) ?? []
  const { lastOnline, lastSeen } = person
  // No report came in between: the new profile starts with both times of the person.
  expect(server.read(`personnel/${profile}`)).toMatchObject({ lastOnline, lastSeen })

  await Promise.all([member.close(), colleague.close()])
  await server.stop()
})
