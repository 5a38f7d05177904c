import angular from 'angular'
import { buildFilePreviewService } from './file-preview-service'
import { ImageZoomDialogController } from './photo-zoom-controller'
import './photo-zoom.css'

/** Lets screens open a file to look at. */
export const fileViewerModule = angular
  .module('app.components.file-viewer', [])
  .factory('filePreviewService', buildFilePreviewService)
  .controller('ImageZoomDialogController', ImageZoomDialogController).name
