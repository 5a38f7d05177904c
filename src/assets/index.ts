import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { AssetDomainProvider } from './domain/asset'

export const assetsModule = angular
  .module('app.assets', ['domain'])
  .provider('AssetDomain', AssetDomainProvider).name

export const assetsFeature = defineFeature({ module: assetsModule })
