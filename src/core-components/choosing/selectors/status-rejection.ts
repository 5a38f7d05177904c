import type angular from 'angular'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'
import template from './status-rejection.html?raw'

/** The page template of the dialog that asks why something is rejected. */
export const statusRejectionModal = template

/** It begins with the given comment, and ends with that of the member; with nothing when none was typed. */
export class StatusRejectionDialogController {
  static $inject = ['$scope', '$modal', 'comment']

  constructor($scope: angular.IScope, { hide, cancel }: ModalHandle, comment: string) {
    Object.assign($scope, { comment, submit: hide, cancel: () => cancel() })
  }
}
