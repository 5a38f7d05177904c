/*
 * Tables of cases pin down which permission adding a file takes and which status a review choice
 * sends. checkCanAddFile gets a callback that notes the names it is asked for, so the tests see
 * both the answer and the exact permission behind it. The prefix for assets and the suffix for
 * locked work are checked together with the status.
 */
import { describe, expect, it } from 'vitest'
import type { RoleData } from '~/auth/permissions/role-data'
import { TaskType } from '~/tasks/task-type'
import { toggleReview } from './file-review'
import type { FileAssetStatus } from './requirement-record'
import { calcUploadFileByStatus, checkCanAddFile } from './status-permissions'

describe('the right to add a file', () => {
  const SUBMIT = 'requirement_submission_edit'
  it.each<[string, RoleData, TaskType, string | null]>([
    ['pending', {}, TaskType.PROJECT, SUBMIT],
    ['rejected', { taskIsLocked: true }, TaskType.TEMPLATE, `${SUBMIT}_locked`],
    ['approved', {}, TaskType.PROJECT, 'requirement_approval_edit_locked'],
    ['pending', { taskIsLocked: true }, TaskType.ASSET, `asset_${SUBMIT}`],
    ['submitted', { assetProjectIsLocked: true }, TaskType.ASSET, `asset_${SUBMIT}_locked`],
    ['cancelled', {}, TaskType.PROJECT, null],
    ['has_rejection', {}, TaskType.ASSET, null],
  ])('for a %s requirement, %j', (status, roleData, taskType, permission) => {
    const asked: string[] = []
    // push returns the new length, so whatever is asked for is granted, and the answer can be
    // false only where no permission exists.
    const ask = (name: string) => asked.push(name) > 0
    expect(checkCanAddFile(ask, roleData, status, taskType)).toBe(permission !== null)
    // For null the filter leaves an empty list: a cancelled requirement is refused without asking
    // for anything.
    expect(asked).toEqual([permission].filter(Boolean))
  })

  it('is not judged before the rights are known', () => {
    // One answer for each of the seven statuses, so a status added to TASK_STATUSES changes this
    // count.
    expect(Object.values(calcUploadFileByStatus(null))).toEqual(Array(7).fill(true))
  })
})

it.each<[FileAssetStatus, boolean, FileAssetStatus, FileAssetStatus | null]>([
  ['submitted', false, 'approved', 'approved'],
  ['approved', false, 'approved', 'submitted'],
  ['rejected', false, 'rejected', 'submitted'],
  ['approved', true, 'approved', 'approved'],
  ['archived', false, 'archived', 'archived'],
  ['submitted', false, 'submitted', null],
])('a %s file (archived: %s) on "%s" becomes %s', (status, isArchived, chosen, sent) => {
  expect(toggleReview({ status, isArchived }, chosen)).toBe(sent)
})
