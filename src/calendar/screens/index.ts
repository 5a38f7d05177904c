/*
 * Gathers the AngularJS side of the calendar's screens in one module. The component is registered
 * as 'OrgCalendarView', the name that the route's template asks for, so both have to change
 * together.
 */
import angular from 'angular'
import { OrgCalendar } from '~/calendar/components/org-calendar'
import { runInjector } from '~/core-utilities/injector'
import { taskElementsModule } from '~/tasks/task-elements'
import { AssignmentStatusService } from './assignment-status-service'
import { timeFormat } from './time-format'

export const screens = angular
  .module('app.calendar.screens', [taskElementsModule])
  .value('OrgCalendarView', OrgCalendar)
  .constant('assignmentStatusService', AssignmentStatusService)
  .directive('timeFormat', timeFormat)
  .run(runInjector(OrgCalendar)).name
