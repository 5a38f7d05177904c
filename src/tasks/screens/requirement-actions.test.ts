/*
 * Checks how RequirementActions treats rights that are not known yet, with fake services and no
 * real upload. The first test holds back the promise of the rights, drops a file and then settles
 * the promise either way. The second opens the menu with given rights and reads its entries from
 * the dispatched action.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { initialState, type PermissionState } from '~/auth/permissions/permission-state'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { RequirementUploads } from '~/requirements/uploads/requirement-uploads'
import { TaskType } from '~/tasks/task-type'
import { RequirementActions } from './requirement-actions'

const requirement = { id: 'r1', collection: 'file-requirements', name: 'Roof', status: 'pending' }

/**
 * Grants every permission, so in the cases below only the type of task can still rule out an
 * upload.
 */
const ALLOWED = { ...initialState(), roleData: {}, hasPermission: () => true }

afterEach(() => void vi.restoreAllMocks())

it.each([
  { isAllowed: true, refusals: [] },
  {
    isAllowed: false,
    refusals: [
      { messageId: 'requirements.files.upload.denied.message', messageParams: { name: 'Roof' } },
    ],
  },
])('keeps dropped files until the rights are known: $isAllowed', async (expected) => {
  // Does nothing until whenRightsKnown is called, which puts the resolver of its promise here.
  let tellRights = (_rights: PermissionState) => {}
  const showI18nMessage = vi.fn()
  const actions = new RequirementActions({
    services: { $toast: { showI18nMessage } } as never,
    scope: {} as never,
    taskType: TaskType.PROJECT,
    task: { $id: 't1', status: 'in_progress' },
    getRights: initialState,
    whenRightsKnown: () => new Promise((resolve) => (tellRights = resolve)),
  })
  // The spy sits on the prototype because RequirementActions creates its own RequirementUploads,
  // which the test cannot reach.
  const send = vi.spyOn(RequirementUploads.prototype, 'send').mockResolvedValue(undefined)
  const files = [new File(['x'], 'a.jpg')]
  actions.handlers.onFileSelect({} as never, requirement as never, files)
  await Promise.resolve()
  expect(send).not.toHaveBeenCalled()

  const hasPermission = (name: string) =>
    expected.isAllowed && name === 'requirement_submission_edit'
  tellRights({ roleData: { taskIsLocked: false }, permissions: {}, hasPermission })
  // The two lists together must reach one call: either the files are sent or the refusal is shown,
  // not both.
  await vi.waitFor(() =>
    expect([...send.mock.calls, ...showI18nMessage.mock.calls]).toHaveLength(1),
  )
  expect(send.mock.calls).toEqual(expected.isAllowed ? [[requirement, { files }]] : [])
  expect(showI18nMessage.mock.calls.flat()).toMatchObject(expected.refusals)
})

it.each([
  { taskType: TaskType.PROJECT, rights: initialState(), canUpload: false },
  { taskType: TaskType.PROJECT, rights: ALLOWED, canUpload: true },
  { taskType: TaskType.TEMPLATE, rights: ALLOWED, canUpload: false },
])('offers ways to add a file to work once it is known that the member may: %o', (expected) => {
  const dispatch = vi.fn()
  const actions = new RequirementActions({
    services: {
      $ngRedux: { dispatch },
      parentStatusService: { isParentReqLocked: () => false },
    } as never,
    scope: {} as never,
    taskType: expected.taskType,
    task: { $id: 't1', status: 'in_progress' },
    // The menu reads these at once and does not wait for the promise below.
    getRights: () => expected.rights,
    whenRightsKnown: async () => expected.rights,
  })
  actions.handlers.onItemContextMenu({}, requirement as never)
  const [menu] = dispatch.mock.lastCall as [ReturnType<typeof showContextMenuByPermission>]
  const labels = menu.payload.actions.map(({ action }) => action.messageId)
  expect(labels.includes('requirements.files.buttons.upload.label')).toBe(expected.canUpload)
  // Information stays on offer even when adding a file does not, so a missing upload entry cannot
  // come from an empty menu.
  expect(labels).toContain('tasks.details.context.show.info.label')
})
