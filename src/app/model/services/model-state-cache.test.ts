/*
 * Checks which answers the cache keeps: a refusal and a missing model are asked for again, a found
 * one is not.
 */
import { expect, it, vi } from 'vitest'
import { ModelStateCache } from './model-state-cache'

it('reads a stored model once, and anew what it could not have', async () => {
  const failure = new Error('refused')
  const report = vi.fn()
  const read = vi
    .fn()
    .mockRejectedValueOnce(failure)
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce({ organization: 'o1', project: '', asset: 'a1' })
  const cache = new ModelStateCache({ read }, report)

  expect(await cache.getState('shared/link')).toBeUndefined()
  expect(report).toHaveBeenCalledWith(failure, 'Failed to retrieve app state')
  expect(await cache.getState('shared/link')).toBeNull()
  const state = await cache.getState('shared/link')
  // The empty project gives no link at all.
  expect(state).toEqual({
    organization: { id: 'o1', collection: 'organizations' },
    asset: { id: 'a1', collection: 'assets' },
  })
  expect(await cache.getState('shared/link')).toBe(state)
  // Refusal, null and ids took one read each; the fourth call took none.
  expect(read).toHaveBeenCalledTimes(3)
})
