/*
 * Defines the element that shows a pending upload in one of two modes, each with its own template.
 * The templates are bundled as text and put into the template cache when the module runs, under
 * the same keys that the modes name.
 */
import angular from 'angular'
import { transformerModule } from '~/core-components/entry/editor'
import { injectable } from '~/platform/services'
import gallery from './gallery-item.html?raw'
import list from './list-item.html?raw'
import { PendingUploadController } from './pending-upload-controller'

/**
 * Shared by the directive and its transformer, so that both use the same controller name.
 */
const BINDING = { controllerAs: 'pendingUpload', bindToController: true }
const GALLERY = 'core-components/upload-service/gallery-item'
const LIST = 'core-components/upload-service/list-item'

/** `<pending-upload-item model="upload" default-mode="gallery" image-width="140">`: a tile, or else a row. */
const pendingUploadItem = injectable(
  ['TransformerDirectiveFactory'],
  (TransformerDirectiveFactory): angular.IDirective => ({
    restrict: 'E',
    scope: { model: '<', imageWidth: '<', currentMode: '=?' },
    ...BINDING,
    controller: PendingUploadController,
    template: '',
    compile: TransformerDirectiveFactory({
      ...BINDING,
      modes: [
        { name: 'gallery', templateUrl: GALLERY },
        { name: 'list', templateUrl: LIST, defaultMode: true },
      ],
    }),
  }),
)

/**
 * Run blocks precede the compiling of the page, so AngularJS finds both keys in the cache and
 * requests nothing.
 */
const cacheTemplates = injectable(['$templateCache'], ($templateCache) => {
  $templateCache.put(GALLERY, gallery)
  $templateCache.put(LIST, list)
})

export const pendingUploadItemModule = angular
  .module('app.files.pending-upload-item', [transformerModule])
  .directive('pendingUploadItem', pendingUploadItem)
  .run(cacheTemplates).name
