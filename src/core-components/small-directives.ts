import angular from 'angular'
import { translationModule } from '~/platform/translation'
import { onPress } from './buttons/on-press'
import { ngApplyFocus } from './entry/inputs/apply-focus'
import { ngModel } from './entry/inputs/begun-input'
import { decimalNumber } from './entry/inputs/decimal-number'
import { keyDirectives } from './entry/inputs/key-directives'
import { onEdit } from './entry/inputs/on-edit'
import { $attrsToObservable, provideSubscribeOnScope } from './helpers/scope-glue'
import { onRepeatRendered } from './lists/repeat-rendered'
import { countUp, countUpBar } from './marks/count-up'
import { entityPlaceholder } from './page/entity-placeholder'

/** Small attributes and elements that any page template may use. */
export const directivesModule = angular
  .module('app.core-components.directives', [translationModule])
  .directive({
    ...keyDirectives,
    decimalNumber,
    ngApplyFocus,
    ngModel,
    onRepeatRendered,
    onEdit,
    onPress,
    countUp,
    countUpBar,
    entityPlaceholder,
  })
  .constant('$attrsToObservable', $attrsToObservable)
  .run(provideSubscribeOnScope).name
