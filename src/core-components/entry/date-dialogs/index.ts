/*
 * Registers the date and time picker elements and runs the injectors of the two React fields when
 * the module starts, so that both kinds of screen can use them. The dialogs are passed on as they
 * are.
 */
import angular from 'angular'
import { DatePickerComponent, TimePickerComponent } from '~/core-components/entry/dates/date-fields'
import { runInjector } from '~/core-utilities/injector'
import { legacyModalsModule } from '~/state/modals/legacy'
import { datePicker, timePicker } from './picker-directives'

export { dateDialog, timeDialog } from './dialogs'

export const pickersModule = angular
  .module('app.components.android-date-time-pickers', [legacyModalsModule])
  .run(runInjector(DatePickerComponent))
  .run(runInjector(TimePickerComponent))
  .directive('datePicker', datePicker)
  .directive('timePicker', timePicker).name
