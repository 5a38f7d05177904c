/*
 * Checks which entries the two menu builders return, comparing message ids with their common
 * prefix cut off.
 */
import { expect, it } from 'vitest'
import {
  buildOptions,
  buildRecordOptions,
  type PersonnelActions,
  type TeamType,
} from './personnel-menus'

/**
 * `createContact` and `createTeamOfOtherType` are handed to menuEntry as they are, so they must
 * exist here; the other actions sit inside closures that no test runs.
 */
const actions = { createContact() {}, createTeamOfOtherType() {} } as PersonnelActions

const messageOf = ({ action }: { action: { messageId?: string } }) =>
  action.messageId?.replace('personnel.home.context.', '')
const types = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ name: `Type ${index}` }) as TeamType)

// Three is the limit: a fourth type adds one entry for all types instead of a fourth of its own.
it.each([
  [0, ['team.first.label']],
  [3, Array(3).fill('team.add.label')],
  [4, [...Array(3).fill('team.add.label'), 'team.list.add.label']],
])('with %i types of teams offers %j', (count, expected) => {
  const messages = buildOptions(types(count), actions).map(messageOf)
  const manage = ['teams.manage.types.label', 'members.manage.label']
  expect(messages).toEqual(['person.add.label', ...expected, ...manage])
})

// A profile with `aliasFor` belongs to a member, so nothing is offered.
it.each([
  ['personnel', null, ['person.invite.label', 'person.delete.label']],
  ['personnel', { id: 'u', collection: 'personnel' }, []],
  ['teams', null, ['teams.delete.label']],
])('of %s that are aliases for %j it offers %j', (collection, aliasFor, expected) => {
  const record = { id: 'a', collection, aliasFor }
  expect(buildRecordOptions(record, actions).map(messageOf)).toEqual(expected)
})
