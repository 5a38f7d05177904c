import angular from 'angular'
import { AssetController } from './asset-controller'

export const screens = angular
  .module('app.assets.screens', [])
  .controller('AssetController', AssetController).name
