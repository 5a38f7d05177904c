/*
 * Draws the asset choice list over a Redux store whose records come from memory, and puts three
 * timers on window. A controller made by hand holds the page's logic; a watch on its listProps
 * renders the React list again whenever they change. Actions of the controller go through a
 * wrapper that fills a list as soon as it is initialised, so no time for a network is measured.
 * The variable scope is shared: timeOpening destroys it and puts a new one in its place, and
 * timeSearch filters through the one that stands. Marking and searching need a page that is
 * already drawn.
 */
import angular from 'angular'
import { createRoot } from 'react-dom/client'
import { combineReducers, legacy_createStore as createStore, type Reducer } from 'redux'
import { of } from 'rxjs'
import { stateWith } from '~/app/model/test-state'
import type { AssetRecord } from '~/assets/asset-record'
import { injectPermissions } from '~/auth/permissions/component-permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { buildBaseFilterMixin } from '~/core-components/searching/filtering'
import { sortByProperty } from '~/core-utilities/lists'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import type { AssetProjectRecord } from '~/projects/project-record'
import { AssetChoiceList } from '~/projects/screens/manage-assets/asset-choice-list'
import { ProjectsManageAssetsController } from '~/projects/screens/manage-assets/manage-assets-controller'
import { buildManageAssetsFilter } from '~/projects/screens/manage-assets/manage-assets-filter'
import { ProjectAssetsFilterService } from '~/projects/screens/manage-assets/project-assets-filter'
import { projectsSlice } from '~/projects/store'
import { memberAssets, organizationAssets } from '~/projects/store/whole-lists'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { buildState$ } from '~/state/store/store-service'
import '../../src/app/styles/index.css'
import { afterDrawing, whenDrawn } from '../drawn-rows'
import { showKeys } from '../show-keys'

/**
 * An organization with 10,000 assets, of which the current project has 2,000. The device holds them in
 * the order of the server.
 */

const KINDS = ['Mast', 'Pole', 'Cabinet', 'Tower']
/**
 * Number 5 becomes "Pole 5" with the id a5 and the identifier CV-5, since 5 % 4 is 1. The sort
 * comes after the numbering, so a place in the list says nothing about the number in the id.
 */
const assets = Array.from({ length: 10_000 }, (_, index): AssetRecord => {
  const name = `${KINDS[index % KINDS.length]} ${index}`
  return { id: `a${index}`, collection: 'assets', name, identifier: `CV-${index}` }
}).sort(sortByProperty('name', true, true))
/**
 * Takes every fifth place of the sorted list, which gives 10,000 / 5 = 2,000 members spread over
 * all its length. A member's id is that of its asset with a p behind it: a5 would give a5p.
 */
const members = assets
  .filter((_, index) => index % 5 === 0)
  .map((asset): AssetProjectRecord => ({ id: `${asset.id}p`, status: 'pending', asset }))

const links = Object.fromEntries(members.map(({ id }) => [id, true]))
/**
 * Properties defined this way are not enumerable, so going through the keys still gives member ids
 * and nothing else. It is the same object as links; $toObservable may name relations because it is
 * read when called, after the assignment.
 */
const relations = Object.defineProperties(links, {
  $size: { value: () => members.length },
  $toObservable: { value: () => of(relations) },
})
const organization = { $id: 'o' }
const project = { $id: 'p', $getAssetProjectsRelations: () => relations }

const store = createStore(
  combineReducers({
    ...projectsSlice.reducers,
    // These two give back what they get. Without a reducer of that name, combineReducers would
    // leave the key out of the state.
    model: (state = {}) => state,
    choices: (state = {}) => state,
  }) as unknown as Reducer<RootState, ReduxAction>,
  stateWith({ organization, project }) as never,
)

/** What the lists ask for is there at once. */
const buildAnswer = (
  { actions }: typeof organizationAssets.reduxList | typeof memberAssets.reduxList,
  parentId: string,
  records: readonly { id: string }[],
) => {
  const list = Object.fromEntries(records.map((record) => [record.id, record]))
  // One page holds all the records, so there is no further one to ask for.
  const all = { hasMore: false, currentPage: 0, total: records.length }
  return ({ type }: ReduxAction) => {
    // Each answer minds the initList of its own list, and lets every other action pass.
    if (type !== actions.initList.TYPE) return
    store.dispatch(actions.loadSuccess({ list }, { parentId }))
    store.dispatch(actions.loadPageSuccess(all, { parentId }))
  }
}
const answers = [
  buildAnswer(organizationAssets.reduxList, organization.$id, assets),
  buildAnswer(memberAssets.reduxList, project.$id, members),
]
/**
 * The store takes the action first, so that a list is initialised before its records arrive. The
 * answers dispatch to the store itself and not through here, so they are not answered in turn.
 */
