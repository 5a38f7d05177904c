/*
 * Tests the page of one task against a sample app: the task, the rights and the model data come
 * from the app, while dispatch, the two confirmations and the file download are mocks. A test
 * opens a page by the name of a task and, where it needs a command, takes it from the menu that
 * the page dispatches. The mocks are shared by the tests and cleared before each one. The router
 * state is a variable of its own, so that a test can move the member to another page without real
 * navigation.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { ChildModelDeletedManager } from '~/app/model/services/child-model-deleted-manager'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { permissionsModule } from '~/auth/permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { ParentStatusService } from '~/projects/parent-status-service'
import { getTaskListActions } from '~/tasks/store/lists'
import { TaskType } from '~/tasks/task-type'
import { TasksDetailsController } from './tasks-details-controller'

/**
 * The constructor calls $subscribeOnScope on its scope, so the run block has to be registered
 * before any page is opened.
 */
const module = angular.module('test.task-page', []).run(provideSubscribeOnScope).name

let app: SampleApp
/**
 * Read anew at each getState call, so a test can change the route after the page was built.
 */
let router: object
const dispatch = vi.fn()
/**
 * Both confirmations say yes unless a test queues another answer; clearing the mocks between tests
 * removes their calls but keeps this default.
 */
const ask = { confirm: vi.fn(async () => true), countdownConfirm: vi.fn(async () => true) }
const files = { downloadTaskFiles: vi.fn() }
const taskListState = 'app.projects.tasks'

async function open(name: string, taskType: TaskType = TaskType.PROJECT) {
  const task = await app.get('TaskDomain').$get(app.idOf('tasks', name))
  if (!task) throw new Error(`There is no task ${name}`)
  router = { currentParams: { taskId: task.$id } }
  // The fake injector knows just these two names and answers has() with false for others.
  const services: Record<string, object> = {
    FilesDownloadService: files,
    timerExportService: { buildContextAction: () => [] },
  }
  const store = app.get('$ngRedux')
  // The arguments are positional and follow the order of $inject, so a change there has to be
  // repeated here.
  const page = new TasksDetailsController(
    app.get('$rootScope').$new(),
    {
      has: (service: string) => service in services,
      get: (service: string) => services[service],
    } as never,
    { getState: () => ({ ...store.getState(), router }), dispatch } as never,
    ask as never,
    new ParentStatusService(store),
    app.get('rxPermissionsService'),
    new ChildModelDeletedManager(),
    task,
    { taskType, taskListState },
  )
  return { page, task }
}

/** The commands of the menu that the page opens. */
function menuOf(page: TasksDetailsController) {
  // The page hands its menu over by dispatching an action, so the commands are read from the
  // payload of the latest dispatch. The mock is cleared afterwards, which lets a test count only
  // what the chosen command dispatches.
  page.viewProps.onClickOptions()
  const [shown] = dispatch.mock.lastCall as [ReturnType<typeof showContextMenuByPermission>]
  dispatch.mockClear()
  return shown.payload.actions
}

/**
 * Relies on deletion being the last entry of the menu. The promise settles with the command, so a
 * test can await the whole deletion.
 */
async function deleteBy(page: TasksDetailsController) {
  await menuOf(page)
    .at(-1)
    ?.action.action({} as never)
}

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, module)
  const store = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  store.dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  const project = app.idOf('projects', 'Mast strengthening 2026')
  store.dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  // Vitest runs a function returned from beforeAll as the teardown, so the app stops after the
  // last test.
  return app.stop
})
beforeEach(() => void vi.clearAllMocks())

it('offers nothing before the rights of the member are known, and then what they allow', async () => {
  const { page } = await open('As-built drawings')
  // This has to be checked before anything is awaited: the rights arrive through $applyAsync,
  // after the constructor has returned.
  expect(page.viewProps).toMatchObject({ canAddReq: false, canDownloadFiles: false })
  const rights = { canAddReq: true, canDownloadFiles: true }
  await vi.waitFor(() => expect(page.viewProps).toMatchObject(rights))
})

