import type angular from 'angular'
import { injectable } from '~/platform/services'
import type { DomainClass, DomainInstance } from './abstract-domain-class'
import { type DomainLink, isLink } from './links'
import { idFromRelationRef, relationPath } from './lists/relation-path'

/** A function, or a list of service names that ends with one. */
type Invocable = angular.Injectable<(...services: never[]) => unknown>

const isName = (value: unknown) => typeof value === 'string' && value !== ''

const misconfigured = (what: string, setter: string) =>
  `$domain was unable to ${what}. Please check the ${setter} configuration!`

const USER_ID_ERROR = misconfigured('retrieve the current user', 'setUserIdClosure')
const USER_ERROR = misconfigured('retrieve the current user', 'setUserSyncClosure')
const DELETE_ERROR = misconfigured('delete the specified entity', 'setDeleteHandler')

interface ApplicationSettings {
  userId?: Invocable
  user?: Invocable
  deleteHandler?: Invocable
  userDomainName?: string
  /** The names of all entity and relation classes. */
  classNames: string[]
}

/** Finds entity classes by their collections, and reaches what only the application knows. */
export class DomainRegistry {
  private readonly classes = new Map<string, DomainClass>()
  private readonly results = new Map<string, Map<string, unknown>>()
  readonly $$userDomainName: string | undefined
  readonly $$classNames: readonly string[]
  readonly relationPath = relationPath
  readonly idFromRelationRef = idFromRelationRef

  constructor(
    private readonly settings: ApplicationSettings,
    private readonly $injector: angular.auto.IInjectorService,
    private readonly $q: angular.IQService,
  ) {
    this.$$userDomainName = settings.userDomainName
    this.$$classNames = settings.classNames
  }

  registerDomain(collection: string, Class: DomainClass) {
    if (!isName(collection))
      throw new Error('$domain Error: you must provide a collection to register a domain class to!')
    if (typeof Class !== 'function')
      throw new Error('$domain Error: you must provide a valid constructor function to register!')
    if (this.classes.has(collection))
      throw new Error(`$domain Error: the collection ${collection} has already been registered!`)
    this.classes.set(collection, Class)
  }

  getDomain(collection: string): DomainClass {
    if (!isName(collection))
      throw new Error('$domain Error: you must specify a collection to retrieve its domain class!')
    const Class = this.classes.get(collection)
    if (!Class)
      throw new Error(
        `$domain Error: could not find a domain class registered for collection ${collection}`,
      )
    return Class
  }

  getDomainClass(collection: string) {
    return this.classes.get(collection) ?? null
  }

  getDomainInstance(link: unknown): angular.IPromise<DomainInstance | null> {
    const Class = isLink(link) ? this.getDomainClass(link.collection) : null
    return Class ? Class.$get((link as DomainLink).id) : this.$q.resolve(null)
  }

  /**
   * An operation of instances that works out its result once for each `$id`; operations of one cache
   * name share their results. What counts as false is worked out again at the next call, and so is
   * what a rejected promise stood for.
   */
  cacheResult<Owner extends { $id: string }, Args extends unknown[], Result>(
    cacheName: string,
    work: (this: Owner, ...args: Args) => Result,
  ) {
    if (typeof work !== 'function')
      throw new Error(`$domain.cacheResult expects a function and received ${typeof work}`)
    const results = (this.results.get(cacheName) ?? new Map()) as Map<string, Result>
    this.results.set(cacheName, results)
    return function (this: Owner, ...args: Args): Result {
      const known = results.get(this.$id)
      if (known) return known
      const result = work.apply(this, args)
      results.set(this.$id, result)
      const { then } = (result ?? {}) as Partial<PromiseLike<unknown>>
      then?.call(result, undefined, () => results.delete(this.$id))
      return result
    }
  }

  $$getUserId(): angular.IPromise<string> {
    return this.invoke(this.settings.userId, USER_ID_ERROR)
  }

  $$currentUser(): DomainInstance | null {
    try {
      return this.$injector.invoke(this.settings.user as never) ?? null
    } catch (error) {
      console.warn(USER_ERROR, error)
      return null
    }
  }

  /** Runs the application's handler, or a class's own. */
  $$deleteEntity(link: DomainLink, handler = this.settings.deleteHandler) {
    return this.invoke(handler, DELETE_ERROR, { $link: link })
  }

  private invoke<Result>(
    closure: Invocable | undefined,
    problem: string,
    locals?: object,
  ): angular.IPromise<Result> {
    try {
      return this.$q.resolve(this.$injector.invoke(closure as never, null, locals) as Result)
    } catch (error) {
      console.warn(problem, error)
      return this.$q.reject(problem)
    }
  }
}

/** Lets the application say, before any service exists, who the user is and how records are deleted. */
export class DomainProvider {
  private readonly settings: ApplicationSettings = { classNames: [] }

  setUserIdClosure(closure: Invocable) {
    this.set('userId', closure, 'setUserIdClosure', 'return the current user id')
  }

  setUserSyncClosure(closure: Invocable) {
    this.set('user', closure, 'setUserSyncClosure', 'return the current user id')
  }

  setDeleteHandler(closure: Invocable) {
    this.set('deleteHandler', closure, 'setDeleteHandler', 'delete an entity')
  }

  /** Has the class of that service name built at start-up, whether or not another names it. */
  addClass(name: string) {
    this.settings.classNames.push(name)
  }

  setUserDomainName(name: string) {
    this.settings.userDomainName = name
  }

  $get = injectable(
    ['$injector', '$q'],
    ($injector, $q) => new DomainRegistry(this.settings, $injector, $q),
  )

  private set(
    name: 'userId' | 'user' | 'deleteHandler',
    closure: Invocable,
    setter: string,
    purpose: string,
  ) {
    if (typeof closure !== 'function' && !Array.isArray(closure))
      throw new Error(
        `$domainProvider.${setter} requires a function or an annotated function (array) that will ${purpose} at runtime.`,
      )
    this.settings[name] = closure
  }
}

declare module '~/platform/services' {
  interface Services {
    $domain: DomainRegistry
  }
}
