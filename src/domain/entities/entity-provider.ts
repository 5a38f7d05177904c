import type angular from 'angular'
import { injectable } from '~/platform/services'
import type { EntityServices } from './entity-services'
import type { DomainProvider } from './registry'

/** Gives a class as a service; modules register it under the class name. */
export type EntityProvider<Class> = new ($domainProvider: DomainProvider) => Gives<Class>

interface Gives<Service> {
  $get: (...given: never) => Service
}

/** The type of the service that a provider gives, for its entry in `Services`. */
export type ServiceOf<Provider> = Provider extends
  | Gives<infer Service>
  | (new (
      ...given: never
    ) => Gives<infer Service>)
  ? Service
  : never

/** The registration alone has the class built at start-up, whether or not another class names it. */
export function entityProvider<Class>(
  className: string,
  build: ($injector: angular.auto.IInjectorService, $$services: EntityServices) => Class,
): EntityProvider<Class> {
  return class Provider {
    static readonly $inject = ['$domainProvider']
    readonly $get = injectable(['$injector', '$$entityServices'], build)

    constructor($domainProvider: DomainProvider) {
      $domainProvider.addClass(className)
    }
  }
}
