/*
 * Registers the asset record with Angular and exports the module's name.
 */
import angular from 'angular'
import { AssetDomainProvider } from './asset'

export const assetRecordsModule = angular
  .module('app.assets.records', ['domain'])
  .provider('AssetDomain', AssetDomainProvider).name
