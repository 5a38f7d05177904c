import type angular from 'angular'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import template from './status-rejection.html?raw'

/** The page template of the dialog that asks why something is rejected. */
export const statusRejectionModal = template

/** The dialog's result is the comment; nothing when none was typed. */
export class StatusRejectionDialogController {
  static $inject = ['$scope', '$modal']

  constructor($scope: angular.IScope, { hide, cancel }: ModalHandle) {
    Object.assign($scope, { submit: hide, cancel: () => cancel() })
  }
}
