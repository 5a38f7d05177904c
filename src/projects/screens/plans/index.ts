import angular from 'angular'
import { csvEntryModule } from '~/core-components/entry/csv/csv-entry'
import { csvImportModule } from '~/core-utilities/csv-import'
import { ProjectImportExportService } from './import-export-service'

/** For the modules of pages that give plans as files, and take them in. */
export const plansModule = angular
  .module('app.projects.plans', [csvEntryModule, csvImportModule])
  .service('ProjectImportExportService', ProjectImportExportService).name
