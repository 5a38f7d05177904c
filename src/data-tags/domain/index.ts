import angular from 'angular'
import { DataTagDomainProvider } from './data-tag'
import { DataTagLinkDomainProvider } from './data-tag-link'

/** Tags, and where they are put. */
export const dataTagRecordsModule = angular
  .module('app.data-tags.records', ['domain'])
  .provider('DataTagDomain', DataTagDomainProvider)
  .provider('DataTagLinkDomain', DataTagLinkDomainProvider).name
