/*
 * Registers the two REST services with Angular and adds their types to the shared `Services`
 * interface, so that looking them up by name is typed. `restUtils` is built on `fetchUtils`.
 */
import angular from 'angular'
import { injectable } from '~/platform/services'
import { type ErrorToast, FetchUtils } from './fetch-utils'
import { RestUtils } from './rest-utils'

export type { FetchUtils } from './fetch-utils'
export type { RestUtils } from './rest-utils'
export type { AnyRecord, RestClass, WriterOptions } from './writer-options'

declare module '~/platform/services' {
  interface Services {
    fetchUtils: FetchUtils
    restUtils: RestUtils
  }
}

/**
 * The toast is looked up only when a failure is shown, so building the service does not need it.
 */
const buildFetchUtils = injectable(
  ['$q', 'FirebaseUtil', '$injector'],
  ($q, FirebaseUtil, $injector) =>
    new FetchUtils($q, FirebaseUtil, () => $injector.get<ErrorToast>('$toast')),
)

const buildRestUtils = injectable(
  ['FirebaseConnectionService', 'fetchUtils', 'FirebaseQueueService', '$ngRedux', '$q'],
  (...services) => new RestUtils(...services),
)

export const restModule = angular
  .module('app.core-utilities.fetch-utils', ['AngularFire.util', 'firebaseMq'])
  .factory('fetchUtils', buildFetchUtils)
  .factory('restUtils', buildRestUtils).name
