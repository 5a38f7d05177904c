// @vitest-environment node
import { expect, test } from 'vitest'
import { Store } from '../../data/store'
import { type Collection, everyone, linkTo } from '..'
import { Model } from '../model'
import { ModelUpkeep } from './upkeep'

const rights = { read: everyone, create: everyone, update: everyone, delete: everyone }

/**
 * Shelves stand below rooms by a plain id and books below shelves by a link, so deleting a room
 * has two levels to go through.
 */
const shelves: Collection = {
  name: 'shelves',
  fields: { room: { type: 'id', to: 'rooms' } },
  rights,
  belongsTo: [{ link: 'room', list: 'shelves' }],
}
const books: Collection = {
  name: 'books',
  fields: { shelf: { type: 'link', to: 'shelves' }, isLent: { type: 'boolean' } },
  rights,
  belongsTo: [
    { link: 'shelf', list: 'books', counts: ({ isLent }) => ['all', isLent ? 'lent' : 'there'] },
  ],
  mutual: [{ list: 'readers', with: 'readers', theirList: 'books' }],
}
const plain = (name: string): Collection => ({ name, fields: {}, rights })

test('what follows from a record is kept, whoever writes it', () => {
  const model = new Model([{ collections: [plain('rooms'), shelves, books, plain('readers')] }])
  const store = new Store(undefined, undefined, new ModelUpkeep(model))
  const write = (changes: Record<string, unknown>) => store.write(Object.entries(changes))
  const figures = (shelf: string) => store.read(`shelves-metrics/${shelf}/data`)

  write({ 'rooms/r': { size: 3 }, 'shelves/a': { room: 'r' }, 'shelves/b': { room: 'r' } })
  const book = { title: 'Masts', shelf: linkTo('shelves', 'a') }
  // Read before the books are written: those writes name no room, and this mark moves only because
  // changed figures announce the shelf to the room that lists it.
  const before = Number(store.read('rooms-meta/r/channels/shelves'))
  write({ 'books/1': book, 'books/2': { ...book, isLent: true } })
  expect(figures('a')).toEqual({ all: 2, there: 1, lent: 1 })
  // The room's shelves look different now.
  expect(store.read('rooms-meta/r/channels/shelves')).toBeGreaterThan(before)

  // Book 1 moves from a to b, and book 2 stays on a but turns from lent to there.
  write({ 'books/1/shelf/id': 'b', 'books/2/isLent': null })
  // For a, all goes 2 - 1 = 1, there 1 - 1 + 1 = 1 and lent 1 - 1 = 0. A figure that has fallen to
  // zero stays, while b never had a lent one.
  expect([figures('a'), figures('b')]).toEqual([
    { all: 1, there: 1, lent: 0 },
    { all: 1, there: 1 },
  ])

  write({ 'readers/x': { name: 'Ada' }, 'books-meta/2/links/readers/x': true })
  // Reader x lists both books, but only book 2 lists x in return.
  write({ 'readers-meta/x/links/books': { 1: true, 2: true } })
  write({ 'rooms/r': null })
  for (const gone of ['shelves', 'shelves-meta', 'shelves-metrics', 'books', 'books-meta'])
    expect([gone, store.read(gone)]).toEqual([gone, null])
  // The entry for book 2 was found through that book's own list; the one-sided entry for book 1
  // stays.
  expect(store.read('readers-meta/x/links/books')).toEqual({ 1: true })
})
