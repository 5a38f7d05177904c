/*
 * Gathers the file modules into one Angular module and describes it to the app as a feature,
 * together with its epic and its check for unsent files.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { refuseStrayDrops } from './components/refuse-stray-drops'
import { fileRecordsModule } from './domain'
import { buildPhoneDownloadService } from './phone-downloads'
import { uploadModule } from './uploads'
import { sendFilesBeforeStatus } from './uploads/send-before-status'
import { tieStatuses } from './uploads/tied-statuses'
import { unsentFiles } from './uploads/unsent-files'

const filesModule = angular
  .module('app.files', [fileRecordsModule, uploadModule])
  .factory('phoneDownloadService', buildPhoneDownloadService)
  .run(refuseStrayDrops)
  .run(sendFilesBeforeStatus).name

/**
 * Angular makes a service only once something asks for it, so the uploader is named here for the
 * start.
 */
export const filesFeature = defineFeature({
  module: filesModule,
  epics: [tieStatuses],
  unsentWork: [unsentFiles],
  startUpServices: ['PersistentUploaderService'],
})
