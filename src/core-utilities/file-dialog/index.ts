import angular from 'angular'
import { buildDownloadService } from './download-service'
import { onReadFile } from './on-read-file'

/** What takes files from the user, and gives them. */
export const fileDialogModule = angular
  .module('app.core-utilities.file-dialog', [])
  .factory('$download', buildDownloadService)
  .directive('onReadFile', onReadFile).name
