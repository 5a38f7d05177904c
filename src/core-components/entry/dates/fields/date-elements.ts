/*
 * Turns an element with ng-model into a field that shows its value as text and opens a dialog on
 * activation. The model is the only state: the dialog starts from it, and the answer is written
 * back and drawn again.
 */
import type angular from 'angular'
import { actAsButton } from '~/core-components/buttons/act-as-button'
import { dateDialog, timeDialog } from '~/core-components/entry/dates/dialogs/date-dialogs'
import { injectable } from '~/platform/services'
import { DATE_FACE, type DateFace, TIME_FACE } from './date-faces'

/** The format is one of the framework's date filter. */
const buildDirective = (face: DateFace, format: string, dialog: typeof dateDialog) =>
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
        // The "?" in require gives null instead of an error when ng-model is absent; such an
        // element stays bare.
        if (!model) return
        element.addClass(face.className)
        model.$render = () => {
          const { $viewValue } = model
          // Any falsy value gets the placeholder, the number 0 included.
          element.text($viewValue ? $filter('date')($viewValue, format) : face.placeholder)
        }
        actAsButton(element, () => {
          $modal.show<Date | null>(dialog(model.$modelValue)).then(
            (value) => {
              model.$setViewValue(value)
              // $setViewValue does not render by itself, so the old text would stay.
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
export const datePicker = buildDirective(DATE_FACE, 'shortDate', dateDialog)

/**
 * Clearing here empties the whole value, its date included.
 */
export const timePicker = buildDirective(TIME_FACE, 'shortTime', timeDialog)
