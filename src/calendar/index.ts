/*
 * Joins the records and the route of the calendar in one AngularJS module and exports it as a
 * feature.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { calendarRecordsModule } from './domain'
import { routerConfig } from './route-table'

const calendarModule = angular
  .module('app.calendar', [calendarRecordsModule, 'ui.router'])
  .config(routerConfig).name

export const calendarFeature = defineFeature({ module: calendarModule })
