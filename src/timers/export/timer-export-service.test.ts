/*
 * Calls the export service with small made-up domains and a store whose `dispatch` is a spy. What
 * would be shown is read from the payload of the last action; where something is missing, there
 * must be no action at all.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { isWebBuild } from '~/core-utilities/build-target'
import { TimerExportService } from './timer-export-service'

// With `spy` the real functions go on working and can be overridden call by call, as the last test
// does.
vi.mock('~/core-utilities/build-target', { spy: true })

const $loaded = async () => {}
const project = { $id: 'p1', name: 'Masts' }
const asset = { $id: 'a1', name: 'Scar Top', toString: () => 'Scar Top' }
const dispatch = vi.fn()
const service = new TimerExportService(
  { dispatch, getState: () => ({}) } as never,
  { $get: async () => ({ $loaded, project, asset }) } as never,
  { $get: async (id: string) => (id === 'a1' ? asset : null) } as never,
)
const shown = () => dispatch.mock.lastCall?.[0].payload

// `dispatch` is shared by the tests, so calls of an earlier one would spoil the check that nothing
// was opened.
beforeEach(() => void vi.clearAllMocks())

it('exports what an asset has in a project, and a task of it by its name in the template', async () => {
  await service.exportAssetProject('a1p1')
  expect(shown()).toEqual({
    targetFilter: { project: 'p1', asset: 'a1' },
    targetData: { name: 'Masts | Scar Top', typeName: 'project' },
  })
  // It has no name of its own, so the one of the inner `task` has to appear.
  const task = { id: 't1', collection: 'asset-tasks', $loaded, project, task: { name: 'Dig' } }
  await service.exportAssetTask({ ...task, ast: 'a1' } as never)
  expect(shown()).toEqual({
    targetFilter: { target: { id: 't1', collection: 'asset-tasks' } },
    targetData: {
      name: 'Dig',
      typeName: 'task',
      parentName: 'Masts | Scar Top',
      parentType: 'project',
    },
  })
})

it('opens nothing for a task whose asset or project is gone', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  // For any id but `a1` the asset domain answers null, which leaves the parent without a full
  // name.
  await service.exportAssetTask({ $loaded, project, ast: 'gone' } as never)
  await service.exportTask({ $loaded, project: null } as never)
  expect(warn.mock.calls).toEqual([['No asset project found'], ['No project found']])
  expect(dispatch).not.toHaveBeenCalled()
})

it('is in the menus of the web app alone', () => {
  expect(service.buildContextAction([], () => {})).toHaveLength(1)
  // Holds for the next call only; the call before it got the real answer.
  vi.mocked(isWebBuild).mockReturnValueOnce(false)
  expect(service.buildContextAction([], () => {})).toEqual([])
})
