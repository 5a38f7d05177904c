/*
 * Tests the page for a requirement's files without drawing it, by calling the handlers in
 * `viewProps`, and tests the choice of the delete permission. `open` makes a controller on data
 * from the sample app, with the real services for rights, locks and the watch for deletions, but
 * with mocks for toasts, dispatch and the upload queue. The calls on those mocks then show what
 * the page did. The table at the end calls `getDeletePermission` directly.
 */
import angular from 'angular'
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { ChildModelDeletedManager } from '~/app/model/services/child-model-deleted-manager'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { projectRequirementCtrlConfig } from '~/app/navigation/task-ctrl-config'
import { permissionsModule } from '~/auth/permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { ParentStatusService } from '~/projects/parent-status-service'
import { TaskType } from '~/tasks/task-type'
import { RequirementsFilesDetailsController } from './requirements-files-details-controller'
import { getDeletePermission } from './requirements-files-helper'

/**
 * The page calls `$subscribeOnScope` in its constructor, so the run block that provides it has to
 * be loaded into the sample app.
 */
const module = angular.module('test.files-page', []).run(provideSubscribeOnScope).name

let app: SampleApp
let scope: angular.IScope
const dispatch = vi.fn()
const toast = vi.fn()
const queued = vi.fn(async () => undefined)
const confirm = vi.fn(async () => true)

async function open(name: string) {
  const requirement = await app
    .get('FileRequirementDomain')
    .$get(app.idOf('file-requirements', name))
  if (!requirement) throw new Error(`There is no requirement ${name}`)
  const store = app.get('$ngRedux')
  // `leave` compares this parameter with the requirement's id. Without a match it would not
  // navigate, and the deletion test would wait for a dispatch in vain.
  const router = { currentParams: { requirementId: requirement.$id } }
  const services: Record<string, object> = {
    $ngRedux: { getState: () => ({ ...store.getState(), router }), dispatch },
    $popup: { confirm },
    $toast: { showI18nMessage: toast },
    FilePickerFactory: vi.fn(),
    FilesDownloadService: {},
    // Files that pass the checks of the page come out in `queued`, so a call to it means that the
    // upload was accepted.
    PersistentUploaderFactory: () => ({ onSuccess: queued }),
    PersistentUploaderService: {},
    childModelDeletedManager: new ChildModelDeletedManager(),
    filePreviewService: { cancel: vi.fn() },
    parentStatusService: new ParentStatusService(store),
    requirementsFilesHelper: {},
    rxPermissionsService: app.get('rxPermissionsService'),
  }
  scope = app.get('$rootScope').$new()
  const page = new RequirementsFilesDetailsController(
    scope,
    { get: (service: string) => services[service] } as never,
    requirement,
    projectRequirementCtrlConfig,
  )
  return { page, requirement }
}

const photo = new File(['…'], 'anchor.jpg')

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, module)
  const store = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  store.dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  const project = app.idOf('projects', 'Mast strengthening 2026')
  store.dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  return app.stop
})
// Forgets the recorded calls but keeps the implementations, so `confirm` goes on answering yes.
beforeEach(() => void vi.clearAllMocks())
// Destroying the scope ends the page's subscriptions, so that the page of one test does not react
// during the next.
afterEach(() => scope?.$destroy())

describe('the files of a requirement', () => {
  it('holds what is dropped until the rights of the member are known, and then sends it', async () => {
    const { page } = await open('Landing place')
    expect(page.viewProps.canAddFile).toBeFalsy()
    // Not awaited, so the check on the next line runs while the rights are still loading.
    page.viewProps.onDropFile([photo])
    expect(queued).not.toHaveBeenCalled()
    await vi.waitFor(() =>
      expect(queued).toHaveBeenCalledExactlyOnceWith({ files: [photo] }, undefined),
    )
    expect(toast).not.toHaveBeenCalled()
    await vi.waitFor(() => expect(page.viewProps.canAddFile).toBe(true))
  })

  it('takes nothing for what is approved, and says why', async () => {
    const { page, requirement } = await open('Bundle labels')
    // Set on the loaded instance without saving it, which is enough because the page holds that
    // same instance.
    requirement.status = 'approved'
    await page.viewProps.onDropFile([photo])
    expect(queued).not.toHaveBeenCalled()
    expect(toast).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({
        messageId: 'requirements.files.upload.denied.status.message',
      }),
    )
  })

  it('stays when its requirement cannot be deleted, and leaves once when it can', async () => {
    const { page, requirement } = await open('Landing place')
    // The menu does not open before the task is loaded, and `canDownloadFiles` turning true shows
    // that it is.
    await vi.waitFor(() => expect(page.viewProps.canDownloadFiles).toBe(true))
    const pressDelete = async () => {
      page.viewProps.onClickOptions()
      // Opening the menu is itself a dispatch, and the deletion is its last entry. The call is
      // cleared before the entry is pressed, so that only navigation is counted afterwards.
      const [menu] = dispatch.mock.lastCall as [ReturnType<typeof showContextMenuByPermission>]
      dispatch.mockClear()
      await menu.payload.actions.at(-1)?.action.action({} as never)
    }
    const remove = vi.spyOn(requirement, '$delete')
    // Stands in for a refusal by the server: the page has to show the message and stay.
    remove.mockRejectedValueOnce({ statusCode: 401 })
    await pressDelete()
    expect(dispatch).not.toHaveBeenCalled()
    expect(toast).toHaveBeenCalledWith(
      expect.objectContaining({ messageId: 'delete.permission.denied.message' }),
    )
    // Marks the instance as being deleted and announces that before it resolves, so the page can
    // hear of the deletion from two sides. One navigation is expected all the same.
    remove.mockImplementationOnce(async () => {
      Object.assign(requirement, { isDeleting: true }).$$notify('update', requirement)
    })
    await pressDelete()
    expect(dispatch).toHaveBeenCalledExactlyOnceWith(
      stateGoBack({
        state: 'app.projects.tasks-requirements',
        params: { taskId: expect.any(String) as never },
        options: BY_ITSELF,
      }),
    )
  })
})

// In the sixth row the requirement is approved as well, yet the archived file decides the name.
// The third and last rows differ in the lock: a locked project changes the permission, while a
// locked asset task does not, as the context below is that of a project task.
it.each([
  ['pending', 'submitted', {}, 'fulfillment_submission_delete'],
  ['submitted', 'rejected', {}, 'fulfillment_submission_delete'],
  ['pending', 'submitted', { projectIsLocked: true }, 'fulfillment_submission_delete_locked'],
  ['submitted', 'approved', {}, 'fulfillment_approval_delete_locked'],
  ['approved', 'submitted', {}, 'fulfillment_approval_delete_locked'],
  ['approved', 'archived', {}, 'fulfillment_archived_delete_locked'],
  ['pending', 'submitted', { assetTaskIsLocked: true }, 'fulfillment_submission_delete'],
] as const)(
  'in a requirement that is %s, a file that is %s with %o needs "%s" to be deleted',
  (status, fileStatus, roleData, permission) => {
    const fulfillment = {
      id: 'f',
      collection: 'file-fulfillments',
      currentFileAsset: { id: 'a', collection: 'file-assets', status: fileStatus },
    }
    const context = { taskType: TaskType.PROJECT, requirement: { status }, roleData }
    expect(getDeletePermission(context, fulfillment)).toBe(permission)
  },
)
