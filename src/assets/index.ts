import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { AssetDomainProvider } from './domain/asset'
import { routerConfig } from './route-table'

export const assetsModule = angular
  .module('app.assets', ['domain', 'ui.router'])
  .config(routerConfig)
  .provider('AssetDomain', AssetDomainProvider).name

export const assetsFeature = defineFeature({ module: assetsModule })
