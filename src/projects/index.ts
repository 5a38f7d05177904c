import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { projectRecordsModule } from './domain'
import {
  routerAssetProjectProvider,
  routerConfig,
  routerProjectProvider,
  routerProjectTemplateProvider,
} from './route-table'
import { deleteErrors, epics, projects } from './store'

const projectsModule = angular
  .module('app.projects', [projectRecordsModule, 'ui.router'])
  .config(routerConfig)
  .config(routerAssetProjectProvider)
  .config(routerProjectProvider)
  .config(routerProjectTemplateProvider).name

export const projectsFeature = defineFeature({
  module: projectsModule,
  epics,
  reducers: { projects },
  deleteErrors,
})
