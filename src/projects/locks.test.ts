/*
 * Checks how a lock passes from a project down to assets, tasks and requirements. The service is
 * built over a made-up store state and asked for several task types, while the plain status
 * predicates are tested on their own.
 */
import { expect, it } from 'vitest'
import { stateWith } from '~/app/model/test-state'
import { TaskType } from '~/tasks/task-type'
import { isApprovableLocked, isLockedStatus } from './locks'
import { ParentStatusService } from './parent-status-service'

const { PROJECT, TEMPLATE, ASSET } = TaskType
const open = { status: 'in_progress' }
const asset = { $id: 'a' }

const serviceIn = (project: object | null, assetProject: object | null = null) =>
  new ParentStatusService({
    getState: () =>
      stateWith({
        project: project && { $id: 'p', ...project },
        asset,
        assetProject: assetProject && { $id: 'ap', ...assetProject },
      }) as never,
  })

// The expected flags stand in the order of `kinds`: project, template, asset. A cancelled asset
// gives [false, false, true], as only work on an asset looks at assetProject.
it.each([
  ['nothing', null, null, 'rejected', [false, false, false]],
  ['an open project', open, open, 'has_rejection', [false, false, false]],
  ['a complete project', { status: 'complete' }, open, 'pending', [true, true, true]],
  ['a cancelled asset in it', open, { status: 'cancelled' }, 'pending', [false, false, true]],
  ['an approved task', open, open, 'approved', [true, true, true]],
])('%s locks what is below it', (_what, project, assetProject, status, expected) => {
  const locks = serviceIn(project, assetProject)
  const kinds = [PROJECT, TEMPLATE, ASSET]
  expect(kinds.map((kind) => locks.isParentTaskLocked(kind, { status }))).toEqual(expected)
  // The requirement itself is open, so the answer must equal that of its task.
  expect(kinds.map((kind) => locks.isParentReqLocked(kind, { status }, open))).toEqual(expected)
})

it('asks the given project in place of the current one, also when there is none', () => {
  const locks = serviceIn({ status: 'cancelled' })
  expect([locks.isProjectLocked(), locks.isProjectLocked(null)]).toEqual([true, false])
  // Both are true because isAssetProjectLocked still asks the current project, which is cancelled,
  // whatever asset is passed.
  expect([locks.isAssetProjectLocked(open), locks.isAssetProjectLocked(null)]).toEqual([true, true])
})

it('takes "complete" for projects, and "approved" for tasks', () => {
  expect([isLockedStatus('complete'), isApprovableLocked({ status: 'complete' })]).toEqual([
    true,
    false,
  ])
})
