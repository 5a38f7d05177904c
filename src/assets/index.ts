import angular from 'angular'
import { AssetDomainProvider } from './domain/asset'

export const assetsModule = angular
  .module('app.assets', ['domain'])
  .provider('AssetDomain', AssetDomainProvider).name
