import { expect, it } from 'vitest'
import { peopleComparator } from './people-order'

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
