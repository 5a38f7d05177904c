import type angular from 'angular'
import { walkWeeks } from '~/core-components/entry/dates/month-grid'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { LegacyModalOptions, ModalHandle } from '~/state/modals/legacy/modal-service'
import { DatePicker } from './date-picker'
import '~/core-components/entry/dates/month-grid.css'
import './date-dialogs.css'
import { DATE_TEMPLATE, TIME_TEMPLATE } from './templates'
import { TimePicker } from './time-picker'
import type { DateValue } from './value-picker'

const hideWith =
  ($modal: ModalHandle) =>
  (value: Date | null): void => {
    $modal.hide(value)
  }

/** By arrow key: months, and with Shift years. */
const ARROWS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }

export class DatePickerController {
  static $inject = ['$modal', '$scope', 'currentValue']
  readonly cancel: () => void
  readonly picker: DatePicker

  constructor($modal: ModalHandle, $scope: angular.IScope, currentValue: DateValue) {
    this.cancel = () => $modal.cancel()
    this.picker = new DatePicker(hideWith($modal), currentValue)
    this.picker.init()

    const onKey = (event: KeyboardEvent) => {
      const { key, shiftKey } = event
      const step = ARROWS[key]
      walkWeeks(event)
      if (step) $scope.$applyAsync(() => this.picker.init(...(shiftKey ? [0, step] : [step])))
    }
    document.body.addEventListener('keydown', onKey)
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => document.body.removeEventListener('keydown', onKey))
  }
}

export class TimePickerController {
  static $inject = ['$modal', 'currentValue']
  readonly cancel: () => void
  readonly picker: TimePicker

  constructor($modal: ModalHandle, currentValue: DateValue) {
    this.cancel = () => $modal.cancel()
    this.picker = new TimePicker(hideWith($modal), currentValue)
    this.picker.init()
  }
}

const buildDialog =
  (options: LegacyModalOptions) =>
  /** Opened with a value, a dialog gives a date, or null to clear it. Its cancellation rejects. */
  (currentValue: DateValue): LegacyModalOptions => ({
    ...options,
    controllerAs: 'dialog',
    focusFirstInput: false,
    locals: { currentValue },
  })

/** For `$modal.show`: changes the date of a value and keeps its time of day. */
export const dateDialog = buildDialog({ template: DATE_TEMPLATE, controller: DatePickerController })

/** For `$modal.show`: changes the time of day of a value and keeps its date. */
export const timeDialog = buildDialog({ template: TIME_TEMPLATE, controller: TimePickerController })
