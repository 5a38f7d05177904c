/*
 * Assembles the forms feature: an AngularJS module with its routes and the sending of answers,
 * joined with the store slice, the stored path of the drafts and the source of unsent work.
 */
import angular from 'angular'
import { injectable } from '~/platform/services'
import { defineFeature } from '~/state/feature'
import { formRecordsModule } from './domain'
import { sendResponse } from './legacy-response/response-editor'
import { ANSWER_DRAFTS_NAME, FORM_RESPONSE_COLLECTION } from './names'
import { routerConfig } from './route-table'
import { formsSlice } from './store'
import { sendAnswersOf } from './store/send-answers'
import { unsentAnswers } from './store/unsent-answers'

/**
 * FormResponseDomain is looked up when a draft is sent, not while the module starts.
 */
const sendTagAnswers = injectable(['$injector'], ($injector) =>
  sendAnswersOf(FORM_RESPONSE_COLLECTION, (draft) =>
    sendResponse(draft, $injector.get('FormResponseDomain')),
  ),
)

const formsModule = angular
  .module('app.forms', [formRecordsModule, 'ui.router'])
  .config(routerConfig)
  .run(sendTagAnswers).name

export const formsFeature = defineFeature({
  module: formsModule,
  ...formsSlice,
  storedPaths: [['forms', ANSWER_DRAFTS_NAME]],
  unsentWork: [unsentAnswers],
})
