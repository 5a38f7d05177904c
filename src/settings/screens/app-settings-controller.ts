import type angular from 'angular'
import type { AuthService } from '~/auth/auth-service'
import { CLIENT_VERSION } from '~/core-utilities/constants'
import type { Services } from '~/platform/services'
import type { AppSettings } from '~/settings/app-settings'

export class AppSettingsController {
  static readonly $inject = ['$scope', '$settings', 'AuthService', 'DeviceServices']

  constructor(
    $scope: angular.IScope,
    settings: AppSettings,
    { logout }: AuthService,
    { isWebView }: Services['DeviceServices'],
  ) {
    Object.assign($scope, { settings, CLIENT_VERSION, showMobileSettings: isWebView(), logout })
  }
}
