import angular from 'angular'
import { buildFilesDownloadService } from './files-download-service'
import { buildAwsS3MultiFileService } from './zip-job'

/** All files of an item at once. */
export const zipDownloadsModule = angular
  .module('app.files.downloads', [])
  .factory('AwsS3MultiFileService', buildAwsS3MultiFileService)
  .factory('FilesDownloadService', buildFilesDownloadService).name
