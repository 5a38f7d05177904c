/*
 * Plays through a map that is asked for too early: the key is refused, the member signs in, and
 * the request made before has to be fulfilled after all. The maps service is real, while the
 * library and the source of the key are replaced.
 */
import { expect, it, vi } from 'vitest'
import { buildMapsService } from '~/core-utilities/location/maps-service'
import { loadMaps } from '~/platform/maps'
import { buildTestStore } from '~/state/epics/test-store'
import { firebaseAuthSuccess } from '~/state/session-actions'
import { onMapsAllowed } from './maps-on-sign-in'

vi.mock('~/platform/maps')

it('maps that a dialog asked for before the member was signed in come after that', async () => {
  const library = {} as Awaited<ReturnType<typeof loadMaps>>
  vi.mocked(loadMaps).mockResolvedValue(library)
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // The first read of the key is refused, as without a session; later ones succeed.
  const $getKeyChain = vi.fn().mockRejectedValueOnce(new Error('permission_denied'))
  $getKeyChain.mockResolvedValue({ googleMaps: 'key' })
  const MapsService = buildMapsService({ online: true } as never, { $getKeyChain } as never)
  const { dispatch } = buildTestStore(() => ({}), [onMapsAllowed], { MapsService })
  const maps = MapsService.mapLoaded()
  // Makes sure that the refusal has happened before the sign-in, or the test could pass without
  // any second attempt.
  await expect($getKeyChain.mock.results[0]?.value).rejects.toThrow()
  dispatch(firebaseAuthSuccess('u1'))
  expect(await maps).toBe(library)
})
