/*
 * Tests the team dialog against hand-made stubs of the scope, the store and the team. The scope
 * stub runs $applyAsync changes at once, so toggles can be read back directly, while member
 * changes come in through a subject. The request mocks are shared by all teams built here, which
 * lets a test count calls across the draft and the team made from it.
 */
import { BehaviorSubject, of } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import type { PeopleRecord } from '~/personnel/people-record'
import { ViewMode } from '~/state/enums'
import { TeamsEditDialogController } from './team-edit-controller'

const person = (id: string): PeopleRecord => ({ id, collection: 'personnel', name: id })

const people = { a: person('a'), b: person('b'), c: person('c') }
/**
 * The parentId is the same 'o' that the team's $getLink answers with, so this loaded list belongs
 * to the team's organization.
 */
const state = {
  model: {},
  personnel: {
    organizationPeople: { init: true, parentId: 'o', mode: ViewMode.SUCCESS, list: people },
  },
}

const updateMembers = vi.fn<(added: string[], removed: string[]) => Promise<unknown>>()
const create = vi.fn()
const update = vi.fn()
const hide = vi.fn()
const showI18nMessage = vi.fn()
/** Ends the dialog. */
let leave: () => void

const buildTeam = (isPersisted: boolean, members$ = new BehaviorSubject<object>({})) => ({
  $isPersisted: () => isPersisted,
  $validate: () => true,
  $revert: vi.fn(),
  $setLink: vi.fn(),
  $getLink: () => ({ id: 'o' }),
  // Object.create puts both methods on the prototype, so the relations object has no keys of its
  // own.
  $getMembersRelations: () => Object.create({ $size: () => 1, $toObservable: () => members$ }),
  create,
  update,
  updateMembers,
})

function open(team: object | null) {
  const $scope = {
    // Each registration overwrites leave, so calling it runs the last listener. The test about
    // reverting relies on the constructor calling revertOnLeave after addWorkPlace.
    $on: (_event: string, onLeave: () => void) => {
      leave = onLeave
    },
    $applyAsync: (change: () => void) => change(),
    $subscribeOnScope: (stream: BehaviorSubject<object>, next: () => void) =>
      stream.subscribe(next),
  }
  return new TeamsEditDialogController(
    $scope as never,
    { hide } as never,
    { getState: () => state, state$: of(state) } as never,
    { showI18nMessage } as never,
    () => {},
    { $factory: { create: () => buildTeam(false) } } as never,
    team as never,
    null,
  )
}

const names = ({ chosen }: TeamsEditDialogController) => chosen.map(({ name }) => name)

beforeEach(() => {
  // Resetting also removes the implementations, so the default answer of updateMembers has to be
  // set again afterwards.
  vi.resetAllMocks()
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.spyOn(console, 'error').mockReturnValue()
  updateMembers.mockResolvedValue({})
})

it('keeps to what was wished for, whatever others do to the team meanwhile', async () => {
  const members$ = new BehaviorSubject<object>({ b: true, c: true })
  const dialog = open(buildTeam(true, members$))
  dialog.toggle(person('a'))
  dialog.toggle(person('b'))
  expect(names(dialog)).toEqual(['a', 'c'])
  // Somebody else has meanwhile added a and removed c. The wish for a is thereby fulfilled, and
  // only the removal of b is left to send.
  members$.next({ a: true, b: true })
  await expect.poll(() => names(dialog)).toEqual(['a'])
  await dialog.save()
  expect(updateMembers.mock.calls).toEqual([[[], ['b']]])
})

it('goes on where a save broke off, and makes no second team', async () => {
  const dialog = open(null)
  dialog.toggle(person('a'))
  create.mockResolvedValue(null)
  await expect(dialog.save()).rejects.toThrow('has not made')
  create.mockResolvedValue(buildTeam(true))
  // The check sits inside the request because sent is emptied as soon as the request ends.
  updateMembers.mockImplementationOnce(async () => {
    expect([...dialog.sent]).toEqual(['a'])
    throw new Error('offline')
  })
  await expect(dialog.save()).rejects.toThrow('offline')
  expect([names(dialog), dialog.sent.size, hide.mock.calls.length]).toEqual([['a'], 0, 0])
  await dialog.save()
  // Of the three saves, the first gets null from create, the second creates but fails on the
  // members, and the third finds a persisted team. That makes two calls of each mock.
  expect([create.mock.calls.length, updateMembers.mock.calls.length]).toEqual([2, 2])
  expect(updateMembers).toHaveBeenLastCalledWith(['a'], [])
  // One error for each failed save, then the notice that a was added.
  expect(showI18nMessage.mock.calls.map(([{ type }]) => type)).toEqual(['error', 'error', 'info'])
  expect(hide).toHaveBeenCalledOnce()
})

it('says why somebody cannot join, as where the team opens what its editor may not', async () => {
  const dialog = open(buildTeam(true))
  dialog.toggle(person('a'))
  const refusal = { statusCode: 403, code: 'failure.permission.message' }
  updateMembers.mockRejectedValue(refusal)
  await expect(dialog.save()).rejects.toBe(refusal)
  // The refusal's own code serves as the message id.
  expect(showI18nMessage.mock.calls).toEqual([[{ messageId: refusal.code, type: 'error' }]])
  expect([names(dialog), hide.mock.calls.length]).toEqual([['a'], 0])
})

it('leaves nothing unsaved in a team that it has just made', async () => {
  const [dialog, made] = [open(null), buildTeam(true)]
  dialog.toggle(person('a'))
  create.mockResolvedValue(made)
  updateMembers.mockRejectedValueOnce(new Error('offline'))
  await expect(dialog.save()).rejects.toThrow('offline')
  leave()
  // The revert must reach the team that the server made, not the draft with which the dialog
  // opened. It may come after leave has returned, hence the waiting.
  await vi.waitFor(() => expect(made.$revert).toHaveBeenCalledOnce())
})

it('closes though the members cannot be sent when nobody came or went', async () => {
  // Nobody is toggled, so both lists are empty and this failure does not keep the dialog open.
  updateMembers.mockRejectedValue(new Error('offline'))
  await open(buildTeam(true)).save()
  expect(hide).toHaveBeenCalledOnce()
})
