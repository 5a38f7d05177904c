// @vitest-environment node
import { existsSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

it('ARCHITECTURE.md names only what is there', () => {
  const text = readFileSync('ARCHITECTURE.md', 'utf8')
  const paths = [...text.matchAll(/`((?:src|services)\/[^`]*)`/g)].map(([, path]) => `${path}`)
  // Guards the check below, which would pass with no paths at all if the pattern stopped matching.
  expect(paths.length).toBeGreaterThan(20)
  expect(paths.filter((path) => !existsSync(path))).toEqual([])
})
