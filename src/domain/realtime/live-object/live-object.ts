/*
 * Joins the parts of a live object: Children holds the values, the emitter tells of them, and they
 * are fed either by one watch of the whole location or, while there are filters, by the key watch.
 * The constructor prepares the promises and callbacks first and starts following last. Adding the
 * first filter or removing the last one switches between the two ways of following.
 */
import type angular from 'angular'
import type { Observable } from 'rxjs'
import { awaitAnswer } from '~/core-utilities/api-answers'
import type { PersistentCacheFactory } from '~/core-utilities/persistent-cache'
import { Emitter } from '~/domain/realtime/emitter'
import type { FirebaseUtil } from '~/domain/realtime/firebase-util'
import { getRecordCache } from '~/domain/realtime/record-cache'
import {
  DATABASE_EVENTS,
  type DatabaseEvent,
  type DatabaseReference,
} from '~/platform/realtime-database'
import type { ReportException } from '~/platform/services'
import { Children } from './children'
import { type FirebaseObjectConfig, toConfig } from './config'
import { type Filter, toKeySource } from './filters'
import { KeyWatch } from './key-watch'
import { watchLocation } from './location-watch'
import { type ObjectStreamConfig, toObservable } from './object-stream'
import { type BindingConfig, bindToScope } from './scope-binding'
import type { LiveObject, ObjectCallback, ObjectEvents } from './types'

/**
 * In milliseconds. It limits the wait of $loaded and also delays $told after a refusal.
 */
const LONGEST_LOAD = 2500

interface LiveObjectServices {
  FirebaseUtil: FirebaseUtil
  $persistentCacheFactory: PersistentCacheFactory
  $exceptionHandler: ReportException
  $q: angular.IQService
  $timeout: angular.ITimeoutService
}

/**
 * Counted across all live objects, so an id given by one of them is unknown to the others.
 */
let nextFilterId = 0

/**
 * Follows a location of the database and holds its children as its own properties, by their keys.
 * It lives until `$destroy`: a screen ends its binding or stream, never a shared live object.
 */
export class FirebaseObject<Child = unknown> implements LiveObject<Child> {
  /**
   * Only declared, so that no field is created here. The constructor defines it as not enumerable,
   * which keeps it out when the object's children are listed.
   */
  declare $bindOnce: boolean
  readonly #root: DatabaseReference
  readonly #children: Children<Child>
  readonly #emitter = new Emitter<ObjectEvents<Child>>()
  readonly #keyWatch: KeyWatch<Child>
  readonly #watchLocation: () => () => void
  readonly #loaded: angular.IPromise<LiveObject<Child> | undefined>
  readonly #told: angular.IPromise<void>
  #completeLoad = () => {}
  #completeTelling = () => {}
  #stopLocation = () => {}
  #stopDoubting = () => {}

