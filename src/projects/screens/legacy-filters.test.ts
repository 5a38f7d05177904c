import angular from 'angular'
import { of } from 'rxjs'
import { afterAll, expect, it, vi } from 'vitest'
import { filtersModule } from '~/core-components/searching'
import { rest, startLegacy, until } from '~/core-components/test-legacy'
import { buildAssetProjectsFilter } from './asset-projects-filter'
import { buildProjectsFilter } from './projects-filter'

const module = angular
  .module('test.project-filters', [filtersModule])
  .factory('ProjectsFilterMixin', buildProjectsFilter)
  .factory('ProjectsAssetProjectsFilterMixin', buildAssetProjectsFilter).name

type Controls = angular.IScope & {
  filterChanged(text: string): void
  onFilterOptionsUpdate(options: object): void
  onSortOptionsUpdate(options: object): void
}

const row = (name: string, others: object = {}) => ({
  asset: { identifier: `ID-${name}` },
  toString: () => name,
  ...others,
})

const live = (records: object[]) => {
  const list = Object.create({ $size: () => records.length, $toObservable: () => of(list) })
  return Object.assign(list, { ...records })
}

function open(list: unknown) {
  const { get, scope } = startLegacy([module], { $state: { current: { name: 'test' } } as never })
  const build = get('ProjectsAssetProjectsFilterMixin')
  const vm: Parameters<typeof build>[0] = {}
  const filter = build(vm, scope)
  filter.initFiltering(list)
  return { vm, filter, scope: scope as Controls, names: () => [vm.filteredList].flat().map(String) }
}

// The last page signals a little later.
afterAll(() => rest(150))

it('finds assets by status and text, in the order of their names', async () => {
  const { names, scope, vm } = open(
    live([
      row('site 10', { status: 'pending' }),
      row('Site 2', { status: 'complete' }),
      row('Zeta'),
      row('Gone', { isDeleting: true }),
    ]),
  )
  await until(() => expect(names()).toEqual(['Site 2', 'site 10', 'Zeta']))
  expect(vm.loadingMode).toBe(1)
  scope.onFilterOptionsUpdate({ status: { pending: true } })
  await until(() => expect(names()).toEqual(['site 10', 'Zeta']))
  scope.onSortOptionsUpdate({ currentMethod: 'descending', property: 'name' })
  await until(() => expect(names()).toEqual(['Zeta', 'site 10']))
  scope.filterChanged('id-Z')
  await until(() => expect(names()).toEqual(['Zeta']))
})

it('shows twenty assets at a time', async () => {
  const { filter, names } = open(live(Array.from({ length: 45 }, (_, index) => row(`${index}`))))
  await until(() => expect(names()).toHaveLength(20))
  filter.updateLimit('filteredList')
  await vi.waitFor(() => expect(names()).toHaveLength(40))
  expect(filter.size('filteredList')).toBe(45)
})

it('shows any other list as it is', () => {
  const list = [row('b', { isDeleting: true }), row('a')]
  expect(open(list).vm.filteredList).toBe(list)
})

it('shows projects by status and name, the private ones marked', async () => {
  const { get, scope } = startLegacy([module])
  const selector: { filteredList?: { name: string; isPrivate: boolean }[]; loadingMode?: 1 } = {}
  Object.assign(scope, { selector })
  get('ProjectsFilterMixin')(selector, scope).initFiltering(
    of(
      live([{ name: 'b', status: 'pending' }, { name: 'c', status: 'unheard-of' }, { name: 'a' }]),
    ),
    of(live([{ name: 'b' }])),
  )
  const shows = (names: string[]) =>
    until(() => {
      scope.$apply()
      const shown = selector.filteredList?.map(
        ({ name, isPrivate }) => name + (isPrivate ? '*' : ''),
      )
      expect(shown).toEqual(names)
    })
  await shows(['a', 'b', 'b*'])
  const { onFilterOptionsUpdate } = scope as Controls
  onFilterOptionsUpdate({ status: { pending: false } })
  await shows(['a', 'b*'])
})
