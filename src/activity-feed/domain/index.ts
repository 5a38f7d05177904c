/*
 * Registers both feed record providers in one Angular module and exports its name, for other
 * modules to list as a dependency.
 */
import angular from 'angular'
import { ActivityFeedDomainProvider } from './activity-feed'
import { ActivityFeedTypeDomainProvider } from './activity-feed-type'

export const feedRecordsModule = angular
  .module('app.activity-feed.records', ['domain'])
  .provider('ActivityFeedDomain', ActivityFeedDomainProvider)
  .provider('ActivityFeedTypeDomain', ActivityFeedTypeDomainProvider).name
