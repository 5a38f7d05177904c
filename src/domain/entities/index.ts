/*
 * Assembles the angular module `domain` on top of the realtime module and gathers the exports with
 * which features declare their entities. Base classes, validation and naming helpers go in as
 * constants, which angular can already inject while providers are being configured; what the
 * factories build exists only once the injector runs. The chain ends in `.name`, so the exported
 * value is the string that other modules list among their dependencies.
 */
import angular from 'angular'
import { excludeDomain, filterDomain, filterDomainAsString } from '~/domain/directives/filters'
import { realtimeModule } from '~/domain/realtime'
import { domainValidation } from '~/domain/validation/domain-validation'
import { AbstractDomainClass } from './abstract-domain-class'
import { AbstractRelationClass } from './abstract-relation-class'
import { buildBootstrapper, DomainBootstrapperRun } from './bootstrapper'
import { buildDomainCache } from './domain-cache'
import { buildEntityServices } from './entity-services'
import { intercepted } from './intercepted'
import { camelCase, dashSeparate } from './names'
import { DomainProvider } from './registry'

export type { DomainClass, DomainInstance } from './abstract-domain-class'
export { domainClass } from './domain-class'
export type { ServiceOf } from './entity-provider'
export { type Constraint, type Fields, json } from './fields/declaration'
export type { InstanceNamed } from './fields/field-values'
export { asLink, type DomainLink, isLink } from './links'
export { domainMixin } from './mixin'
export { camelCase, dashSeparate } from './names'
export type { DomainProvider } from './registry'
export { relationClass } from './relation-class'

/**
 * Merging into the service map gives lookups of these two constants their types. The keys have to
 * equal the names registered below: the compiler does not compare them, and a mismatch would show
 * only when the injector fails to find the service.
 */
declare module '~/platform/services' {
  interface Services {
    AbstractDomainClass: typeof AbstractDomainClass
    AbstractRelationClass: typeof AbstractRelationClass
  }
}

/** The entity framework. Features register their entity classes as providers in modules of their own. */
export const domainModule = angular
  .module('domain', [realtimeModule])
  .constant('AbstractDomainClass', AbstractDomainClass)
  .constant('AbstractRelationClass', AbstractRelationClass)
  .constant('$domainValidation', domainValidation)
  .constant('$$DomainUtilities', { camelCase, dashSeparate, intercepted })
  .factory('DomainBootstrapper', buildBootstrapper)
  .factory('$domainCache', buildDomainCache)
  .factory('$$entityServices', buildEntityServices)
  .provider('$domain', DomainProvider)
  .filter('excludeDomain', excludeDomain)
  .filter('filterDomain', filterDomain)
  .filter('filterDomainAsString', filterDomainAsString)
  .run(DomainBootstrapperRun).name
