import angular from 'angular'
import { BehaviorSubject, of } from 'rxjs'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { permissionsModule } from '~/auth/permissions'
import { injectPermissions } from '~/auth/permissions/component-permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { buildBaseFilterMixin } from '~/core-components/searching/filtering'
import type { InstanceNamed } from '~/domain/entities'
import { eventually } from '~/domain/realtime/test-client'
import { constructAssetProjectId } from '~/projects/domain/project'
import { ParentStatusService } from '~/projects/parent-status-service'
import { ProjectsManageAssetsController } from './manage-assets-controller'
import { buildManageAssetsFilter } from './manage-assets-filter'
import { ProjectAssetsFilterService } from './project-assets-filter'

const areStatusesKnown$ = new BehaviorSubject(false)

// Live lists, in place of those that the store reads.
vi.mock('./asset-collections', () => ({
  openAssetCollections: (
    _store: unknown,
    organization: InstanceNamed<'OrganizationDomain'>,
    project: InstanceNamed<'ProjectDomain'>,
  ) => ({
    assets: organization.$getAssetsList(),
    assetProjects: project.$getAssetProjectsList(),
    mode$: of('success'),
    areStatusesKnown$,
  }),
}))

const module = angular
  .module('test.manage-assets', [])
  .run(provideSubscribeOnScope)
  .run(injectPermissions)
  .value('$state', { current: { name: 'test' } })
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .constant('ProjectAssetsFilterService', ProjectAssetsFilterService)
  .factory('ProjectsManageAssetsFilterMixin', buildManageAssetsFilter).name

let app: SampleApp
let project: string
let page: ProjectsManageAssetsController
const connection = { online: true, init() {} }
const $toast = { showMessage: vi.fn(async () => 1), showI18nMessage: vi.fn(async () => 1) }
const onError = vi.fn()

const idOf = (name: string) => app.idOf('assets', name)
const toggle = (...names: string[]) => {
  for (const name of names) page.listProps.onToggle(null, idOf(name))
}
const isMember = (name: string) =>
  app.server.read(`asset-projects/${constructAssetProjectId(project, idOf(name))}`) !== null
const texts = () => $toast.showMessage.mock.calls.map(([text]: unknown[]) => text)

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, module)
  project = app.idOf('projects', 'Mast strengthening 2026')
  const store = app.get('$ngRedux')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  store.dispatch(assignOrganizationToModel(await app.get('OrganizationDomain').$get(organization)))
  store.dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  page = new ProjectsManageAssetsController(
    app.get('$rootScope').$new(),
    store,
    $toast as never,
    onError,
    connection,
    new ParentStatusService(store),
    app.get('ProjectsManageAssetsFilterMixin'),
  )
  await eventually(() => expect(page.listProps.choices.length).toBeGreaterThan(10))
  await eventually(() => expect(page.listProps.marks.canToggle(idOf('Hawes cabinet 3'))).toBe(true))
  // Its work may be finished, which would lock it.
  expect(page.listProps.marks.canToggle(idOf('Scar Top mast'))).toBe(false)
  areStatusesKnown$.next(true)
  await eventually(() => expect(page.listProps.marks.canToggle(idOf('Scar Top mast'))).toBe(true))
  return app.stop
})
beforeEach(() => {
  vi.clearAllMocks()
  connection.online = true
})

it('lists the assets of the project first', () => {
  const [first, , , fourth] = page.listProps.choices
  expect([first?.label, fourth?.label]).toEqual(['Bowland Knotts mast', 'Grange promenade pole'])
})

it('sends nothing without a mark, nor without a network', async () => {
  await page.save()
  expect(texts()).toEqual(['You must select an asset first!'])
  toggle('Hawes cabinet 3')
  connection.online = false
  await page.save()
  expect($toast.showI18nMessage).toHaveBeenCalledWith({
    messageId: 'default.error.offline.message',
    type: 'error',
  })
  expect([
    isMember('Hawes cabinet 3'),
    page.listProps.marks.isSent(idOf('Hawes cabinet 3')),
  ]).toEqual([false, false])
  toggle('Hawes cabinet 3')
})

it('takes assets in and out, and counts only those that went well', async () => {
  const store = app.get('$ngRedux')
  const current = store.getState().model.project as NonNullable<
    ReturnType<typeof store.getState>['model']['project']
  >
  const refused = idOf('Settle exchange roof')
  const addAsset = current.addAsset.bind(current)
  vi.spyOn(current, 'addAsset').mockImplementation((id) =>
    id === refused ? (Promise.reject({ code: 'unknown' }) as never) : addAsset(id),
  )
  toggle('Hawes cabinet 3', 'Settle exchange roof', 'Scar Top mast')
  await page.save()
  expect(texts()).toEqual(['Asset Added!', 'Asset Removed!'])
  expect($toast.showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: 'server.default.error.message',
    type: 'error',
  })
  expect([isMember('Hawes cabinet 3'), isMember('Scar Top mast')]).toEqual([true, false])
  const { marks } = page.listProps
  expect([marks.isExpected(refused), marks.isSent(refused)]).toEqual([false, false])
  await eventually(() => expect(marks.isSent(idOf('Hawes cabinet 3'))).toBe(false))
  expect(marks.isExpected(idOf('Hawes cabinet 3'))).toBe(true)
})
