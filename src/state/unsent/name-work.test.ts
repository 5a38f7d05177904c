/*
 * Checks the choice of sentence with a `$translate` that gives back the key: the stored photo
 * waits, the unstored edit is unsent, and one unstored piece among two decides for both.
 */
import { expect, it } from 'vitest'
import { tellWaiting } from './name-work'
import type { UnsentWork } from './unsent-work'

const $translate = { text: (key: string) => key } as Parameters<typeof tellWaiting>[1]
const photo: UnsentWork = { kind: 'photo', id: '1', userId: 'ann', status: 'waiting' }
const edit: UnsentWork = { ...photo, kind: 'edit', isUnstored: true }

it('says that work waits on the device only where the device holds all of it', () => {
  const told = [[photo], [edit], [photo, edit]].map((work) => tellWaiting(work, $translate))
  expect(told).toEqual(['unsent.waits.one.label', 'unsent.one.message', 'unsent.other.message'])
})
