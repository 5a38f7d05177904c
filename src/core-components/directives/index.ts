import angular from 'angular'
import { translationModule } from '~/platform/translation'
import './directives.css'
import { ngApplyFocus } from './apply-focus'
import { ngModel } from './begun-input'
import { countUp, countUpBar } from './count-up'
import { entityPlaceholder } from './entity-placeholder'
import { keyDirectives } from './key-directives'
import { onEdit } from './on-edit'
import { onPress } from './on-press'
import { onRepeatRendered } from './repeat-rendered'
import { $attrsToObservable, provideSubscribeOnScope } from './scope-glue'

/** Small attributes and elements that any page template may use. */
export const directivesModule = angular
  .module('app.core-components.directives', [translationModule])
  .directive({
    ...keyDirectives,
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
