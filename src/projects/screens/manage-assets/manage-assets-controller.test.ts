import angular from 'angular'
import { BehaviorSubject, of } from 'rxjs'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignOrganizationToModel, assignProjectToModel } from '~/app/model/actions'
import { getProject } from '~/app/model/selectors'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { permissionsModule } from '~/auth/permissions'
import { injectPermissions } from '~/auth/permissions/component-permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { buildBaseFilterMixin } from '~/core-components/searching/filtering'
import { mayLeavePage } from '~/core-utilities/misc'
import type { InstanceNamed } from '~/domain/entities'
import { eventually } from '~/domain/realtime/test-client'
import { constructAssetProjectId } from '~/projects/domain/project'
import { ParentStatusService } from '~/projects/parent-status-service'
import { ViewMode } from '~/state/enums'
import { ProjectsManageAssetsController } from './manage-assets-controller'
import { buildManageAssetsFilter } from './manage-assets-filter'
import { ProjectAssetsFilterService } from './project-assets-filter'

const areStatusesKnown$ = new BehaviorSubject(false)
const areAllRead$ = new BehaviorSubject(false)

// Live lists, in place of those that the store reads.
vi.mock('./asset-collections', () => ({
  showNewAsset: () => {},
  openAssetCollections: (
    _store: unknown,
    organization: InstanceNamed<'OrganizationDomain'>,
    project: InstanceNamed<'ProjectDomain'>,
  ) => ({
    assets: organization.$getAssetsList(),
    assetProjects: project.$getAssetProjectsList(),
    mode$: of('success'),
    areAllRead$,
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

type Scope = angular.IScope & { filterChanged(text: string): void }

let app: SampleApp
let project: string
let page: ProjectsManageAssetsController
let search: Scope['filterChanged']
const connection = { online: true, init() {} }
const $toast = {
  showMessage: vi.fn(async () => 1),
  showI18nMessage: vi.fn(async () => 1),
  showMessageSync: vi.fn(),
}
const $popup = { textInputConfirm: vi.fn(async () => true as true | undefined) }
const onError = vi.fn()

const idOf = (name: string) => app.idOf('assets', name)
const toggle = (...names: string[]) => {
  for (const name of names) page.listProps.onToggle(null, idOf(name))
}
const currentProject = () =>
  getProject(app.get('$ngRedux').getState()) as InstanceNamed<'ProjectDomain'>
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
  const $scope = app.get('$rootScope').$new() as Scope
  search = (text) => $scope.filterChanged(text)
  page = new ProjectsManageAssetsController(
    $scope,
    store,
    $popup as never,
    $toast as never,
    { text: (key: string) => key } as never,
    onError,
    connection,
    new ParentStatusService(store),
    app.get('FirebaseUtil'),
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

it('gives what the device holds at once to whoever asks', () => {
  const $scope = app.get('$rootScope').$new()
  const hold = (records: Record<string, unknown>) => ({ $toObservable: () => of(records) })
  const { getFilteredList$ } = app
    .get('ProjectsManageAssetsFilterMixin')({}, $scope)
    .initFiltering(hold({ a: { id: 'a', name: 'Mast' } }), hold({}))
  const labels: string[] = []
  getFilteredList$().subscribe((choices) => labels.push(...choices.map(({ label }) => label)))
  expect(labels).toEqual(['Mast'])
  $scope.$destroy()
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

it('finds nothing only once all assets are read', async () => {
  search('nowhere')
  await eventually(() => expect(page.listProps.choices).toEqual([]))
  expect(page.listProps.mode).toBe(ViewMode.LOADING)
  areAllRead$.next(true)
  await eventually(() => expect(page.listProps.mode).toBe(ViewMode.NO_DATA))
  search('')
  await eventually(() => expect(page.listProps.mode).toBe(ViewMode.SUCCESS))
})

it('leaves work alone that was finished after its asset was marked', async () => {
  const id = constructAssetProjectId(project, idOf('Scar Top mast'))
  const tellServer = (status: string) =>
    app.server.write({ [`asset-projects/${id}/status`]: status })
  const setStatus = (status: string) => {
    tellServer(status)
    return eventually(() => expect(page.assetProjectFilter?.[idOf('Scar Top mast')]).toBe(status))
  }
  toggle('Scar Top mast')
  await setStatus('complete')
  await page.save()
  expect($popup.textInputConfirm).not.toHaveBeenCalled()
  await setStatus('pending')

  toggle('Scar Top mast')
  $popup.textInputConfirm.mockImplementationOnce(async () => {
    await setStatus('complete')
    return true
  })
  await page.save()
  await setStatus('pending')

  toggle('Scar Top mast')
  $popup.textInputConfirm.mockImplementationOnce(async () => {
    // Too late for the page to hear of it.
    tellServer('complete')
    return true
  })
  await page.save()
  expect($toast.showI18nMessage.mock.calls).toEqual(
    Array(3).fill([
      {
        messageId: 'failure.refused.message',
        messageParams: { names: 'Scar Top mast' },
        i18nMessageParams: { reason: 'failure.locked.message' },
        type: 'error',
      },
    ]),
  )
  expect(isMember('Scar Top mast')).toBe(true)
  await setStatus('pending')
})

it('asks once before the tasks of assets go', async () => {
  toggle('Scar Top mast', 'Bowland Knotts mast')
  $popup.textInputConfirm.mockResolvedValueOnce(undefined)
  await page.save()
  expect($popup.textInputConfirm.mock.calls).toMatchObject([
    [{ title: 'Remove Assets', body: expect.stringContaining('Scar Top mast and Bowland') }],
  ])
  expect([isMember('Scar Top mast'), isMember('Bowland Knotts mast')]).toEqual([true, true])
  // They stay marked.
  toggle('Scar Top mast', 'Bowland Knotts mast')
  expect(page.listProps.marks.isExpected(idOf('Scar Top mast'))).toBe(true)
})

it('takes assets in and out, and counts only those that went well', async () => {
  const current = currentProject()
  const refused = idOf('Settle exchange roof')
  const addAsset = current.addAsset.bind(current)
  vi.spyOn(current, 'addAsset').mockImplementation((id) =>
    id === refused ? (Promise.reject({ code: 'unknown' }) as never) : addAsset(id),
  )
  toggle('Hawes cabinet 3', 'Settle exchange roof', 'Scar Top mast')
  await page.save()
  expect(texts()).toEqual(['Asset Added!', 'Asset Removed!'])
  expect($toast.showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: 'failure.refused.message',
    messageParams: { names: 'Settle exchange roof' },
    i18nMessageParams: { reason: 'server.default.error.message' },
    type: 'error',
  })
  expect([isMember('Hawes cabinet 3'), isMember('Scar Top mast')]).toEqual([true, false])
  const { marks } = page.listProps
  expect([marks.isExpected(refused), marks.isSent(refused)]).toEqual([false, false])
  await eventually(() => expect(marks.isSent(idOf('Hawes cabinet 3'))).toBe(false))
  expect(marks.isExpected(idOf('Hawes cabinet 3'))).toBe(true)
})

const getAsset = async (name: string) =>
  (await app.get('AssetDomain').$get(idOf(name))) as InstanceNamed<'AssetDomain'>

it('asks nobody who leaves while a new asset is saved, and holds it until it is stored', async () => {
  const asset = await getAsset('Sedbergh school roof')
  page.toggleNewAsset()
  const save = vi.fn(async () => asset).mockRejectedValueOnce({ status: 500 })
  page.assetEditor = { save, reset: vi.fn(), isBegun: () => true, getModel: () => asset }
  vi.spyOn(currentProject(), 'addAsset').mockResolvedValueOnce(null as never)
  const saving = page.save()
  expect([page.isDirty(), mayLeavePage()]).toEqual([false, true])
  await vi.waitFor(() => expect($toast.showMessageSync).toHaveBeenCalledOnce())
  $toast.showMessageSync.mock.lastCall?.[3].action.handler()
  await saving
  expect(texts()).toEqual(['Asset Added!'])
  expect($toast.showI18nMessage).not.toHaveBeenCalled()
  page.assetEditor = {}
  page.toggleNewAsset()
})

it('says that a new asset exists when the project does not get it', async () => {
  const asset = await getAsset('Hawes cabinet 10')
  page.toggleNewAsset()
  page.assetEditor = { save: async () => asset, reset: vi.fn(), getModel: () => asset }
  vi.spyOn(currentProject(), 'addAsset').mockRejectedValueOnce({ status: 403 } as never)
  await page.save()
  expect($toast.showI18nMessage).toHaveBeenCalledExactlyOnceWith({
    messageId: 'projects.assets.manage.created.message',
    messageParams: { names: 'Hawes cabinet 10' },
    i18nMessageParams: { reason: 'failure.permission.message' },
    type: 'error',
  })
  page.toggleNewAsset()
})
