import type angular from 'angular'
import type { Services } from '~/platform/services'
import { offerMore } from './show-more'

/** Only a phone keeps its uploads: in a browser the page stays empty. */
export class PendingUploadsController {
  static readonly $inject = ['$scope', 'DeviceServices', 'PersistentUploaderService']

  constructor(
    $scope: angular.IScope,
    DeviceServices: Services['DeviceServices'],
    queue: Services['PersistentUploaderService'],
  ) {
    offerMore($scope)
    Object.assign($scope, { retryUploads: () => queue.tryUploads?.() })
    if (DeviceServices.isWebView()) queue.bindToScope($scope, 'uploads')
  }
}
