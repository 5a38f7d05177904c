/*
 * Registers the queue and message services as an AngularJS module and makes them known by name to
 * the typed service lookup. Other modules adjust the settings on the providers while they are
 * configured. The settings reach a service when its `$get` runs.
 */
import angular from 'angular'
import { injectable } from '~/platform/services'
import { FirebaseMqService } from './mq-service'
import { FirebaseQueueService, type QueueSettings } from './queue-service'
import { DEFAULT_SPEC } from './queue-task'
import { buildSetting } from './settings'

export type { FirebaseQueueService } from './queue-service'
export type { ApiQueueRequest, QueueSpec, QueueTask } from './queue-task'

declare module '~/platform/services' {
  interface Services {
    FirebaseMqService: FirebaseMqService
    FirebaseQueueDispatcher: object
    FirebaseQueueService: FirebaseQueueService
  }
}

class FirebaseQueueServiceProvider {
  /**
   * Must stay above the accessors, because fields are initialised in order and each accessor is
   * built on this object. The expiration is in milliseconds, here one day.
   */
  private readonly settings: QueueSettings = {
    defaultSpec: DEFAULT_SPEC,
    cacheExpiration: 24 * 60 * 60 * 1000,
    debugMode: false,
  }

  defaultSpec = buildSetting('FirebaseQueueServiceProvider', this.settings, 'defaultSpec')
  cacheExpiration = buildSetting('FirebaseQueueServiceProvider', this.settings, 'cacheExpiration')
  debugMode = buildSetting('FirebaseQueueServiceProvider', this.settings, 'debugMode')

  /**
   * The services are passed on by position, so this list must keep the order of the constructor's
   * parameters after the settings.
   */
  $get = injectable(
    ['FirebaseUtil', 'FirebaseConnectionService', '$exceptionHandler', '$q', '$timeout'],
    (...services) => new FirebaseQueueService(this.settings, ...services),
  )
}

class TimeoutSetting {
  protected timeout = 60_000

  /**
   * Reads the value without an argument and sets it with a number. Zero is a number too, and turns
   * the time-out of `FirebaseMqService` off.
   */
  defaultTimeout(ms?: number) {
    if (typeof ms === 'number') this.timeout = ms
    return this.timeout
  }
}

class FirebaseMqServiceProvider extends TimeoutSetting {
  /**
   * The time-out is copied when the service is created, so a later `defaultTimeout` no longer
   * affects it.
   */
  $get = injectable(
    ['FirebaseUtil', 'FirebaseConnectionService', '$q', '$timeout'],
    (...services) => new FirebaseMqService(this.timeout, ...services),
  )
}

class FirebaseQueueDispatcherProvider extends TimeoutSetting {
  $get = () => ({})
}

export const queueModule = angular
  .module('firebaseMq', ['AngularFire.util'])
  .provider('FirebaseQueueService', FirebaseQueueServiceProvider)
  .provider('FirebaseMqService', FirebaseMqServiceProvider)
  .provider('FirebaseQueueDispatcher', FirebaseQueueDispatcherProvider).name
