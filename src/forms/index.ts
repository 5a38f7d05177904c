import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { formRecordsModule } from './domain'
import { routerConfig } from './route-table'
import { formsSlice } from './store'

const formsModule = angular
  .module('app.forms', [formRecordsModule, 'ui.router'])
  .config(routerConfig).name

export const formsFeature = defineFeature({
  module: formsModule,
  ...formsSlice,
})
