/*
 * Checks the preferences of a user against the sample app: the last organization through the
 * static methods, and the notification settings through a record that is already loaded.
 */
import { expect, it, vi } from 'vitest'
import { startSampleApp } from '~/app/model/test-app'

it("remembers a user's last organization", async () => {
  const { get, server, userId, stop } = await startSampleApp()
  const Preference = get('UserPreferenceDomain')
  const stored = () => server.read(`user-preferences/${userId}/lastOrganization`)

  expect(await Preference.getLastOrgId(userId)).toBeNull()
  await Preference.setLastOrgId(userId, 'o1')
  expect(await Preference.getLastOrgId(userId)).toBe('o1')
  // The whole link is stored, although getLastOrgId gives back the id alone.
  expect(stored()).toEqual({ id: 'o1', collection: 'organizations' })

  expect(await Preference.setLastOrgId(null, 'o2')).toBeNull()
  await Preference.setLastOrgId(userId, null)
  expect(stored()).toBeNull()
  await stop()
})

it('the preferences of a new member follow what is stored later', async () => {
  const { get, server, userId, stop } = await startSampleApp()
  const user = await get('UserDomain').$get(userId)
  const preferences = await user?.$getPreferences()
  const notifications = { email: { enabled: true } }
  // The field is kept as JSON text, so a string is written here, and the record loaded before this
  // write should then show the parsed object.
  server.write({ [`user-preferences/${userId}/notifications`]: JSON.stringify(notifications) })
  await vi.waitFor(() => expect(preferences?.notifications).toEqual(notifications))
  await stop()
})
