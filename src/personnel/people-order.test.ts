import { expect, it } from 'vitest'
import { groupByType, peopleComparator } from './people-order'

const person = (name: string) => ({ collection: 'personnel', name })
const team = (name: string, namePlural?: string) => ({
  collection: 'teams',
  name,
  type: namePlural ? { namePlural } : null,
})

it('puts teams first, type by type, and counts as people do', () => {
  const people = [
    person('item 10'),
    team('Two', 'Squads'),
    person('Item 9'),
    team('Alone'),
    team('b', 'Crews'),
    team('c', 'crews'),
    team('A', 'Crews'),
    team('a', 'crews'),
  ]
  const sorted = people.toSorted(peopleComparator).map(({ name }) => name)
  expect(sorted).toEqual(['A', 'b', 'a', 'c', 'Alone', 'Two', 'Item 9', 'item 10'])
})

it('puts a header above each kind', () => {
  const type = (namePlural: string) => ({ id: namePlural, name: namePlural, namePlural })
  const rows = groupByType([
    { id: 'a', collection: 'teams', name: 'A', type: type('Crews') },
    { id: 'b', collection: 'teams', name: 'B', type: type('Crews') },
    { id: 'c', collection: 'teams', name: 'C' },
    { id: 'd', collection: 'personnel', name: 'D' },
  ])
  expect(rows.map(({ id, name }) => (id.startsWith('SUB') ? `${id} ${name}` : name))).toEqual([
    'SUB_HEADER0 Crews',
    'A',
    'B',
    'SUB_HEADER1 TEAMS',
    'C',
    'SUB_HEADER2 PERSONNEL',
    'D',
  ])
  expect(groupByType([])).toEqual([])
})
