import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { AssetProjectDomainProvider } from './domain/asset-project'
import { ProjectDomainProvider } from './domain/project'

export const projectsModule = angular
  .module('app.projects', ['domain'])
  .provider('ProjectDomain', ProjectDomainProvider)
  .provider('AssetProjectDomain', AssetProjectDomainProvider).name

export const projectsFeature = defineFeature({ module: projectsModule })
