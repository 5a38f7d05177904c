/*
 * Tests the controller of the milestone dialog without Angular, by calling its constructor with
 * mocks. `open` builds a dialog from the mocks that all tests share, and these are reset before
 * each test. The tests follow a milestone through creating, refusal, editing and leaving.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { TaskType } from '~/tasks/task-type'
import { MilestonesCreateController } from './milestones-create-controller'

const hide = vi.fn()
const showI18nMessage = vi.fn()
const create = vi.fn()
const update = vi.fn()
const $revert = vi.fn()
const milestone = { $validate: vi.fn(), $errors: ['name'], create, update, $revert }
/**
 * Holds the handler that the latest dialog registered on its scope, so that a test can play the
 * closing of the dialog.
 */
let leave: (() => void) | undefined

/**
 * Without `edited` the factory mock returns a copy of `milestone` with the given fields, which
 * lets a test read `assetSpecific` from the model.
 */
function open(taskType: TaskType, edited: object | null = null) {
  const $scope = {
    $on: (_event: string, onLeave: () => void) => {
      leave = onLeave
    },
  }
  return new MilestonesCreateController(
    $scope as never,
    { hide } as never,
    { showI18nMessage } as never,
    { text: () => 'milestone' } as never,
    { $factory: { create: (fields: object) => ({ ...milestone, ...fields }) } } as never,
    edited as never,
    { $id: 'p1' },
    taskType,
  )
}

beforeEach(() => {
  vi.resetAllMocks()
  // The reset also removes return values, so the milestone has to be made valid again for each
  // test.
  milestone.$validate.mockReturnValue(true)
})

it.each([
  [TaskType.PROJECT, false, false],
  [TaskType.TEMPLATE, true, false],
  [TaskType.ASSET, true, true],
])('from a list of kind %i it is the template’s: %s, with a warning: %s', (kind, own, warns) => {
  const { model, showWarning } = open(kind)
  expect([model.assetSpecific, showWarning]).toEqual([own, warns])
})

it('creates once for two presses, and hands the milestone over', async () => {
  const made = { $id: 'm1' }
  create.mockResolvedValue(made)
  const dialog = open(TaskType.PROJECT)
  // The second call comes while the first is still pending, which is the case that `blockPromise`
  // has to catch.
  await Promise.all([dialog.save(), dialog.save()])
  expect(create).toHaveBeenCalledOnce()
  expect(hide).toHaveBeenCalledExactlyOnceWith(made)
})

it('stays with what was typed when the milestone is invalid or refused', async () => {
  const dialog = open(TaskType.PROJECT)
  // Holds for one call only; the second save below is valid again and gets as far as `create`.
  milestone.$validate.mockReturnValueOnce(false)
  await expect(dialog.save()).rejects.toEqual(['name'])
  expect(create).not.toHaveBeenCalled()
  // A status of 401 leads to the message about missing permission, and the dialog must stay open.
  create.mockRejectedValue({ statusCode: 401 })
  await expect(dialog.save()).rejects.toEqual({ statusCode: 401 })
  expect(showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: 'project.child.create.permission.denied.message',
    messageParams: { child: 'milestone' },
    type: 'error',
  })
  expect(hide).not.toHaveBeenCalled()
})

it('edits the milestone itself, and undoes what was not saved', async () => {
  const dialog = open(TaskType.ASSET, milestone)
  expect([dialog.header, dialog.showWarning]).toEqual(['milestones.edit.header.label', false])
  // With null from `update`, the dialog must hand over its own model, which here is the very
  // object that was passed in.
  update.mockResolvedValue(null)
  await dialog.save()
  expect(hide).toHaveBeenCalledExactlyOnceWith(milestone)
  // Editing neither creates anything nor shows a message.
  expect([create, showI18nMessage].map((it) => it.mock.calls.length)).toEqual([0, 0])
  // A fresh dialog is needed, since the first one has saved. Opening it also replaces `leave`.
  open(TaskType.ASSET, milestone)
  leave?.()
  expect($revert).toHaveBeenCalledOnce()
})
