/*
 * Keeps the scope's project in step with the store for as long as the view lives, and sets up
 * leaving the page when the project is deleted. The constructor does all the work.
 */
import type angular from 'angular'
import { distinctUntilChanged, map, takeUntil } from 'rxjs'
import type { ModelState } from '~/app/model/model-state'
import { getProject } from '~/app/model/selectors'
import { leaveWhenDeleted } from '~/app/navigation/leave-deleted'
import { navStates, projectStates } from '~/app/navigation/state-names'
import { getId } from '~/core-utilities/links'
import type { EventBus } from '~/core-utilities/misc'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { StoreService } from '~/state/store/store-service'

interface ProjectScope extends angular.IScope {
  project: ModelState['project']
}

/** Of the frame around the pages of the current project. */
export class ProjectController {
  static readonly $inject = ['$scope', '$ngRedux', 'EventBus']

  constructor(scope: ProjectScope, store: StoreService, bus: EventBus) {
    // Projects are compared by id, so a new object for the same project does not replace the one
    // on the scope. The assignment runs inside $applyAsync because store updates can come from
    // outside a digest. The subscription ends when the scope is destroyed.
    store.state$
      .pipe(
        map(getProject),
        distinctUntilChanged((previous, next) => getId(previous) === getId(next)),
        takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)),
      )
      .subscribe((project) => scope.$applyAsync(() => Object.assign(scope, { project })))
    const area = { root: projectStates.projectsRoot, lists: { project: navStates.projectsList } }
    leaveWhenDeleted(area, { scope, store, bus })
  }
}
