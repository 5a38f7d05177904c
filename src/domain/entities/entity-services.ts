import type angular from 'angular'
import type { PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import { injectable, type Services } from '~/platform/services'
import { LinkedRecords } from './records/linked-records'

/** What every entity class works with; the classes carry it, so that instances reach it. */
export interface EntityServices {
  $domain: Services['$domain']
  cache: Services['$domainCache']
  bootstrapper: Services['DomainBootstrapper']
  /** Records and lists by their links. */
  linked: LinkedRecords
  database: Services['FirebaseUtil']
  connection: Services['FirebaseConnectionService']
  LiveObject: Services['FirebaseObjectFactory']
  deviceCaches: PersistentCacheFactory
  report: angular.IExceptionHandlerService
  $q: angular.IQService
  $rootScope: angular.IRootScopeService
  /** Starts work at once; what follows its promise runs within a digest, so that screens show it. */
  promise<Result>(work: () => Promise<Result>): angular.IPromise<Result>
}

export const buildEntityServices = injectable(
  [
    '$domain',
    '$domainCache',
    'DomainBootstrapper',
    'FirebaseUtil',
    'FirebaseConnectionService',
    'FirebaseObjectFactory',
    '$persistentCacheFactory',
    '$exceptionHandler',
    '$q',
    '$rootScope',
  ],
  (
    $domain,
    cache,
    bootstrapper,
    database,
    connection,
    LiveObject,
    deviceCaches,
    report,
    $q,
    $rootScope,
  ): EntityServices => ({
    $domain,
    cache,
    bootstrapper,
    linked: new LinkedRecords($domain, cache, connection, report, $q),
    database,
    connection,
    LiveObject,
    deviceCaches,
    report,
    $q,
    $rootScope,
    promise: (work) => $q.resolve((async () => work())()),
  }),
)

declare module '~/platform/services' {
  interface Services {
    $$entityServices: EntityServices
  }
}
