import type angular from 'angular'
import { injectable } from '~/platform/services'
import type { EntityServices } from './entity-services'
import type { DomainProvider } from './registry'

/** Gives a class as a service; modules register it under the class name. */
export interface EntityProvider<Class> {
  $get: (...given: never) => Class
}

/** The type of the service that a provider gives, for its entry in `Services`. */
export type ServiceOf<Provider> = Provider extends { $get: (...given: never) => infer Service }
  ? Service
  : never

/** The registration alone has the class built at start-up, whether or not another class names it. */
export function entityProvider<Class>(
  className: string,
  build: ($injector: angular.auto.IInjectorService, $$services: EntityServices) => Class,
) {
  class Provider {
    static readonly $inject = ['$domainProvider']
    readonly $get = injectable(['$injector', '$$entityServices'], build)

    constructor($domainProvider: DomainProvider) {
      $domainProvider.addClass(className)
    }
  }
  return Provider as unknown as EntityProvider<Class>
}
