/*
 * Shows the uploads that wait on the device and lets the member retry them or open a menu for a
 * refused one. The uploader service binds the list to the scope, and the template calls the two
 * functions put beside it.
 */
import type angular from 'angular'
import type { PendingUploadRecord } from '~/files/uploads/pending-upload'
import { showRefusedUploadMenu } from '~/files/uploads/refused-upload-menu'
import type { Services } from '~/platform/services'
import { offerMore } from './show-more'

/** Only a phone keeps its uploads: in a browser the page stays empty. */
export class PendingUploadsController {
  static readonly $inject = [
    '$scope',
    '$ngRedux',
    '$popup',
    'DeviceServices',
    'PersistentUploaderService',
  ]

  constructor(
    $scope: angular.IScope,
    $ngRedux: Services['$ngRedux'],
    $popup: Services['$popup'],
    DeviceServices: Services['DeviceServices'],
    queue: Services['PersistentUploaderService'],
  ) {
    const services = { $ngRedux, $popup, PersistentUploaderService: queue }
    offerMore($scope)
    Object.assign($scope, {
      // `tryUploads` is optional, so where the service lacks it a retry does nothing.
      retryUploads: () => queue.tryUploads?.(),
      showMenu: (upload: PendingUploadRecord) => showRefusedUploadMenu(services, upload),
    })
    if (DeviceServices.isWebView()) queue.bindToScope($scope, 'uploads')
  }
}
