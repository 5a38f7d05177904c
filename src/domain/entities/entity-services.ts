import type angular from 'angular'
import type { PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import { buildLogger } from '~/domain/logger'
import type { SettleConflicts } from '~/domain/merge-edit'
import { injectable, type ReportException, type Services } from '~/platform/services'
import { LinkedRecords } from './records/linked-records'

/** What every entity class works with; the classes carry it, so that instances reach it. */
export interface EntityServices {
  $domain: Services['$domain']
  cache: Services['$domainCache']
  bootstrapper: Services['DomainBootstrapper']
  /** Finds records by the links that name them. */
  linked: LinkedRecords
  database: Services['FirebaseUtil']
  connection: Services['FirebaseConnectionService']
  LiveObject: Services['FirebaseObjectFactory']
  deviceCaches: PersistentCacheFactory
  report: ReportException
  settleConflicts: SettleConflicts
  $q: angular.IQService
  $rootScope: angular.IRootScopeService
  /** The class of a service name, once all classes are known; null and a report when it is missing. */
  findClass<Class>(name: string): Class | null
  /** Starts work at once; what follows its promise runs within a digest, so that screens show it. */
  promise<Result>(work: () => Promise<Result>): angular.IPromise<Result>
}

const logger = buildLogger('entities')

function buildFindClass($injector: angular.auto.IInjectorService) {
  const missing = new Set<string>()
  const report = () =>
    logger.warn(`Entity classes link to services that are not registered: ${[...missing].join()}`)
  return <Class>(name: string) => {
    if ($injector.has(name)) return $injector.get<Class>(name)
    // All classes are wired in one go, and one record tells of all that is missing.
    if (!missing.size) queueMicrotask(report)
    missing.add(name)
    return null
  }
}

export const buildEntityServices = injectable(
  [
    '$injector',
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
    $injector,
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
    // The screens that ask are built on the entities.
    settleConflicts: (conflicts) => $injector.get('settleConflicts')(conflicts),
    $q,
    $rootScope,
    findClass: buildFindClass($injector),
    promise: (work) => $q.resolve((async () => work())()),
  }),
)

declare module '~/platform/services' {
  interface Services {
    $$entityServices: EntityServices
  }
}
