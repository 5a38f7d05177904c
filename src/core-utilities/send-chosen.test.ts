/*
 * Checks that ids go out in one call, and singly only after a refusal. The fake `send` throws
 * before it stores anything, so a refused call leaves nothing behind.
 */
import { expect, it, vi } from 'vitest'
import { sendChosen } from './send-chosen'

const GONE = { statusCode: 404, code: 'failure.gone.message' }

const build = (gone: string[], failure: object = GONE) => {
  const stored = new Set<string>()
  const send = vi.fn(async (ids: string[]) => {
    if (ids.some((id) => gone.includes(id))) throw failure
    for (const id of ids) stored.add(id)
  })
  return { stored, send }
}

// One call for all three, then one for each: 1 + 3 = 4, however many are gone.
it.each([
  [[], 1, []],
  [['b'], 4, ['b']],
  [['a', 'b', 'c'], 4, ['a', 'b', 'c']],
])('stores all but %j of what was chosen together', async (gone, calls, refused) => {
  const { stored, send } = build(gone)
  const refusals = await sendChosen(['a', 'b', 'c'], send)
  expect(refusals).toEqual(refused.map((id) => ({ id, error: GONE })))
  expect([...stored]).toEqual(['a', 'b', 'c'].filter((id) => !gone.includes(id)))
  expect(send).toHaveBeenCalledTimes(calls)
})

// A failure that is no refusal is thrown on unchanged.
it('does not try each one where the server was out of reach', async () => {
  const failure = { status: 0 }
  const { send } = build(['a'], failure)
  await expect(sendChosen(['a', 'b'], send)).rejects.toBe(failure)
  expect(send).toHaveBeenCalledOnce()
})
