/*
 * Drives the controller of the asset list against a sample app with a real store and records. The
 * cases share one page and cover opening an asset, removing one, and losing the right to see the
 * list. The last case changes the server's permissions and the current project, so a case added
 * after it would start from that state.
 */
import angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { animatedStateGo, BY_ITSELF, stateGoBack } from '~/app/navigation/router-actions'
import { projectStates } from '~/app/navigation/state-names'
import { permissionsModule } from '~/auth/permissions'
import { injectPermissions } from '~/auth/permissions/component-permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import type { showContextMenuByPermission } from '~/core-components/overlays/context-menu'
import { eventually } from '~/domain/realtime/test-client'
import { constructAssetProjectId } from '~/projects/domain/project'
import { ParentStatusService } from '~/projects/parent-status-service'
import { assetProjectListActions } from '~/projects/store/list-actions'
import { ProjectsAssetProjectsListController } from './asset-projects-controller'

const module = angular
  .module('test.asset-projects', [])
  .run(provideSubscribeOnScope)
  .run(injectPermissions).name

let app: SampleApp
let project: string
let page: ProjectsAssetProjectsListController
const textInputConfirm = vi.fn(async () => true)
const showI18nMessage = vi.fn()
const dispatch = vi.fn()

/**
 * The id is joined from project and asset, the form under which AssetProjectDomain looks up the
 * record.
 */
const rowOf = (name: string, status = 'pending') => {
  const id = app.idOf('assets', name)
  const joined = constructAssetProjectId(project, id)
  return { id: joined, shortName: name, status, asset: { id } }
}
/**
 * Opens the row's menu, or the project's when no row is given, and reads the entries from the
 * first dispatched action, hence the clearing before it.
 */
const entriesOf = (...open: [row?: ReturnType<typeof rowOf>]) => {
  dispatch.mockClear()
  if (open[0]) page.listProps.onItemContextMenu(null, open[0])
  else page.listProps.onClickOptions()
  const [menu] = dispatch.mock.calls[0] as [ReturnType<typeof showContextMenuByPermission>]
  return menu.payload.actions
}

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, module)
  project = app.idOf('projects', 'Mast strengthening 2026')
  const store = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  // showMenu dispatches nothing without an organization and a project, so both are in place before
  // a menu is opened.
  store.dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  store.dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  // State comes from the real store, while dispatch goes to the mock: what the page sends is
  // recorded but not applied. Empty objects will do for services called only when a menu entry
  // runs; buildContextAction is called whenever a menu is built, so it must return a list.
  page = new ProjectsAssetProjectsListController(
    app.get('$rootScope').$new(true),
    { getState: store.getState, dispatch } as never,
    { textInputConfirm } as never,
    { showI18nMessage } as never,
    {} as never,
    new ParentStatusService(store),
    app.get('AssetDomain'),
    app.get('AssetProjectDomain'),
    {} as never,
    { buildContextAction: () => [] } as never,
  )
  // Vitest runs a function returned from beforeAll as the teardown.
  return app.stop
})
beforeEach(() => dispatch.mockClear())

it('opens the tasks of an asset once, however often it is pressed, and nothing of a gone one', async () => {
  // Counts page changes alone, since opening an asset also dispatches the asset and its project
  // record.
  const pages = () => dispatch.mock.calls.filter(([{ type }]) => type === animatedStateGo.TYPE)
  await page.goToAsset(rowOf('Hawes cabinet 3'))
  expect(dispatch).not.toHaveBeenCalled()
  const row = rowOf('Scar Top mast')
  // The second call comes while the first is still loading, and blockPromise lets just one
  // through.
  await Promise.all([page.goToAsset(row), page.goToAsset(row)])
  expect(pages()).toHaveLength(1)
})

it('takes an asset out once a word was typed, and none that is finished', async () => {
  const row = rowOf('Scar Top mast')
  const remove = entriesOf(row).at(-1)
  expect(remove).toMatchObject({ permission: 'project_assets_delete', target: { id: project } })
  dispatch.mockClear()
  await remove?.action.action({} as never)
  expect(dispatch).toHaveBeenCalledExactlyOnceWith(
    assetProjectListActions.deleteItem(
      { id: row.id, label: 'Scar Top mast' },
      { parentId: project },
    ),
  )
  const left = entriesOf(rowOf('Scar Top mast', 'complete')).map(({ permission }) => permission)
  // 'complete' locks the row: import asks for the "_locked" permission, and the entry for removal
  // is gone.
  expect(left).toEqual([
    'asset_project_tasks_import_locked',
    'asset_project_tasks_view',
    'asset_task_fulfillments_view',
  ])
})

it('sends away whose role in a private project does not show its assets', async () => {
  const grant = '_roles-projects-meta/admin/links/permissions/project_assets_view'
  app.server.write({ [grant]: null })
  const hidden = app.idOf('projects', 'Near miss at Morecambe pier')
  // This is the store's real dispatch, not the mock, so the current project does change and the
  // page's permission stream can react.
  const { dispatch: assign } = app.get('$ngRedux')
  assign(assignProjectToModel(await app.get('ProjectDomain').$get(hidden)))
  await eventually(() =>
    expect(dispatch.mock.calls).toEqual([
      [stateGoBack({ state: projectStates.tasks, options: BY_ITSELF })],
    ]),
  )
  expect(showI18nMessage).toHaveBeenCalledOnce()
})
