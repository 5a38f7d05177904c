/*
 * Reads the same facts from two kinds of record: an instance with `$id` and `$class`, and a plain
 * record with `id` and `collection`. The fixtures are shared by the tests, which only read them.
 */
import { describe, expect, it } from 'vitest'
import { getAsLink, getAsString, getCollection, getId, getKey, getLink, getLinkId } from './links'

class Task {
  $id = 't1'
  $class = { COLLECTION: 'tasks' }
  /**
   * Must lose against `$class.COLLECTION`, so getCollection gives 'tasks' for the instance.
   */
  collection = 'ignored'
  $getLink = (field: string) => ({ id: field, collection: 'people' })
  toString = () => 'Fix the roof'
}

const instance = new Task()
const plain = { id: 'a1', collection: 'assets', name: 'Roof', owner: { id: 'o1', collection: 'x' } }
const nobody = { id: null, collection: null }

describe('a record of either kind', () => {
  // After the function come the results for the instance, the plain record, null and an empty
  // object, in the order of the list mapped below.
  it.each([
    ['getId', getId, 't1', 'a1', null, undefined],
    ['getKey', getKey, 't1', 'a1', null, undefined],
    ['getCollection', getCollection, 'tasks', 'assets', null, undefined],
    ['getAsString', getAsString, 'Fix the roof', 'Roof', null, null],
    [
      'getAsLink',
      getAsLink,
      { id: 't1', collection: 'tasks' },
      { id: 'a1', collection: 'assets' },
      null,
      {},
    ],
  ])('is read by %s', (_name, read: (record: unknown) => unknown, ...expected) => {
    expect([instance, plain, null, {}].map((record) => read(record))).toEqual(expected)
    for (const missing of [undefined, false, 0, '']) expect(read(missing)).toBeNull()
  })

  it('prefers a stored id, and stands in lists under its temporary key', () => {
    expect(getId({ id: 'a', $id: 'b' })).toBe('a')
    expect(getId({ id: '', $id: 'b' })).toBe('b')
    // An own `tempId` decides even when it is null; the id 'a' is not used in its place.
    expect(getKey({ id: 'a', tempId: null })).toBeNull()
  })

  it('gives its links', () => {
    expect(getLink(instance, 'author')).toEqual({ id: 'author', collection: 'people' })
    expect(getLink(plain, 'owner')).toBe(plain.owner)
    // A record without the field gives a link of nulls, whereas something that is no record gives
    // null itself.
    expect([getLink(plain, 'none'), getLink('text', 'owner')]).toEqual([nobody, null])
    expect([getLinkId(plain, 'owner'), getLinkId(plain, 'none'), getLinkId(null, 'x')]).toEqual([
      'o1',
      null,
      null,
    ])
  })

  it('shows the member or the text that is asked for', () => {
    expect(getAsString(plain, ({ name }) => name.toUpperCase())).toBe('ROOF')
    expect([getAsString(plain, 'id'), getAsString(plain, null)]).toEqual(['a1', null])
    expect(getAsString(instance, 'id')).toBe('Fix the roof')
  })
})
