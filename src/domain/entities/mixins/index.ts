/*
 * Registers the shared mixins and two helper constants with AngularJS, so that entity classes can
 * ask for them by name. The export is the module's name, a string for another module's list of
 * dependencies.
 */
import angular from 'angular'
import { AvatarColors } from '~/core-utilities/avatar-colors'
import { injector } from '~/domain/redux-utils'
import { buildArchivableMixin } from './archivable-mixin'
import { AvatarMixinProvider } from './avatar-mixin'
import { DomainUtils } from './domain-utils'
import { FeedableMixinProvider } from './feedable-mixin'
import { MetricMixinProvider } from './metric-mixin'
import { OrgIdMixinProvider, OrgMixinProvider } from './org-mixins'
import { RestMixinProvider, StatusMixinProvider } from './rest-mixins'

/**
 * Types the constant registered below; a name given to `constant` has to match its key here, since
 * the compiler doesn't compare the two.
 */
declare module '~/platform/services' {
  interface Services {
    AvatarColors: typeof AvatarColors
  }
}

/** The traits that several entity classes share. */
export const domainMixinsModule = angular
  .module('app.core-utilities.domain', [])
  .constant('AvatarColors', AvatarColors)
  .constant('DomainUtils', DomainUtils)
  .factory('ArchivableMixin', buildArchivableMixin)
  .provider('AvatarMixin', AvatarMixinProvider)
  .provider('FeedableMixin', FeedableMixinProvider)
  .provider('MetricMixin', MetricMixinProvider)
  .provider('OrgIdMixin', OrgIdMixinProvider)
  .provider('OrgMixin', OrgMixinProvider)
  .provider('RestMixin', RestMixinProvider)
  .provider('StatusMixin', StatusMixinProvider)
  .run(injector).name
