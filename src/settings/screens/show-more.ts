import type angular from 'angular'
import { INFINITE_SCROLL_COMPLETE } from '~/core-components/searching/filtering/infinite-scroll'

const PAGE_SIZE = 50

/** For an `<infinite-scroll>` under rows of which hundreds may come. */
export function offerMore(scope: angular.IScope) {
  const page = Object.assign(scope, {
    limit: PAGE_SIZE,
    showMore() {
      page.limit += PAGE_SIZE
      scope.$applyAsync(() => scope.$broadcast(INFINITE_SCROLL_COMPLETE))
    },
  })
}
