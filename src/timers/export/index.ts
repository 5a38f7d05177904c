import angular from 'angular'
import { TimerExportService } from './timer-export-service'

/** The export of working time, for the pages that offer it. */
export const timerExportModule = angular
  .module('app.timers', [])
  .service('timerExportService', TimerExportService).name
