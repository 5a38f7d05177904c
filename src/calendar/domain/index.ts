/*
 * Registers the event mixin and the domain class with AngularJS, under the names by which the
 * typed services know them.
 */
import angular from 'angular'
import { AbstractEventProvider, CalendarEventDomainProvider } from './calendar-event'

export const calendarRecordsModule = angular
  .module('app.calendar.records', ['domain'])
  .provider('$$AbstractEvent', AbstractEventProvider)
  .provider('CalendarEventDomain', CalendarEventDomainProvider).name
