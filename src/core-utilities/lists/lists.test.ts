/*
 * Checks the list helpers through the folder's index: which records a filter keeps, how two maps
 * are merged and marked, and that refilling keeps the same array.
 */
import { describe, expect, it } from 'vitest'
import {
  abbreviate,
  combineLists,
  filterByProperty,
  filterWithToString,
  nameSome,
  replaceArrayContents,
} from '.'

describe('filters', () => {
  const roof = { name: 'Roof', toString: () => 'Roof, north' }
  // The string and null are no records and so match nothing, even though 'roof' contains the query
  // 'oo'.
  const list = [roof, { name: 0 }, 'roof', null]

  it('keep the records whose text contains the query', () => {
    expect(filterWithToString(list, 'NORTH')).toEqual([roof])
    expect(filterByProperty('name')(list, 'oo')).toEqual([roof])
    expect(filterByProperty('name')(list, '0')).toEqual([])
  })

  it('find an accent that is stored as a sign of its own', () => {
    // Here the accent is a separate combining sign after the e, while the query has one
    // precomposed letter; toSearchText has to make them equal.
    const person = { name: 'Jose\u0301 Ruiz' }
    expect(filterByProperty('name')([person, roof], 'JOS\u00c9')).toEqual([person])
  })

  it.each(['', undefined, 7])('give the list itself for the query %j', (query) => {
    expect(filterWithToString(list, query)).toBe(list)
  })
})

it('combines two maps of records into one marked list', () => {
  // The number under `y` is no record and is left out.
  expect(combineLists({ x: { n: 1 }, y: 3 }, { z: {} })).toEqual([
    { n: 1, $id: 'x', isPrivate: false },
    { $id: 'z', isPrivate: true },
  ])
  expect(combineLists(null, undefined)).toEqual([])
})

it('abbreviates names', () => {
  expect(['maria', '🚧 Night works', '', 42].map(abbreviate)).toEqual(['M', '🚧', '', undefined])
})

describe('replaceArrayContents', () => {
  it('refills the same list, even from itself', () => {
    const list = [1, 2, 3]
    replaceArrayContents(list, list, 2)
    expect(list).toEqual([1, 2])
    replaceArrayContents(list, { a: 8, b: 9 }, 1)
    expect(list).toEqual([8])
  })

  it('refuses anything but lists and records', () => {
    expect(() => replaceArrayContents([], 'text' as never)).toThrow(
      "replaceArrayContents requires 2 arguments! The first must be an array. The second must be an array or object. Received 'object and string",
    )
  })
})

it('names a few of many', () => {
  // Spreading turns each string into a list of letters. Six names are written out, but seven give
  // five and '2 more'.
  expect(['ABC', 'ABCDEF', 'ABCDEFG'].map((names) => nameSome([...names]))).toEqual([
    'A, B and C',
    'A, B, C, D, E and F',
    'A, B, C, D, E and 2 more',
  ])
})
