/*
 * Turns the current records of the model into breadcrumbs that lead from the organization down.
 * One builder makes the link for each kind of record, and the path combines these links in a fixed
 * order. The project id is later read back from a path by position, so both must agree on that
 * order.
 */
import { combineLatest, distinctUntilChanged, map, type Observable } from 'rxjs'
import {
  getAssetModel,
  getAssetProjectModel,
  getOrganizationModel,
  getProjectModel,
} from '~/app/model/selectors'
import { BreadcrumbType, type NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import { getId } from '~/core-utilities/links'
import type { RootState } from '~/state/root-state'
import { TaskType } from '~/tasks/task-type'
import { assetProjectStates, assetsStates, navStates, projectStates } from './state-names'

type State$ = Observable<RootState>
type Path = readonly NavigationBreadcrumbPath[]

/** The way to a current record. It is the same until another one is current, and empty without one. */
const linkTo =
  <Item extends object>(
    select: (state: RootState) => Item | null | undefined,
    crumb: (item: Item) => NavigationBreadcrumbPath,
  ) =>
  (state$: State$): Observable<NavigationBreadcrumbPath> =>
    state$.pipe(
      map(select),
      distinctUntilChanged((previous, next) => getId(previous) === getId(next)),
      map((item) => (item ? { id: getId(item) ?? undefined, ...crumb(item) } : {})),
    )

/**
 * Like the other links it is compared by id alone, so a renamed record keeps its old label until
 * another one becomes current.
 */
export const buildOrganizationLink$ = linkTo(getOrganizationModel, ({ name }) => ({
  label: name,
  type: BreadcrumbType.organization,
  to: navStates.orgsList,
}))

export const buildProjectLink$ = linkTo(getProjectModel, ({ name }) => ({
  label: name,
  type: BreadcrumbType.project,
  to: projectStates.tasks,
}))

/**
 * An empty short name also falls back to the asset's name, and the label is undefined if there is
 * no asset either.
 */
export const buildAssetProjectLink$ = linkTo(getAssetProjectModel, ({ shortName, asset }) => ({
  label: shortName || asset?.name,
  type: BreadcrumbType.asset,
  to: assetProjectStates.tasks,
}))

/**
 * A name of null is kept, unlike one that is undefined: `??` here would show the identifier for
 * both.
 */
export const buildAssetLink$ = linkTo(getAssetModel, ({ name, identifier }) => ({
  label: name === undefined ? identifier : name,
  type: BreadcrumbType.asset,
  to: assetsStates.assetsHome,
}))

/** What stands above the pages of a kind of tasks. */
export const buildBreadcrumbPath$ = ({
  state$,
  taskType,
}: {
  state$: State$
  taskType: TaskType
}): Observable<NavigationBreadcrumbPath[]> =>
  combineLatest([
    buildOrganizationLink$(state$),
    buildProjectLink$(state$),
    ...(taskType === TaskType.ASSET ? [buildAssetProjectLink$(state$)] : []),
  ])

/** Whose lists such a page shows: the asset-project, or else the project. */
export function getProjectIdFromPath(path: Path | null | undefined, taskType: TaskType) {
  // The organization stands at 0, the project at 1 and the asset-project at 2. For an asset path
  // of only two crumbs, index 2 finds nothing and the result is null, not the project's id.
  const crumb = path?.[taskType === TaskType.ASSET ? 2 : 1]
  // A crumb without a record is an empty object, so its id comes out as undefined rather than
  // null.
  return crumb ? crumb.id : null
}
