import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { filePicturesModule } from './components'
import { fileRecordsModule } from './domain'
import { hostedPickerModule } from './hosted-picker'
import { buildPhoneDownloadService } from './phone-downloads'
import { uploadModule } from './uploads'
import { unsentFiles } from './uploads/unsent-files'

const filesModule = angular
  .module('app.files', [fileRecordsModule, filePicturesModule, uploadModule, hostedPickerModule])
  .factory('phoneDownloadService', buildPhoneDownloadService).name

export const filesFeature = defineFeature({
  module: filesModule,
  unsentWork: [unsentFiles],
  startUpServices: ['PersistentUploaderService'],
})