it.each([
  ['As-built drawings', TaskType.PROJECT, '', ''],
  ['Load calculation for the new bracing', TaskType.PROJECT, '', '_locked'],
  ['Photograph all four faces from the ground', TaskType.TEMPLATE, 'template_', ''],
] as const)(
  'the menu of "%s" (%s) needs the permissions for it',
  async (name, type, prefix, locked) => {
    const { page, task } = await open(name, type)
    const target = { id: task.$id, collection: 'tasks' }
    // For the template this gives template_task_requirements_create, and for the locked task
    // task_requirements_create_locked. Viewing the files takes the prefix but no suffix, as a lock
    // does not change who may see them.
    const adding = `${prefix}task_requirements_create${locked}`
    expect(menuOf(page)).toMatchObject([
      {
        permission: adding,
        action: { messageId: 'tasks.details.context.addreq.file.label' },
        target,
      },
      {
        permission: adding,
        action: { messageId: 'tasks.details.context.addreq.form.label' },
        target,
      },
      {
        permission: `${prefix}task_fulfillments_view`,
        action: { messageId: 'tasks.details.context.download.files.label' },
        target,
      },
      {
        permission: `${prefix}task_data_delete${locked}`,
        action: { messageId: 'tasks.details.context.delete.label' },
        target,
      },
    ])
  },
)

it('asks once at a time before a task is deleted, and stays when that fails', async () => {
  const { page, task } = await open('As-built drawings')
  const remove = vi.spyOn(task, '$delete')
  // The question is held open by a promise that the test settles itself, so that a second deletion
  // can be tried while the first still waits.
  let answer = (_isSure: boolean) => {}
  ask.confirm.mockReturnValueOnce(new Promise<boolean>((resolve) => (answer = resolve)))
  const first = deleteBy(page)
  // This await also shows that the second call settles without waiting for the first; otherwise
  // the test would hang here, before the answer is given.
  await deleteBy(page)
  answer(false)
  await first
  expect([ask.confirm.mock.calls.length, remove.mock.calls.length]).toEqual([1, 0])

  const err = { statusCode: 401 }
  remove.mockRejectedValueOnce(err)
  await deleteBy(page)
  const { deleteItemError } = getTaskListActions(TaskType.PROJECT)
  // Exactly one dispatch means that the error was reported and that no stateGoBack followed it.
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({
      type: deleteItemError.TYPE,
      payload: expect.objectContaining({ id: task.$id, label: 'As-built drawings', err }),
    }),
  )
})

it('says of a task of the template that it goes from all assets', async () => {
  const { page, task } = await open('Photograph all four faces from the ground', TaskType.TEMPLATE)
  // The deletion is replaced, so the task stays in the sample data; only the kind of question and
  // its title matter here.
  vi.spyOn(task, '$delete').mockResolvedValueOnce(undefined)
  await deleteBy(page)
  expect(ask.countdownConfirm).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ title: 'Delete Template Task' }),
  )
})

it('leaves once for the list when its task is being deleted, but only while it is on screen', async () => {
  const { page, task } = await open('Tension record for all guy wires')
  // Imitates news of a deletion that did not start on this page: the record is marked and its
  // watchers are notified.
  const tell = () => Object.assign(task, { isDeleting: true }).$$notify('update', task)
  const shown = router
  // With another task in the route the page must stay quiet, and this attempt must not use up its
  // single departure.
  router = { currentParams: { taskId: 'another' } }
  tell()
  expect(dispatch).not.toHaveBeenCalled()

  router = shown
  await deleteBy(page)
  // The route still names the task, because dispatch is a mock and nothing navigates. So it is the
  // page's own memory of having left that prevents a second dispatch here.
  tell()
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(
    stateGoBack({ state: taskListState, options: BY_ITSELF }),
  )
})