const dispatch = (action: ReduxAction) => {
  store.dispatch(action)
  for (const answer of answers) answer(action)
  return action
}

const mayAll = () => () => ({ permissions: { canCreate: true, canAdd: true, canRemove: true } })

const { name } = angular
  .module('bench', [persistentCacheModule])
  .run(provideSubscribeOnScope)
  .run(injectPermissions)
  .value('$state', { current: { name: 'bench' } })
  .value('rxPermissionsService', {
    userOrgRoleData$: of({}),
    userProjectRoleData$: of({}),
    orgState: mayAll,
    projectState: mayAll,
  })
  .factory('BaseFilterMixin', buildBaseFilterMixin)
  .constant('ProjectAssetsFilterService', ProjectAssetsFilterService)
  .factory('ProjectsManageAssetsFilterMixin', buildManageAssetsFilter)
/**
 * Nothing is bootstrapped on an element here, so the ng module has to be named. Creating the
 * injector also runs both run blocks, before any scope is made below.
 */
const injector = angular.injector(['ng', name])

showKeys()

const main = document.querySelector('main') as HTMLElement
const root = createRoot(main)

type Scope = angular.IScope & { filterChanged(text: string): void }

function openPage() {
  const scope = injector.get('$rootScope').$new() as Scope
  // In the store handed over, dispatch stands after the spread and so replaces the store's own;
  // otherwise the lists would never be answered.
  const page = new ProjectsManageAssetsController(
    scope,
    { ...store, dispatch, state$: buildState$(store) } as never,
    {} as never,
    { showMessage: () => {} } as never,
    {} as never,
    (error: unknown) => {
      throw error
    },
    { online: true },
    { isAssetProjectLocked: () => false } as never,
    {} as never,
    injector.get('ProjectsManageAssetsFilterMixin'),
  )
  // Compares by reference: a new listProps object renders the list, a change inside the old one
  // does not.
  scope.$watch(
    () => page.listProps,
    (props) => {
      const onToggle = (event: unknown, id?: string) => {
        // A click in React happens outside Angular's digest. The digest asked for after it lets
        // the watch see the new props and draw the mark.
        props.onToggle(event, id)
        scope.$applyAsync()
      }
      root.render(<AssetChoiceList {...props} onToggle={onToggle} />)
    },
  )
  // The first digest runs the watch at once, and that makes the first render.
  scope.$digest()
  return scope
}

let scope = openPage()

const isDrawn = () => document.querySelector('.ChoiceRow')

// Waiting for the old rows to go starts before they are taken away, so that their removal is not
// missed, and the clock starts when they are gone. The end is the time that whenDrawn gives; a
// drawing without rows makes the loop wait again.
window.timeOpening = async () => {
  const gone = whenDrawn(main)
  scope.$destroy()
  root.render(null)
  await gone
  const start = performance.now()
  scope = openPage()
  let end = start
  while (!isDrawn()) end = await whenDrawn(main)
  return end - start
}

// Needs a drawn row. The row counts as marked once its class differs from the one before the
// click, which is looked at once a frame; the wait for the drawing belongs to the time.
window.timeMarking = async () => {
  const row = document.querySelector<HTMLElement>('.ChoiceRow') as HTMLElement
  const before = row.className
  const start = performance.now()
  row.click()
  while (row.className === before) await new Promise(requestAnimationFrame)
  return (await afterDrawing()) - start
}

window.timeSearch = async (text) => {
  const rows = () => [...document.querySelectorAll('.ChoiceRow')]
  const list = document.querySelector('.List') as Element
  const start = performance.now()
  let end = start
  scope.filterChanged(text)
  // The length is asked for as well, because every() is true of an empty list, such as one between
  // two drawings. The text must occur in some row, or the wait has no end.
  const isFound = () => rows().length > 0 && rows().every((row) => row.textContent?.includes(text))
  while (!isFound()) end = await whenDrawn(list)
  return end - start
}
