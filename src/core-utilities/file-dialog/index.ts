import angular from 'angular'
import { buildDownloadService } from './download-service'
import { buildFileDialog } from './file-dialog'
import { buildFilePickerFactory } from './file-picker'
import { onReadFile } from './on-read-file'

/** What takes files from the user, and gives them. */
export const fileDialogModule = angular
  .module('app.core-utilities.file-dialog', [])
  .factory('$download', buildDownloadService)
  .factory('FileDialog', buildFileDialog)
  .factory('FilePickerFactory', buildFilePickerFactory)
  .directive('onReadFile', onReadFile).name
