import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { formRecordsModule } from './domain'
import { ANSWER_DRAFTS_NAME } from './names'
import { routerConfig } from './route-table'
import { formsSlice } from './store'
import { unsentAnswers } from './store/unsent-answers'

const formsModule = angular
  .module('app.forms', [formRecordsModule, 'ui.router'])
  .config(routerConfig).name

export const formsFeature = defineFeature({
  module: formsModule,
  ...formsSlice,
  storedPaths: [['forms', ANSWER_DRAFTS_NAME]],
  unsentWork: [unsentAnswers],
})
