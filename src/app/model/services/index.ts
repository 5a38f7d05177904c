import angular from 'angular'
import { buildAppNavigatorService } from './app-navigator-service'
import { ChildModelDeletedManager } from './child-model-deleted-manager'
import { buildModelStateCache } from './model-state-cache'

/** What the legacy layer finds beside the app model. */
export const modelServicesModule = angular
  .module('app.app-model', [])
  .factory('appNavigatorService', buildAppNavigatorService)
  .service('childModelDeletedManager', ChildModelDeletedManager)
  .factory('modelStateCache', buildModelStateCache).name
