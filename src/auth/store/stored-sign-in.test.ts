/*
 * Checks that a newer Firebase token in async storage wins over the older one in local storage,
 * and that the other kept entries follow it.
 */
import { expect, it, vi } from 'vitest'
import { asyncStorage } from '~/core-utilities/storage'

vi.mock('~/platform/indexed-store', async () => (await import('./memory-stores')).memoryStores())

const makeToken = (iat: number, uid: string) => `e30.${btoa(JSON.stringify({ iat, uid }))}.s`

it('a device that went down right after a sign-in wakes up with that member', async () => {
  const earlier = { firebase_token: makeToken(1, 'ann'), token: 'of Ann', refresh_token: 'of Ann' }
  for (const [key, value] of Object.entries(earlier))
    localStorage.setItem(key, JSON.stringify(value))
  await asyncStorage.setItem('firebase_token', makeToken(2, 'bo'))
  await asyncStorage.setItem('token', 'of Bo')

  // Imported only now, because the module compares the two copies once, while it loads; both
  // stores have to be filled before that.
  const { findDeviceOwner, loadSignIn } = await import('./stored-sign-in')
  expect(await findDeviceOwner()).toBe('bo')
  expect(await loadSignIn()).toMatchObject({ token: 'of Bo' })
  expect(localStorage.getItem('refresh_token')).toBeNull()
})
