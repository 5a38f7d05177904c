import angular from 'angular'
import { transformingButtonsModule } from '~/core-components/buttons/stateful-button/flip-buttons-module'
import { isPromise } from '~/core-utilities/is-promise'
import { injectable } from '~/platform/services'
import { lockFields } from './lock-fields'
import { buildFieldMarks } from './mark-fields'
import './form-dialog.css'
import './form-warning.css'

interface FormDialogScope extends angular.IScope {
  onSave(): unknown
  save(): unknown
}

/**
 * `<form-dialog header="{{…}}" on-save="vm.save()" on-cancel="vm.cancel()">` is the frame of a dialog
 * of the legacy layer; between its tags stand the fields. The promise of `on-save` shows on the
 * button, which Enter in a field presses too; where it rejects with what is wrong with single fields,
 * these are marked, each at the element that names it by `field`. Buttons in `<dialog-actions>` stand
 * beside the title; with `is-read-only` there is nothing to save. Where it edits a `record`, it says when that
 * has gone: what was entered stays, to be copied.
 */
const formDialog = injectable(
  ['$translate'],
  ($translate): angular.IDirective<FormDialogScope> => ({
    restrict: 'E',
    transclude: { actions: '?dialogActions' },
    scope: { header: '@', isReadOnly: '<?', record: '<?', onSave: '&', onCancel: '&' },
    compile(element) {
      element.addClass('transparent-modal')
      return (scope, form) => {
        const markFields = buildFieldMarks($translate, form)
        scope.save = () => {
          const saving = scope.onSave()
          if (!isPromise(saving)) return saving
          const dialog = form[0] as HTMLElement
          const fields = dialog.querySelectorAll<HTMLElement>(
            '.ModalHeader > span, .scroll-content',
          )
          lockFields([...fields], saving, dialog.querySelector('stateful-button button'))
          saving.then(undefined, markFields)
          return saving
        }
      }
    },
    template: `
    <form class="card full-height-flex modal-auto-centered" novalidate
      ng-submit="isReadOnly || saveButton.onClick()">
      <div class="ModalHeader">
        <h2 class="title">{{ header }}</h2>
        <span ng-transclude="actions"></span>
      </div>
      <p class="FormWarning" ng-if="record.$isGone()">
        <svg-icon p="Warning"></svg-icon>{{ ::'failure.gone.message' | translate }}
      </p>
      <div class="scroll-content padding" ng-transclude></div>
      <div class="button-bar fixed-bottom-modal">
        <button type="button" class="button" ng-click="onCancel()">
          {{ ::'default.cancel.label' | translate }}
        </button>
        <stateful-button ng-hide="isReadOnly" api="saveButton" on-start="save()" start-label="default.save.label"
          success-label="default.saved.label"></stateful-button>
        <input type="submit" hidden>
      </div>
    </form>`,
  }),
)

export const formDialogModule = angular
  .module('app.core-components.form-dialog', [transformingButtonsModule])
  .directive('formDialog', formDialog).name
