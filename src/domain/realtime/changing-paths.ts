/*
 * Keeps live objects and arrays on database paths that may change with events of the bus.
 * syncObject opens one location, and syncArray mirrors its children into a plain array.
 * watchDynamicKeyedObject and syncDynamic leave the events to followKey, which puts the key into
 * the path and calls back only when the path has changed. Where a method takes a scope, the end of
 * that scope destroys what was opened; what syncObject and syncArray return is the caller's to
 * destroy.
 */
import type angular from 'angular'
import type { BusEvent } from '~/core-utilities/misc/event-bus'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { KeyRange } from '~/platform/realtime-database'
import { keyIsValid } from './keys'
import { childrenOf, type LiveObject } from './live-object/types'

/** `limit` takes the last children. */
interface SyncOptions {
  limit?: number
  startAt?: string
  endAt?: string
}

export interface SynchronisedArray extends Array<unknown> {
  $loaded(): angular.IPromise<SynchronisedArray>
  $destroy(): void
}

interface ChangingKey {
  /** What stands for the key in the path. */
  pathParam: string
  /** Gives the key when the event names none. */
  getKey?: () => string
}

interface FilteredOptions {
  path: string
  filter: { path: string }
}

interface KeyedOptions {
  path: string
  filter: ChangingKey & { path: string; events: { triggerUpdate: string; loaded?: string } }
}

interface DynamicOptions extends ChangingKey {
  path: string
  method: 'syncObject' | 'syncArray'
  events: { triggerUpdate: string; loaded?: string }
}

interface DynamicBinding {
  $renderedPath: string | null
  ref: LiveObject | SynchronisedArray | null
}

/**
 * Locations whose path changes while they are followed.
 *
 * @deprecated Live objects and their filters do the same with less ado.
 */
export class ChangingPaths {
  constructor(private readonly $injector: angular.auto.IInjectorService) {}

  syncObject(path: string, { limit, startAt, endAt }: SyncOptions = {}) {
    const reference = this.$injector.get('FirebaseUtil').firebaseRef(path)
    // Drops bounds that are undefined, 0 or empty: { limit: 2 } becomes { limitToLast: 2 }, and
    // without any bound the plain reference is used.
    const range = Object.entries({ limitToLast: limit, startAt, endAt }).filter(([, end]) => end)
    const LiveObject = this.$injector.get('FirebaseObjectFactory')
    return new LiveObject(
      range.length ? reference.range(Object.fromEntries(range) as KeyRange) : reference,
    )
  }

  syncArray(path: string, options?: SyncOptions): SynchronisedArray {
    const object = this.syncObject(path, options)
    const list: unknown[] = []
    // Refills the same array at every value, since callers hold on to it; a new array would leave
    // them with the old children.
    object.$on('value', () => list.splice(0, list.length, ...childrenOf(object)))
    return Object.assign(list, {
      $loaded: () => object.$loaded().then(() => list as SynchronisedArray),
      $destroy: () => object.$destroy(),
    })
  }

  /** The records below the path that the children of the filter's path name. */
  syncFiltered({ path, filter }: FilteredOptions, scope: angular.IScope) {
    const LiveObject = this.$injector.get('FirebaseObjectFactory')
    const names = new LiveObject(filter.path)
    const records = new LiveObject({ path, filters: [names] })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      records.$destroy()
      names.$destroy()
    })
    return records
  }

  /** The same with a filter path that follows events. */
  watchDynamicKeyedObject({ path, filter }: KeyedOptions, scope: angular.IScope) {
    const LiveObject = this.$injector.get('FirebaseObjectFactory')
    const records = new LiveObject({ path, filters: [[]] })
    let names: LiveObject | null = null
    let filterId = -1
    this.followKey(filter, scope, filter.path, (renderedPath) => {
      const [oldNames, oldFilterId] = [names, filterId]
      names = new LiveObject(renderedPath)
      // The new filter goes in before the old one comes out, so that the records are not left
      // without either in between. The old names are destroyed last, when their filter has been
      // removed.
      filterId = records.$addFilter(names)
      records.$removeFilter(oldFilterId)
      oldNames?.$destroy()
    })
    // Reads `names` only when the scope ends, and so destroys the latest one; it is still null if
    // no event has come.
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      records.$destroy()
      names?.$destroy()
    })
    return records.$loaded().then(() => {
      if (filter.events.loaded) this.$injector.get('EventBus').broadcast(filter.events.loaded)
      return records
    })
  }

  /** One synchronised object or array on a path that follows events. */
  syncDynamic(options: DynamicOptions, scope: angular.IScope) {
    const binding: DynamicBinding = { $renderedPath: null, ref: null }
    // Empties the binding in place, because the caller keeps this very object. It also runs before
    // anything is bound, when there is no ref to destroy.
    const release = () => {
      binding.ref?.$destroy()
      Object.assign(binding, { $renderedPath: null, ref: null })
    }
    this.followKey(options, scope, options.path, (renderedPath, key) => {
      release()
      // By now the old location has been released, so an empty or invalid key leaves the binding
      // at null until an event brings a usable one.
      if (!key || !keyIsValid(key)) return
      const ref = this[options.method](renderedPath)
      Object.assign(binding, { $renderedPath: renderedPath, ref })
      const { loaded } = options.events
      const whenLoaded = ref.$loaded() as angular.IPromise<unknown>
      if (loaded) whenLoaded.then(() => this.$injector.get('EventBus').broadcast(loaded))
    })
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, release)
    return binding
  }

  /**
   * Calls back at the first event at the earliest, even if getKey could give a key at once.
   */
  private followKey(
    { pathParam, getKey, events }: ChangingKey & { events: { triggerUpdate: string } },
    scope: angular.IScope,
    path: string,
    onChange: (renderedPath: string, key: string) => void,
  ) {
    // No rendered path equals null, so the first event gets through even with an empty key.
    let current: string | null = null
    const onEvent = (_event: BusEvent, message?: { id?: string }) => {
      // The id of the message goes before getKey. An empty id counts as given, as only null and
      // undefined are passed over.
      const key = message?.id ?? getKey?.() ?? ''
      // The replacement is a function so that a key containing "$&" is inserted as it is. Only the
      // first occurrence is replaced: 'teams/:id' with 'x' gives 'teams/x'.
      const renderedPath = path.replace(pathParam, () => key)
      if (renderedPath === current) return
      current = renderedPath
      onChange(renderedPath, key)
    }
    this.$injector.get('EventBus').on(events.triggerUpdate, onEvent, scope)
  }
}
