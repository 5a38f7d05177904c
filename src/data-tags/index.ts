/*
 * Offers the tag records to the app as a feature.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { dataTagRecordsModule } from './domain'

export const dataTagsFeature = defineFeature({
  module: angular.module('app.data-tags', [dataTagRecordsModule]).name,
})
