/*
 * Feeds made-up model states through the breadcrumb links and collects what comes out. The first
 * test follows one subscription through four states and then reads the list's owner from the
 * collected paths; the second looks at the label of an asset.
 */
import { BehaviorSubject } from 'rxjs'
import { expect, it } from 'vitest'
import type { NavigationBreadcrumbPath } from '~/core-components/page/breadcrumb'
import type { RootState } from '~/state/root-state'
import { TaskType } from '~/tasks/task-type'
import { buildAssetLink$, buildBreadcrumbPath$, getProjectIdFromPath } from './breadcrumb-links'

type Records = Record<string, { id: string; [field: string]: unknown } | undefined>

/**
 * A field without a record still gets its observable, with an undefined `item`, so that the
 * selectors find every level.
 */
const stateOf = (records: Records) =>
  ({
    model: {
      observables: Object.fromEntries(
        ['organization', 'project', 'assetProject', 'asset'].map((name) => [
          name,
          { item: records[name] },
        ]),
      ),
    },
  }) as unknown as RootState

it('leads from the organization down, and changes with its records only', () => {
  const organization = { id: 'o1', name: 'Orlin' }
  const state$ = new BehaviorSubject(stateOf({ organization }))
  const paths: NavigationBreadcrumbPath[][] = []
  buildBreadcrumbPath$({ state$, taskType: TaskType.ASSET }).subscribe((path) => paths.push(path))
  // The id stays "o1", so this state yields no path: four states give three paths, and the old
  // label stays in the later ones.
  state$.next(stateOf({ organization: { ...organization, name: 'Renamed' } }))
  const project = { id: 'p1', name: 'Bridge' }
  state$.next(stateOf({ organization, project }))
  // The empty short name makes the label fall back to the name of the asset.
  const assetProject = { id: 'a1p1', shortName: '', asset: { name: 'Pier 3' } }
  state$.next(stateOf({ organization, project, assetProject }))

  expect(paths.map((path) => path.map(({ label }) => label))).toEqual([
    ['Orlin', undefined, undefined],
    ['Orlin', 'Bridge', undefined],
    ['Orlin', 'Bridge', 'Pier 3'],
  ])
  const [first, , last] = paths as [NavigationBreadcrumbPath[], unknown, NavigationBreadcrumbPath[]]
  expect(getProjectIdFromPath(last, TaskType.ASSET)).toBe('a1p1')
  expect(getProjectIdFromPath(last, TaskType.TEMPLATE)).toBe('p1')
  // An empty crumb gives undefined, while a path too short to have the crumb gives null.
  expect(getProjectIdFromPath(first, TaskType.PROJECT)).toBeUndefined()
  expect(getProjectIdFromPath(first.slice(0, 2), TaskType.ASSET)).toBeNull()
})

// Only a name that is undefined gives way to the identifier; null is kept as the label.
it.each([
  [{ id: 'a1', identifier: 'HB-1' }, 'HB-1'],
  [{ id: 'a1', identifier: 'HB-1', name: null }, null],
])('names an asset %j "%s"', (asset, label) => {
  const labels: unknown[] = []
  buildAssetLink$(new BehaviorSubject(stateOf({ asset }))).subscribe((it) => labels.push(it.label))
  expect(labels).toEqual([label])
})