  constructor(
    services: LiveObjectServices,
    location: string | DatabaseReference | FirebaseObjectConfig<Child>,
  ) {
    const { FirebaseUtil, $persistentCacheFactory, $exceptionHandler, $q, $timeout } = services
    const config = toConfig(location)
    Object.defineProperty(this, '$bindOnce', { value: config.bindOnce ?? false, writable: true })
    this.#root = config.ref ?? FirebaseUtil.firebaseRef(config.path as string)

    // $q runs this function at once, so #completeLoad is in place before any following starts.
    // Whichever comes first decides: loading gives the object, the time limit gives undefined.
    this.#loaded = $q((resolve) => {
      const limit = $timeout(() => resolve(undefined), LONGEST_LOAD)
      this.#completeLoad = () => {
        $timeout.cancel(limit)
        resolve(this)
      }
    })

    this.#stopDoubting = awaitAnswer()
    this.#told = $q((resolve) => {
      this.#completeTelling = () => {
        this.#stopDoubting()
        resolve()
      }
    })

    const cache = getRecordCache($persistentCacheFactory, this.#root)
    this.#children = new Children(this, this.#emitter, cache, config)
    const shared = {
      root: this.#root,
      cache,
      children: this.#children,
      // An error thrown while a child is built or told of is reported here and goes no further, so
      // the other children are still handled.
      guard: (work: () => void) => {
        try {
          work()
        } catch (error) {
          $exceptionHandler(error, `A child of ${this.#root} failed`)
        }
      },
    }
    this.#watchLocation = () =>
      watchLocation({
        ...shared,
        raiseValue: () => {
          this.#emitter.emit('value', this)
          this.#completeLoad()
        },
        onTold: () => this.#completeTelling(),
        onRefused: (error) => {
          $exceptionHandler(error, 'FirebaseObject Listener Cancelled')
          // The access to a new record may follow it.
          $timeout(this.#completeTelling, LONGEST_LOAD)
        },
      })
    this.#keyWatch = new KeyWatch({
      ...shared,
      // Asked anew for every key taken up, so a later change of $bindOnce counts for the keys that
      // come after it.
      bindOnce: () => this.$bindOnce,
      // Without a key the whole has changed. With one, null stands in the place of the old child,
      // as there was none.
      raiseValue: (child, key) =>
        key === undefined
          ? this.#emitter.emit('value', this)
          : this.#emitter.emit('value', this, child, null, key),
      onLoaded: () => this.#completeLoad(),
      onTold: () => this.#completeTelling(),
    })

    // Comes last because a filter may tell its keys during this call, which needs the key watch
    // and all its callbacks.
    if (config.filters?.length) for (const filter of config.filters) this.$addFilter(filter)
    else this.#stopLocation = this.#watchLocation()
  }

  $ref() {
    return this.#root
  }

  $size() {
    return this.#children.size
  }

  $loaded() {
    return this.#loaded
  }

  $told() {
    return this.#told
  }

  $on<Event extends DatabaseEvent>(
    event: Event,
    callback: ObjectCallback<Child, Event>,
    context: unknown = null,
  ) {
    this.#check(event, '$on')
    const tell = (...args: unknown[]) => Reflect.apply(callback, context, args)
    // A new listener first hears the present state: the whole object, even if it is empty, or each
    // child already there. Changes and removals have no such state to tell.
    if (event === 'value') tell(this)
    if (event === 'child_added')
      for (const key of this.#children.keys()) tell(this.#children.get(key), key)
    return this.#emitter.on(event, callback, context)
  }

  $off<Event extends DatabaseEvent>(event: Event, callback?: ObjectCallback<Child, Event>) {
    this.#check(event, '$off')
    this.#emitter.off(event, callback)
  }

  $addFilter(filter: Filter) {
    // Done first, so that an unusable filter throws before the present watch is stopped or a child
    // removed.
    const source = toKeySource(filter)
    if (!this.#keyWatch.hasFilters) {
      this.#stopLocation()
      // The records stay in the cache, from which the key watch can show those that the filter
      // names again at once.
      for (const key of this.#children.keys()) this.#children.remove(key, { isGone: false })
    }
    const id = nextFilterId++
    this.#keyWatch.add(id, source)
    return id
  }

  $removeFilter(id: number) {
    // Without this return, an unknown id on an object without filters would start a second watch
    // of the location.
    if (!this.#keyWatch.remove(id)) return
    if (!this.#keyWatch.hasFilters) this.#stopLocation = this.#watchLocation()
  }

  $bindToScope(scope: angular.IScope, config: string | BindingConfig) {
    return bindToScope(this as LiveObject, scope, config)
  }

  $toObservable(config?: ObjectStreamConfig): Observable<LiveObject<Child>> {
    return toObservable(this, config)
  }

  /**
   * Listeners are dropped before the watches end. The children stay on the object as they were
   * last.
   */
  $destroy() {
    for (const event of DATABASE_EVENTS) this.#emitter.off(event)
    this.#stopLocation()
    this.#keyWatch.stop()
    this.#stopDoubting()
  }

  #check(event: string, operation: string) {
    if (!DATABASE_EVENTS.includes(event as DatabaseEvent))
      throw new Error(`FirebaseObject.${operation}: called with invalid event type ${event}`)
  }
}
