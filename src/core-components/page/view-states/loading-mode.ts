import type angular from 'angular'
import { combineLatest, map, type Observable, type Subscription } from 'rxjs'
import { LOADED, type LoadingMode, NO_DATA, PLACEHOLDER } from '~/state/loading-states'

export interface LoadingViewModel {
  loadingMode?: LoadingMode
}

/** A list, told no sooner than what a search leaves of it: both come to the screen together. */
export const toldWith = <List>(list$: Observable<List>, found$: Observable<unknown>) =>
  combineLatest([list$, found$]).pipe(map(([list]) => list))

type Follow<List> = (
  list$: Observable<List>,
  scope: angular.IScope,
  vm: LoadingViewModel,
  usePlaceholder?: boolean,
) => Subscription

/** Keeps the `loadingMode` of a screen true to its list. The caller ends the subscription. */
export const updateLoadingModeGeneric = <List>(
  hasData: (list: List) => boolean,
  ...[list$, scope, vm, usePlaceholder = false]: Parameters<Follow<List>>
) =>
  list$.subscribe((list) =>
    scope.$applyAsync(() => {
      const empty = usePlaceholder ? PLACEHOLDER : NO_DATA
      vm.loadingMode = hasData(list) ? LOADED : empty
    }),
  )

export const updateLoadingMode: Follow<readonly unknown[]> = (...followed) =>
  updateLoadingModeGeneric((list) => list.length > 0, ...followed)

/** The same for live collections of the realtime database. */
export const updateLoadingModeSize: Follow<{ $size(): number } | null | undefined> = (
  ...followed
) => updateLoadingModeGeneric((list) => Boolean(list?.$size()), ...followed)
