import type angular from 'angular'
import { leaveWhenDeleted } from '~/app/navigation/leave-deleted'
import { assetsStates, navStates } from '~/app/navigation/state-names'
import type { EventBus } from '~/core-utilities/misc'
import type { StoreService } from '~/state/store/store-service'

/** Of the frame around the pages of the current asset, and of the project that it takes part in. */
export class AssetController {
  static readonly $inject = ['$scope', '$ngRedux', 'EventBus']

  constructor(scope: angular.IScope, store: StoreService, bus: EventBus) {
    const lists = {
      asset: navStates.assetsList,
      assetProject: navStates.assetProjectsList,
      project: navStates.projectsList,
    }
    leaveWhenDeleted({ root: assetsStates.assetsRoot, lists }, { scope, store, bus })
  }
}
