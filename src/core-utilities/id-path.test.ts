/*
 * Checks that idPath encodes separators inside an id and throws for parts that are empty, missing
 * or made of dots that lead elsewhere.
 */
import { expect, it } from 'vitest'
import { idPath } from './id-path'

it('keeps every id one part of the path', () => {
  expect(idPath('projects', '../a b?c#d', 'status')).toBe('projects/..%2Fa%20b%3Fc%23d/status')
  expect(idPath('...')).toBe('...')
})

it.each(['.', '..', '', null, undefined])('refuses %j, which names no record', (id) => {
  expect(() => idPath('projects', id)).toThrow('is not an id')
})
