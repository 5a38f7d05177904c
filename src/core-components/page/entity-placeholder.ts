/*
 * An AngularJS element directive whose isolate scope takes one `config` object, from which the
 * template reads both its texts and its handlers.
 */
import type angular from 'angular'
import './entity-placeholder.css'

/**
 * `action` and `label` become source of Angular expressions: 'select' gives `config.select()`. A
 * quote in `label` would end its string early.
 */
const option = (label: string, icon: string, action: string) => `
  <button type="button" class="option item item-icon-right" ng-click="config.${action}()">
    <span ng-bind="'${label}' | translate"></span><i class="icon ${icon}"></i>
  </button>`

/** Stands where a page needs a record that nobody has chosen. */
export const entityPlaceholder = (): angular.IDirective => ({
  restrict: 'E',
  scope: { config: '=' },
  template: `
      <div class="entity-placeholder">
        <p ng-bind="config.noneSelected | translate"></p>
        <p hidden ng-bind="config.noneExists | translate"></p>
        ${option('entity.placeholder.select', 'ion-android-sync', 'select')}
        <p ng-bind="'entity.placeholder.or' | translate"></p>
        ${option('entity.placeholder.create', 'ion-android-add', 'create')}
      </div>`,
})
