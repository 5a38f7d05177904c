import { expect, it } from 'vitest'
import { isDecided } from './decided-status'

it.each([
  ['submitted', 'submitted', false],
  ['submitted', 'approved', true],
  ['in_progress', 'pending', true],
  // Work that begins with its first photo.
  ['pending', 'in_progress', false],
  ['pending', 'submitted', true],
  ['submitted', 'has_rejection', true],
  // The last rejection within the work has gone.
  ['has_rejection', 'submitted', false],
  ['has_rejection', 'pending', false],
  ['has_rejections', 'in_progress', false],
  ['has_rejection', 'rejected', true],
  ['has_rejection', 'approved', true],
  ['has_rejections', 'complete', true],
])('from %s to %s somebody has decided: %s', (former, status, expected) =>
  expect(isDecided(former, status)).toBe(expected),
)
