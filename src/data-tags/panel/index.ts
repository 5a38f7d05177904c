import angular from 'angular'
import { formResponseModule } from '~/forms/legacy-response'
import { buildDataTagMixin } from './data-tag-mixin'
import { buildDataTagMixinFilter } from './data-tag-mixin-filter'

export type { DataTagHost, TagManager } from './data-tag-mixin'

/** For pages that show what is answered to the tags of their record. */
export const dataTagPanelModule = angular
  .module('app.data-tags.panel', [formResponseModule])
  .factory('DataTagMixinFilter', buildDataTagMixinFilter)
  .factory('DataTagMixin', buildDataTagMixin).name
