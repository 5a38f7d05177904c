import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { AssetProjectDomainProvider } from './domain/asset-project'
import { ProjectDomainProvider } from './domain/project'
import {
  routerAssetProjectProvider,
  routerConfig,
  routerProjectProvider,
  routerProjectTemplateProvider,
} from './route-table'

export const projectsModule = angular
  .module('app.projects', ['domain', 'ui.router'])
  .config(routerConfig)
  .config(routerAssetProjectProvider)
  .config(routerProjectProvider)
  .config(routerProjectTemplateProvider)
  .provider('ProjectDomain', ProjectDomainProvider)
  .provider('AssetProjectDomain', AssetProjectDomainProvider).name

export const projectsFeature = defineFeature({ module: projectsModule })
