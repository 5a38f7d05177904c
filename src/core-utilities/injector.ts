import type angular from 'angular'
import { getServices, injectable, type ServiceName, type Services } from '~/platform/services'

/** Something outside the legacy modules that names the services it wants in `dependencies`. */
interface Injectable<Name extends ServiceName = ServiceName> {
  $inject: readonly Name[]
  dependencies?: Partial<Pick<Services, Name>>
  /** Called once, when the app has started. */
  postConstruct?(): void
}

interface Bootstrapper {
  loaded(): PromiseLike<unknown>
}

declare module '~/platform/services' {
  interface Services {
    /** The gate of start-up: the domain model has started and the stored state has settled. */
    AppBootstrapper: Bootstrapper
  }
}

/** A run block that puts the named services into the given record. */
export const buildInjector = (dependencies: object, names: readonly ServiceName[]) =>
  injectable(['$injector'], ($injector) => {
    for (const name of names) Object.assign(dependencies, { [name]: $injector.get(name) })
  })

function check(target: Injectable) {
  if (!Array.isArray(target.$inject))
    throw new Error(`Attempted to inject ${target} but missing required $inject!`)
}

export function inject($injector: angular.auto.IInjectorService, target: Injectable) {
  check(target)
  // The same record, as others may hold it already.
  target.dependencies = Object.assign(
    target.dependencies ?? {},
    getServices($injector, target.$inject),
  )
}

/** A run block that gives the injectable its services, and constructs it once the app has started. */
export function runInjector(
  target: Injectable,
): [string, (injector: angular.auto.IInjectorService) => void] {
  check(target)
  return [
    '$injector',
    ($injector) => {
      inject($injector, target)
      if (target.postConstruct)
        $injector
          .get<Bootstrapper>('AppBootstrapper')
          .loaded()
          .then(() => target.postConstruct?.())
    },
  ]
}

/** Calls an injectable in list form with values from a plain record in place of services. */
export function mockInjector(injector: unknown, mocks: Record<string, unknown>): unknown {
  if (typeof injector === 'function') return injector()
  if (!Array.isArray(injector))
    throw new Error(
      `Invalid injector provided. Expected Function or Array and received ${typeof injector}: ${JSON.stringify(injector)}`,
    )
  if (!injector.length)
    throw new Error('Invalid injector provided. Array length must be at least 1')
  const names = injector.slice(0, -1)
  const target = injector[names.length]
  if (typeof target !== 'function')
    throw new Error(
      `Invalid injector provided. Expected last item to be a Function and received ${typeof target}`,
    )
  const texts = injector.filter((item) => typeof item === 'string')
  if (texts.length !== names.length)
    throw new Error(
      `Invalid injector provided. Expected all items except the last to be strings. Received ${texts.length} of ${names.length} valid items.`,
    )
  return target(
    ...names.map((name) => {
      if (!Object.hasOwn(mocks, name)) throw new Error(`Missing required mock "${name}"`)
      return mocks[name]
    }),
  )
}
