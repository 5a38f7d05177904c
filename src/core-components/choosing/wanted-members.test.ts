/*
 * Plays through the wishes for a record that begins with the members mast and pole, checking what
 * is still to be sent and what is expected in the end.
 */
import { expect, it } from 'vitest'
import { WantedMembers } from './wanted-members'

const open = () => {
  const wanted = new WantedMembers()
  wanted.follow({ mast: 'pending', pole: 'complete' })
  return wanted
}

it('lists what is to change, until it is sent or taken back', () => {
  const wanted = open()
  // Toggling tower twice takes the wish back, so it is missing from the list.
  for (const id of ['mast', 'roof', 'tower', 'tower']) wanted.toggle(id)
  expect([wanted.isExpected('mast'), wanted.isExpected('roof')]).toEqual([false, true])
  expect(wanted.list()).toEqual({ adding: ['roof'], removing: ['mast'] })
  wanted.send(['mast', 'roof'])
  // Roof is on its way, so neither the toggle nor `drop` touches it; only mast is forgotten.
  wanted.toggle('roof')
  wanted.drop()
  expect([wanted.list(), wanted.isExpected('roof')]).toEqual([{ adding: [], removing: [] }, true])
})

it('drops a wish that the project has come to agree with, whoever did it', () => {
  const wanted = open()
  wanted.toggle('mast')
  wanted.toggle('roof')
  wanted.send(['roof'])
  wanted.follow({ roof: 'pending', pole: 'complete' })
  expect(wanted.list()).toEqual({ adding: [], removing: [] })
  expect([wanted.isSent('roof'), wanted.isExpected('mast')]).toEqual([false, false])
  // No wish against mast is left, so its return is simply accepted.
  wanted.follow({ mast: 'pending' })
  expect(wanted.isExpected('mast')).toBe(true)
})
