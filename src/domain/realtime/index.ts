/*
 * Registers the realtime classes and services with AngularJS, and passes on what other code may
 * import directly. The type declarations tell the injector's users what each name yields, while
 * the module at the end supplies the values at run time. Live objects need services that their
 * callers don't have at hand, so a factory builds a class that brings them along.
 */
import angular from 'angular'
import { eventBusModule } from '~/core-utilities/misc'
import { persistentCacheModule } from '~/core-utilities/persistent-cache'
import type { DatabaseReference } from '~/platform/realtime-database'
import { injectable } from '~/platform/services'
import { buildFirebaseConnectionService, type FirebaseConnectionService } from './connection'
import { AbstractEventListener } from './event-listener'
import { FirebaseListener } from './firebase-listener'
import { type FirebaseUtil, FirebaseUtilProvider } from './firebase-util'
import type { FirebaseObjectConfig } from './live-object/config'
import { FirebaseObject } from './live-object/live-object'
import { FirebaseObjectListener } from './live-object/object-listener'
import type { LiveObject } from './live-object/types'
import { ObservableArray } from './observable-array'
import { ObservableArrayListener } from './observable-array-listener'

export type { FirebaseConnectionService } from './connection'
export { Emitter } from './emitter'
export { FirebaseListener } from './firebase-listener'
export { type FirebaseUtil, FirebaseUtilProvider } from './firebase-util'
export { isRecordKey } from './keys'
export type { FirebaseObjectConfig } from './live-object/config'
export type { Filter } from './live-object/filters'
export { childrenOf, type LiveObject } from './live-object/types'
export { whenFilled } from './live-object/when-filled'
export { LiveValue } from './live-value'
export { readInTime } from './read-in-time'
export { getRecordCache, keepRecord } from './record-cache'
export { whenConnected } from './when-connected'

/**
 * What callers see of the class: a location is enough, and the type of the children is chosen at
 * each `new`.
 */
type LiveObjectClass = new <Child = unknown>(
  location: string | DatabaseReference | FirebaseObjectConfig<Child>,
) => LiveObject<Child>

/**
 * Adds to the interface by declaration merging, which leaves nothing at run time. A name here must
 * match one registered below, as the compiler doesn't compare the two.
 */
declare module '~/platform/services' {
  interface Services {
    AbstractEventListener: typeof AbstractEventListener
    FirebaseConnectionService: FirebaseConnectionService
    FirebaseObjectFactory: LiveObjectClass
    FirebaseUtil: FirebaseUtil
    ObservableArrayFactory: typeof ObservableArray
    $$FirebaseListener: typeof FirebaseListener
    $$FirebaseObjectListener: typeof FirebaseObjectListener
    $$ObservableArrayListener: typeof ObservableArrayListener
  }
}

/** The class of live objects, with the services that each of them needs. */
const buildFirebaseObjectFactory = injectable(
  ['FirebaseUtil', '$persistentCacheFactory', '$exceptionHandler', '$q', '$timeout'],
  (FirebaseUtil, $persistentCacheFactory, $exceptionHandler, $q, $timeout): LiveObjectClass => {
    // AngularJS runs a factory once per injector, so all live objects of an app share this one
    // record.
    const services = { FirebaseUtil, $persistentCacheFactory, $exceptionHandler, $q, $timeout }
    // The subclass closes over the services and puts them before the location in the call of the
    // parent's constructor.
    return class<Child> extends FirebaseObject<Child> {
      constructor(location: string | DatabaseReference | FirebaseObjectConfig<Child>) {
        super(services, location)
      }
    }
  },
)

/**
 * The provider can be configured before its `$get` opens the database. Classes are registered as
 * constants because AngularJS would call a factory and instantiate a service, while users want the
 * class itself. The trailing `.name` makes the export a text, which other modules can list among
 * their dependencies.
 */
export const realtimeModule = angular
  .module('AngularFire.util', [eventBusModule, persistentCacheModule])
  .provider('FirebaseUtil', FirebaseUtilProvider)
  .factory('FirebaseConnectionService', buildFirebaseConnectionService)
  .factory('FirebaseObjectFactory', buildFirebaseObjectFactory)
  .constant('AbstractEventListener', AbstractEventListener)
  .constant('ObservableArrayFactory', ObservableArray)
  .constant('$$FirebaseListener', FirebaseListener)
  .constant('$$FirebaseObjectListener', FirebaseObjectListener)
  .constant('$$ObservableArrayListener', ObservableArrayListener).name
