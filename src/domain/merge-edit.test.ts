import { describe, expect, it } from 'vitest'
import { byId, byMember, mergeEdit, whole } from './merge-edit'

interface Step {
  id: string
  text: string
}

interface Plan {
  name: string
  notes?: string | null
  when: { day: number | null; hasTime: boolean }
  place: { address?: string; position?: number[] } | null
  steps: Step[]
}

const SHAPES = {
  notes: whole<Plan['notes']>((one, other) => (one || '') === (other || '')),
  place: byMember<Plan['place']>(),
  steps: byId<Step>(),
}

/** Steps by their ids; what follows the first letter is what somebody made of them. */
const steps = (ids: string): Step[] =>
  ids
    .split(' ')
    .filter(Boolean)
    .map((text) => ({ id: text.slice(0, 1), text }))

const DAY = { day: 4, hasTime: true }
const PLACE = { address: 'Quay 1', position: [45, -73] }
const plan: Plan = { name: 'Mast', when: DAY, place: PLACE, steps: steps('a b c') }

const merge = (mine: Partial<Plan>, theirs: Partial<Plan>) =>
  mergeEdit({ base: plan, mine: { ...plan, ...mine }, theirs: { ...plan, ...theirs } }, SHAPES)

describe('a record', () => {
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
    const theirs = { ...plan, name: 'Roof', notes: 'Wet' }
    expect(mergeEdit({ base: plan, mine: { name: 'Pole' }, theirs })).toEqual({
      changes: { name: 'Pole' },
      conflicts: { name: { mine: 'Pole', theirs: 'Roof' } },
    })
  })
})

describe('a list by id', () => {
  it.each([
    // What was done, mine, theirs, and what becomes of "a b c"; conflicts in mine and theirs.
    ['added by me', 'a x b c', 'a b c', 'a x b c'],
    ['added by both', 'a x b c', 'y a b c z', 'y a x b c z'],
    ['deleted by me', 'a c', 'a b c', 'a c'],
    ['deleted by them', 'a b2 c', 'a b', 'a b2'],
    ['deleted by them, changed by me', 'a b2 c', 'a c', 'a b2 c', 'b2', ''],
    ['deleted by me, changed by them', 'a c', 'a b2 c', 'a c', '', 'b2'],
    ['deleted by both', 'a2 c', 'a c', 'a2 c'],
    ['changed in different items', 'a2 b c', 'a b2 c', 'a2 b2 c'],
    ['changed in one item', 'a2 b c', 'a3 b c', 'a2 b c', 'a2', 'a3'],
    ['changed alike', 'a2 b2 c', 'a2 b c', 'a2 b2 c'],
    ['reordered by me', 'c a b', 'a b2 d c', 'c a b2 d'],
    ['reordered by them', 'a2 b c', 'c b a', 'c b a2'],
    ['reordered alike', 'c b a2', 'c b a', 'c b a2'],
    ['reordered by both', 'c a b', 'b a c', 'c a b', 'c a b', 'b a c'],
  ])('%s: "%s" and "%s" are "%s"', (_name, mine, theirs, merged, ...conflict) => {
    const result = merge({ steps: steps(mine) }, { steps: steps(theirs) })
    expect(result.changes).toEqual({ steps: steps(merged) })
    const [ofMine, ofTheirs] = conflict.map((ids) => steps(ids))
    expect(result.conflicts).toEqual(
      conflict.length ? { steps: { mine: ofMine, theirs: ofTheirs } } : {},
    )
  })

  it('is not changed by what only they have done', () => {
    expect(merge({}, { steps: steps('c a2 x') })).toEqual({ changes: {}, conflicts: {} })
    expect(merge({ steps: steps('c a') }, { steps: steps('c a') }).changes).toEqual({})
  })
})
