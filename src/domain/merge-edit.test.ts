/*
 * Checks how the edits of two members to one record, or to one ordered list, are put together. The
 * tables give each side only as the fields that differ from a common plan, and state which changes
 * remain to be saved and which fields are in conflict. Further cases cover values that were sent
 * before and may have been stored without a reply.
 */
import { describe, expect, it } from 'vitest'
import { byMember, type Edit, mergeEdit, mergeOrder, whole } from './merge-edit'

interface Plan {
  name: string
  notes?: string | null
  when: { day: number | null; hasTime: boolean }
  place: { address?: string; position?: number[] } | null
}

/**
 * Notes count as equal when both are empty, be it null, undefined or an empty text. `name` and
 * `when` have no shape, so they are compared as a whole.
 */
const SHAPES = {
  notes: whole<Plan['notes']>((one, other) => (one || '') === (other || '')),
  place: byMember<Plan['place']>(),
}

const DAY = { day: 4, hasTime: true }
const PLACE = { address: 'Quay 1', position: [45, -73] }
const plan: Plan = { name: 'Mast', when: DAY, place: PLACE }

/**
 * Both sides are filled up from the plan, because a field missing from mine would count as not
 * edited.
 */
const merge = (mine: Partial<Plan>, theirs: Partial<Plan>) =>
  mergeEdit({ base: plan, mine: { ...plan, ...mine }, theirs: { ...plan, ...theirs } }, SHAPES)

describe('a record', () => {
  // The columns are the name, mine, theirs, the expected changes and the fields in conflict.
  // Changes hold only what theirs still lacks, so a change by them alone, or the same change by
  // both, leaves them empty. A conflict keeps my value in the changes as well.
  it.each<[string, Partial<Plan>, Partial<Plan>, Partial<Plan>, (keyof Plan)[]]>([
    ['untouched by both', {}, {}, {}, []],
    ['changed by them alone', {}, { name: 'Pole', notes: 'Wet' }, {}, []],
    ['changed by me alone', { name: 'Pole' }, {}, { name: 'Pole' }, []],
    ['changed in different fields', { name: 'Pole' }, { notes: 'Wet' }, { name: 'Pole' }, []],
    ['changed alike by both', { name: 'Pole' }, { name: 'Pole' }, {}, []],
    ['changed differently', { name: 'Pole' }, { name: 'Roof' }, { name: 'Pole' }, ['name']],
    ['in which nothing is written in two ways', { notes: '' }, { notes: null }, {}, []],
    [
      'whose day and time are one value',
      { when: { day: 4, hasTime: false } },
      { when: { day: 5, hasTime: true } },
      { when: { day: 4, hasTime: false } },
      ['when'],
    ],
    [
      'whose place has members',
      { place: { ...PLACE, address: 'Quay 2' } },
      { place: { ...PLACE, position: [1, 2] } },
      { place: { address: 'Quay 2', position: [1, 2] } },
      [],
    ],
    [
      'whose place has lost its address',
      { place: { position: PLACE.position } },
      { place: { ...PLACE, position: [1, 2] } },
      { place: { position: [1, 2] } },
      [],
    ],
    [
      'whose address both changed',
      { place: { ...PLACE, address: 'Quay 2' } },
      { place: { address: 'Quay 3', position: [1, 2] } },
      { place: { address: 'Quay 2', position: [1, 2] } },
      ['place'],
    ],
    [
      'whose place they deleted',
      { place: { ...PLACE, address: 'Quay 2' } },
      { place: null },
      { place: { ...PLACE, address: 'Quay 2' } },
      ['place'],
    ],
  ])('%s', (_name, mine, theirs, changes, conflicts) => {
    const result = merge(mine, theirs)
    expect(result.changes).toEqual(changes)
    expect(Object.keys(result.conflicts)).toEqual(conflicts)
  })

  it('may have more members than a form, and gives both values of a conflict', () => {
    // Mine has no `notes`, so theirs are taken into the new base without being a change. The name
    // stays "Mast" in that base, since its conflict is not settled: with "Roof" there, the next
    // merge would see only my change and no conflict.
    const theirs = { ...plan, name: 'Roof', notes: 'Wet' }
    expect(mergeEdit({ base: plan, mine: { name: 'Pole' }, theirs })).toEqual({
      changes: { name: 'Pole' },
      conflicts: { name: { mine: 'Pole', theirs: 'Roof' } },
      base: { ...theirs, name: 'Mast' },
    })
  })

  it('leaves my other changes to a place whose address is to be theirs', () => {
    // Only the address is in conflict. The position [1, 2] is mine alone, so it appears on both
    // sides of the conflict and survives whichever address is chosen.
    const mine = { place: { address: 'Quay 2', position: [1, 2] } }
    const { place } = merge(mine, { place: { ...PLACE, address: 'Quay 3' } }).conflicts
    expect(place).toEqual({ mine: mine.place, theirs: { address: 'Quay 3', position: [1, 2] } })
  })
})

it.each<[string, Partial<Plan>, Partial<Plan>, Partial<Plan>, boolean]>([
  ['as I have sent it', { name: 'Pole' }, { name: 'Roof' }, { name: 'Roof' }, false],
  ['as a colleague has', { name: 'Pole' }, { name: 'Roof' }, { name: 'Tree' }, true],
  ['as I have sent it, which I left alone', {}, { name: 'Roof' }, { name: 'Roof' }, false],
  [
    'with an address that I have sent',
    { place: { ...PLACE, address: 'Quay 2' } },
    { place: { ...PLACE, address: 'Quay 3' } },
    { place: { ...PLACE, address: 'Quay 3' } },
    false,
  ],
])('a record whose field is by now %s', (_name, mine, theirs, sent, isAsked) => {
  const [edited, now, earlier] = [mine, theirs, sent].map((fields) => ({ ...plan, ...fields }))
  const edit = { base: plan, mine: edited, theirs: now, sent: [earlier] } as Edit<Plan>
  const { changes, conflicts, base } = mergeEdit(edit, SHAPES)
  // My change is still to be saved in every case, also where nobody is asked.
  expect(changes).toEqual(mine)
  expect(Object.keys(conflicts)).toHaveLength(isAsked ? 1 : 0)
  // It is known from then on, also if it is changed once more.
  expect(base).toEqual(isAsked ? plan : now)
})

// In the first row both kept the order of a, b and c, so the merge starts from mine, "a x b c".
// Then y, which follows nothing in theirs, goes to the front, and z goes behind c. Where both
// moved items, as in the last row, my order wins.
it.each([
  // Mine, theirs, and what becomes of "a b c".
  ['added by both', 'a x b c', 'y a b c z', 'y a x b c z'],
  ['moved by me', 'c a b', 'a b d c', 'c a b d'],
  ['moved by them', 'a b c', 'c b a', 'c b a'],
  ['moved by both', 'c a b', 'b a c', 'c a b'],
])('an order with items %s: "%s" and "%s" are "%s"', (_name, mine, theirs, merged) => {
  const [base, ...others] = ['a b c', mine, theirs].map((ids) => ids.split(' '))
  expect(mergeOrder({ base, mine: others[0], theirs: others[1] } as never).join(' ')).toBe(merged)
})
