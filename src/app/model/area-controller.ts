/*
 * Builds a controller that copies the current project or asset project from the store to its
 * scope, under the same name, until the scope is destroyed.
 */
import type angular from 'angular'
import { distinctUntilChanged, map, takeUntil } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { StoreService } from '~/state/store/store-service'
import { getAssetProject, getProject } from './selectors'

/** Of the frame around the pages of an area: their templates find the current record on its scope. */
export const buildAreaController = (name: 'project' | 'assetProject') =>
  class {
    static readonly $inject = ['$scope', '$ngRedux']

    constructor(scope: angular.IScope, store: StoreService) {
      // Records are compared by id, so a fresh copy of the same record does not touch the scope.
      // `$applyAsync` brings the change into a digest, as the store emits outside of Angular's own
      // events.
      store.state$
        .pipe(
          map((state) => (name === 'project' ? getProject(state) : getAssetProject(state))),
          distinctUntilChanged((previous, next) => getId(previous) === getId(next)),
          takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)),
        )
        .subscribe((record) => scope.$applyAsync(() => Object.assign(scope, { [name]: record })))
    }
  }
