/*
 * Tests the controller of the task list for a project and for its template, with permissions and
 * model data from a sample app. State is read from the real store, but dispatch is a mock, so
 * commands are checked by the actions they send and the state stays as it was set up. Tests of the
 * menus open one through the list's handlers and read its entries from the first dispatched
 * action. Some run an entry as a click would.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { permissionsModule } from '~/auth/permissions'
import { injectPermissions } from '~/auth/permissions/component-permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { PLACEHOLDER_MILESTONE } from '~/milestones/placeholder-milestone'
import { ParentStatusService } from '~/projects/parent-status-service'
import { getTaskListActions } from '~/tasks/store/lists'
import { TaskType } from '~/tasks/task-type'
import { TasksListController } from './tasks-list-controller'

/**
 * The controller imports its permission streams instead of having them injected, so the run block
 * from the same module is registered here next to the one for scopes.
 */
const module = angular
  .module('test.tasks-list', [])
  .run(provideSubscribeOnScope)
  .run(injectPermissions).name

let app: SampleApp
let project: string
const dispatch = vi.fn()
const openCreateTask = vi.fn()
const plans = { openImport: vi.fn(), openExport: vi.fn() }
const ask = { confirm: vi.fn(async () => true), countdownConfirm: vi.fn(async () => true) }

/**
 * The arguments follow $inject. The download service is an empty object, so a test that downloads
 * files needs a mock in its place.
 */
function open(taskType: TaskType) {
  return new TasksListController(
    app.get('$rootScope').$new(),
    { getState: app.get('$ngRedux').getState, dispatch } as never,
    ask as never,
    plans as never,
    new ParentStatusService(app.get('$ngRedux')),
    app.get('MilestoneDomain'),
    {} as never,
    { buildContextAction: () => [] } as never,
    { openCreateTask, openCreateMilestone: vi.fn() },
    { taskType },
  )
}

/** The commands of the menu that was opened, each with its permission. */
const menu = () => {
  // Reads the first dispatch since the mock was cleared, so the menu has to be opened before
  // anything else is dispatched, and read before the mock is cleared again.
  const [shown] = dispatch.mock.calls[0] as [ReturnType<typeof showContextMenuByPermission>]
  return shown.payload.actions
}
const offered = () => menu().map(({ permission, action }) => [action.messageId, permission])

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, module)
  project = app.idOf('projects', 'Mast strengthening 2026')
  const store = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  store.dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  store.dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  return app.stop
})
beforeEach(() => void vi.clearAllMocks())

/**
 * These plain records need not exist in the sample data: the menus and the deletion work with the
 * ids and links they carry.
 */
const milestone = {
  id: 'm1',
  collection: 'milestones',
  name: 'Phase 2',
  project: { id: 'p1', collection: 'projects' },
}
/**
 * Keeps the project link of the milestone, p1.
 */
const task = { ...milestone, id: 't1', collection: 'tasks', name: 'Pump' }

it('offers nothing before the rights of the member are known, and then what they allow', async () => {
  const page = open(TaskType.PROJECT)
  const rights = { canAddTask: true, canAddMilestone: true, canDownloadFiles: true, canEdit: true }
  expect(page.listProps).toMatchObject({ canAddTask: false, canEdit: false })
  await vi.waitFor(() => expect(page.listProps).toMatchObject(rights))
  const template = open(TaskType.TEMPLATE)
  // Waiting for a right that the template does have proves that the rights have arrived. The two
  // refusals below then come from the kind of task and not from an early look.
  await vi.waitFor(() => expect(template.listProps.canAddTask).toBe(true))
  expect(template.listProps).toMatchObject({ canDownloadFiles: false, canEdit: false })
})

it('has of a template no files and no way to edit the project', () => {
  open(TaskType.TEMPLATE).listProps.onClickOptions()
  expect(offered()).toEqual([
    ['tasks.context.milestones.create.label', 'template_milestone_data_create'],
    ['tasks.context.tasks.create.label', 'template_task_data_create'],
    ['tasks.context.tasks.import.label', 'project_template_tasks_import'],
    ['tasks.context.tasks.export.label', 'project_template_tasks_view'],
  ])
  menu()
    .at(-1)
    ?.action.action({} as never)
  // The template is exported from the project itself, hence assetLevel false, but with the type of
  // an asset's plan.
  expect(plans.openExport).toHaveBeenCalledExactlyOnceWith(
    { project, assetLevel: false, type: 'asset' },
    'Mast strengthening 2026',
  )
})

it.each([
  [{ status: 'pending' }, 'template_task_data_delete'],
  [{ status: 'approved' }, 'template_task_data_delete_locked'],
  [{ isPrivate: true }, 'task_data_delete'],
] as const)('a template task with %o can be deleted by whoever has "%s"', (state, permission) => {
  // The match also fixes the length: deletion is the only command. Its target is the task, not the
  // project, and a private task needs the permission without the template prefix.
  open(TaskType.TEMPLATE).listProps.onTaskContextMenu(null, { ...task, ...state })
  expect(menu()).toMatchObject([{ permission, target: { id: 't1', collection: 'tasks' } }])
})

it('opens one form for a task of the milestone of its row, and takes no offence when it is closed', async () => {
  const { onMilestoneAddTask } = open(TaskType.PROJECT).listProps
  // The placeholder is passed as a copy, so it must be recognised by its id. The form then opens
  // without a milestone, which gives the undefined in the expected list.
  await onMilestoneAddTask(null, { ...PLACEHOLDER_MILESTONE })
  const id = app.idOf('milestones', 'Before the first climb')
  // The rejection stands for a form closed without a task; the awaited promise must still resolve.
  openCreateTask.mockRejectedValueOnce(undefined)
  const closed = onMilestoneAddTask(null, { ...milestone, id })
  // Comes while the first press is still reading the milestone, so it must not reach the form.
  onMilestoneAddTask(null, { ...milestone, id })
  await closed
  expect(openCreateTask.mock.calls.map(([found]) => found?.$id)).toEqual([undefined, id])
})

it('deletes a milestone only after telling that its tasks go with it', async () => {
  // Holds for the first run only; the second falls back to the default yes.
  ask.countdownConfirm.mockResolvedValueOnce(false)
  const { onClickOptionsButton } = open(TaskType.PROJECT).listProps
  onClickOptionsButton(null, milestone)
  const remove = menu().at(-1)?.action
  // The command was taken out of the menu beforehand, since clearing also removes the action it
  // was read from.
  dispatch.mockClear()
  await remove?.action({} as never)
  expect(dispatch).not.toHaveBeenCalled()
  await remove?.action({} as never)
  expect(ask.countdownConfirm).toHaveBeenLastCalledWith({
    title: 'Delete Milestone',
    template: expect.stringContaining('This will delete all associated tasks.'),
  })
  const { deleteItem } = getTaskListActions(TaskType.PROJECT)
  // The parent p1 comes from the project link of the milestone, not from the project open in the
  // store.
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(
    deleteItem({ id: 'm1', collection: 'milestones', label: 'Phase 2' }, { parentId: 'p1' }),
  )
})
