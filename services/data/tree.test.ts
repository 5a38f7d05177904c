// @vitest-environment node
import { expect, test } from 'vitest'
import { Tree } from './tree'

test('a list of many thousands goes one by one as fast as it came, and comes back', () => {
  const tree = new Tree()
  const paths = Array.from({ length: 20_000 }, (_, index) => `meta/links/${index}`)
  for (const path of paths) tree.set(path, true)
  const undo = paths.map((path) => tree.set(path, null))
  // The last removal leaves "links" empty and then "meta", and set drops both.
  expect(tree.get('meta')).toBeNull()
  // Starts with the last entry removed, whose path brings both parents back.
  for (const [path, value] of undo.reverse()) tree.set(path, value)
  expect(Object.keys(tree.get('meta/links') ?? {})).toHaveLength(20_000)
})
