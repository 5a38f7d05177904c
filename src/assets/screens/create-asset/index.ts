/*
 * Registers the `<create-asset>` element, its controller and the controller of the dialog around
 * it in one Angular module.
 */
import angular from 'angular'
import template from './create-asset.html?raw'
import { CreateAssetController } from './create-asset-controller'
import { AssetsCreateController } from './create-dialog'
import './create-asset.css'

/** `<create-asset expose-api="vm.editor">` hands its `save` and `reset` over to the page around it. */
const createAsset = (): angular.IDirective => ({
  restrict: 'E',
  scope: { exposeApi: '=?' },
  template,
  controller: 'CreateAssetController',
  controllerAs: 'createAsset',
})

/**
 * `.name` makes this the string that other modules list as a dependency. The dialog names its
 * controller as a string as well, so that has to match the name registered here.
 */
export const createAssetModule = angular
  .module('app.assets.create-asset', [])
  .controller('CreateAssetController', CreateAssetController)
  .controller('AssetsCreateController', AssetsCreateController)
  .directive('createAsset', createAsset).name
