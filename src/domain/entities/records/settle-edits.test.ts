/*
 * Saves an edited record after somebody else has changed it on the server, and checks which values
 * end up stored and whether the member was asked. A mock takes the place of the question. One
 * server and one app serve all tests, while `edit` gives each its own player, unaware of the
 * rename.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { revertOnLeave } from '~/domain/entities/revert-on-leave'
import {
  type ClubApp,
  type ClubServer,
  startClubApp,
  startClubServer,
} from '~/domain/entities/test-club'
import type { SettleConflicts } from '~/domain/merge-edit'

const settleConflicts = vi.fn<SettleConflicts>()
const questions = angular
  .module('test.questions', [])
  .value('settleConflicts', settleConflicts).name

let server: ClubServer
let app: ClubApp

beforeAll(async () => {
  server = await startClubServer()
  app = await startClubApp(server, [questions])
  return () => server.stop()
})
// The `void` matters: Vitest would take the returned mock, a function, for a cleanup and call it
// after the test.
beforeEach(() => void settleConflicts.mockReset())

/** A player whose name and age a dialog edits, while a colleague renames them unseen by the device. */
async function edit(changes: { name?: string; age?: number }, isOnScreen = true) {
  const player = app.get('PlayerDomain').$factory.create({ name: 'Ada', age: 30 })
  await player.$save()
  const scope = app.get('$rootScope').$new()
  if (isOnScreen) revertOnLeave(scope, player)
  // Saving has bound the player to the database; still bound, it could hear of the rename before
  // the save asks for it.
  player.$unbind()
  Object.assign(player, changes)
  server.write({ [`players/${player.$id}/name`]: 'Ada Stone' })
  return { player, scope, stored: () => server.read(`players/${player.$id}`) }
}

it('saves a changed field beside those that others have changed, without a question', async () => {
  const { player, stored } = await edit({ age: 31 })
  expect(player.name).toBe('Ada')
  await player.$save()
  expect(stored()).toMatchObject({ name: 'Ada Stone', age: 31 })
  expect(player.name).toBe('Ada Stone')
  expect(settleConflicts).not.toHaveBeenCalled()
})

it.each([
  ['mine', 'Ada Field'],
  ['theirs', 'Ada Stone'],
] as const)('has the member choose for one that both have changed: %s', async (side, name) => {
  settleConflicts.mockResolvedValue([side])
  const { player, stored } = await edit({ name: 'Ada Field', age: 31 })
  await player.$save()
  expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
    { mine: 'Ada Field', theirs: 'Ada Stone', label: 'players.properties.name.label' },
  ])
  expect(stored()).toMatchObject({ name, age: 31 })
  expect(player.$isDirty()).toBe(false)
})

it('asks anew about what others store while the question is open', async () => {
  const { player, stored } = await edit({ name: 'Ada Field' })
  // The first answer comes after another rename, so `settleEdits` finds 'Ada Brook' in its next
  // round and asks again; the third round finds no conflict.
  settleConflicts.mockResolvedValue(['mine']).mockImplementationOnce(async () => {
    server.write({ [`players/${player.$id}/name`]: 'Ada Brook' })
    return ['mine']
  })
  await player.$save()
  const seen = settleConflicts.mock.calls.map(([[conflict]]) => conflict?.theirs)
  expect([seen, stored()]).toEqual([
    ['Ada Stone', 'Ada Brook'],
    expect.objectContaining({ name: 'Ada Field' }),
  ])
})

it('asks nobody about what the member has sent, though no reply came', async () => {
  const { player, stored } = await edit({ name: 'Ada Stone' })
  const { $$values } = player
  // The server already holds 'Ada Stone', as if this write had arrived and just its reply were
  // lost. That name is the member's own, so it does not conflict with 'Ada Field'.
  await expect($$values.$write(() => Promise.reject('no reply'))).rejects.toBe('no reply')
  player.name = 'Ada Field'
  await player.$save()
  expect(stored()).toMatchObject({ name: 'Ada Field' })
  expect(settleConflicts).not.toHaveBeenCalled()
})

it('writes nothing when the member would rather go on editing', async () => {
  const { player, scope, stored } = await edit({ name: 'Ada Field' })
  // After its reset the mock answers undefined, which `settleEdits` takes as the wish to go on
  // editing.
  await expect(player.$save()).rejects.toThrow('goes on editing')
  expect([player.name, stored()]).toEqual([
    'Ada Field',
    expect.objectContaining({ name: 'Ada Stone' }),
  ])
  // Ending the screen undoes the edit, down to the name fetched before the question and not to the
  // 'Ada' first saved.
  scope.$destroy()
  expect(player.name).toBe('Ada Stone')
})

it('asks nobody about what the app itself changes', async () => {
  // Off screen, `save` skips `settleEdits`, so the colleague's name is overwritten.
  const { player, stored } = await edit({ name: 'Ada Field' }, false)
  await player.$save()
  expect(stored()).toMatchObject({ name: 'Ada Field' })
  expect(settleConflicts).not.toHaveBeenCalled()
})
