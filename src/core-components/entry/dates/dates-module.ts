import angular from 'angular'
import { runInjector } from '~/core-utilities/injector'
import { legacyModalsModule } from '~/state/modals/legacy'
import { datePicker, timePicker } from './fields/date-elements'
import { DatePickerComponent, TimePickerComponent } from './fields/date-fields'

/** The date fields of both screen layers. */
export const datesModule = angular
  .module('app.components.android-date-time-pickers', [legacyModalsModule])
  .run(runInjector(DatePickerComponent))
  .run(runInjector(TimePickerComponent))
  .directive('datePicker', datePicker)
  .directive('timePicker', timePicker).name
