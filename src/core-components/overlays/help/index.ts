/*
 * Offers `$help`, which shows a title and a text in a modal dialog. The service passes both as
 * `locals`, and Angular injects them by name into `HelpController`, which hands them to the
 * template with a way to close.
 */
import angular from 'angular'
import { injectable } from '~/platform/services'
import { legacyModalsModule } from '~/state/modals/legacy'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import helpTemplate from './help.html?raw'
import './help.css'

export interface HelpService {
  /** Shows both texts as they are. The promise rejects when the user closes the dialog. */
  showTextModal(title: string, content: string): angular.IPromise<never>
}

declare module '~/platform/services' {
  interface Services {
    $help: HelpService
  }
}

class HelpController {
  /**
   * Must keep the order of the constructor's parameters. `$modal` is here the handle of the open
   * dialog, not the service that `buildHelpService` uses.
   */
  static $inject = ['$scope', '$modal', 'title', 'content']
  readonly close: () => void

  constructor(
    $scope: angular.IScope,
    { cancel }: ModalHandle,
    readonly title: string,
    readonly content: string,
  ) {
    this.close = () => void cancel()
    // The template reaches the controller as `helpCtrl`; renaming it here breaks the bindings
    // there.
    Object.assign($scope, { helpCtrl: this })
  }
}

const buildHelpService = injectable(
  ['$modal'],
  ($modal): HelpService => ({
    showTextModal: (title, content) =>
      $modal.show({
        template: helpTemplate,
        controller: 'HelpController',
        animation: 'slide-in-up',
        locals: { title, content },
      }),
  }),
)

export const helpModule = angular
  .module('app.components.help', [legacyModalsModule])
  .factory('$help', buildHelpService)
  .controller('HelpController', HelpController).name
