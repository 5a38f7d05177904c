import type angular from 'angular'
import type { AuthService } from '~/auth/auth-service'
import { CLIENT_VERSION } from '~/core-utilities/constants'

export class AppSettingsController {
  static readonly $inject = ['$scope', 'AuthService']

  constructor($scope: angular.IScope, { logout }: AuthService) {
    Object.assign($scope, { CLIENT_VERSION, logout })
  }
}
