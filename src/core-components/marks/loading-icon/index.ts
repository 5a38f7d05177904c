import angular from 'angular'
import { LOADED, LOADING, NO_DATA, NO_NETWORK } from '~/core-components/page/view-states'
import { realtimeModule } from '~/domain/realtime'
import { translationModule } from '~/platform/translation'
import { LoadingIconController } from './loading-icon-controller'
import '~/core-components/page/status-overlay/status-overlay.css'

const LOADING_STATE = Object.freeze({ LOADING, LOADED, NO_DATA, NO_NETWORK })

declare module '~/platform/services' {
  interface Services {
    LOADING_STATE: typeof LOADING_STATE
  }
}

/**
 * `<loading-icon icon-mode="vm.loadingMode">` stands in the place of a list without rows, and after
 * those that there are: it tells of a lost network and moves none. `hint` is the key of what belongs
 * there, and what the element holds is the way to the first of it. `found` counts what a search has left
 * of the list. One with `on-device` lists what this device holds, and needs no network.
 */
const loadingIcon = (): angular.IDirective => ({
  restrict: 'E',
  scope: {},
  transclude: true,
  bindToController: { iconMode: '=', found: '<?' },
  controller: LoadingIconController,
  controllerAs: 'loadingIcon',
  template: `
      <div ng-class="{ 'StatusOverlay_notice StatusOverlay_floating': loadingIcon.hasRows }">
        <div class="status-message-container" role="status" ng-show="loadingIcon.show">
          <img class="status-image" alt="" ng-src="{{loadingIcon.img}}">
          <div class="status-message" ng-bind="loadingIcon.label"></div>
          <p class="StatusOverlay__hint" ng-if="loadingIcon.hint">{{loadingIcon.hint | translate}}</p>
          <div class="StatusOverlay__step" ng-if="loadingIcon.isEmpty" ng-transclude></div>
          <button type="button" class="button StatusOverlay__retry" ng-if="loadingIcon.canRetry"
            ng-click="loadingIcon.retry()">{{::('default.retry.label' | translate)}}</button>
        </div>
      </div>`,
})

export const loadingIconModule = angular
  .module('app.components.loading-icon', [realtimeModule, translationModule])
  .constant('LOADING_STATE', LOADING_STATE)
  .controller('LoadingIconController', LoadingIconController)
  .directive('loadingIcon', loadingIcon).name
