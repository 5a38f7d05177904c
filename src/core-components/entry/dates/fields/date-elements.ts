import type angular from 'angular'
import { actAsButton } from '~/core-components/buttons/act-as-button'
import { dateDialog, timeDialog } from '~/core-components/entry/dates/dialogs/date-dialogs'
import { injectable } from '~/platform/services'

interface Picker {
  /** Of the framework's date filter */
  format: string
  placeholder: string
  dialog: typeof dateDialog
}

const buildDirective = ({ format, placeholder, dialog }: Picker) =>
  injectable(
    ['$modal', '$filter'],
    (
      $modal,
      $filter,
    ): angular.IDirective<
      angular.IScope,
      JQLite,
      angular.IAttributes,
      angular.INgModelController
    > => ({
      restrict: 'E',
      require: '?ngModel',
      link(_scope, element, _attributes, model) {
        if (!model) return
        model.$render = () => {
          const { $viewValue } = model
          element.text($viewValue ? $filter('date')($viewValue, format) : placeholder)
        }
        actAsButton(element, () => {
          $modal.show<Date | null>(dialog(model.$modelValue)).then(
            (value) => {
              model.$setViewValue(value)
              model.$render()
            },
            () => {
              // Left without an answer, the value stays.
            },
          )
        })
      },
    }),
  )

/** `<date-picker ng-model="task.start">` shows a date, and opens the calendar to change it. */
export const datePicker = buildDirective({
  format: 'shortDate',
  placeholder: '--/--/--',
  dialog: dateDialog,
})

export const timePicker = buildDirective({
  format: 'shortTime',
  placeholder: '--:--',
  dialog: timeDialog,
})
