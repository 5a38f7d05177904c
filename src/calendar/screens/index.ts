import angular from 'angular'
import { OrgCalendar } from '~/calendar/components/org-calendar'
import { runInjector } from '~/core-utilities/injector'
import { taskElementsModule } from '~/tasks/task-elements'

export const screens = angular
  .module('app.calendar.screens', [taskElementsModule])
  .value('OrgCalendarView', OrgCalendar)
  .run(runInjector(OrgCalendar)).name
