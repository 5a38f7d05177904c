/*
 * Wraps the records module of the feeds in a module and feature of its own.
 */
import angular from 'angular'
import { defineFeature } from '~/state/feature'
import { feedRecordsModule } from './domain'

const activityFeedModule = angular.module('app.activity-feed', [feedRecordsModule]).name

export const activityFeedFeature = defineFeature({ module: activityFeedModule })
