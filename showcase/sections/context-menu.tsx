/*
 * Runs the context menu in a legacy template: a controller offers names to the rows, a row's
 * `on-context` passes its name to `showOptions`, and that opens the menu through `$contextMenu`.
 */
import angular from 'angular'
import { contextMenuModule } from '~/core-components/overlays/context-menu'
import { kitBindingsModule } from '~/core-components/overlays/kit-bindings'
import { injectable } from '~/platform/services'
import { legacyServicesModule } from '../legacy-services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * The names are listed beside the function because the injector is started with `strictDi`, which
 * refuses to guess them from parameters.
 */
const RowsController = injectable(['$scope', '$contextMenu'], ($scope, $contextMenu) => {
  const action = () => true
  // The last names hold an ampersand, braces and tags. If one were compiled as a template,
  // `{{7*7}}` would read 49.
  Object.assign($scope, {
    names: ['Harbour bridge', 'Smith & Sons', '{{7*7}} <b>Roof</b>'],
    showOptions: (name: string) =>
      $contextMenu
        .show({
          titleMessageId: 'default.options.context.title.label',
          titleMessageParams: { name },
          cancelMessageId: 'defaults.context.cancel.label',
          actions: [
            { messageId: 'default.edit.label', action },
            { messageId: 'default.delete.label', action, important: true },
          ],
        })
        .catch(() => {}),
  })
})

const rowsModule = angular
  .module('showcase.rows', [kitBindingsModule, contextMenuModule, legacyServicesModule])
  .controller('RowsController', RowsController).name

const template = `
  <p class="text-quiet">Press long, or with the right button.</p>
  <div class="list-framed" ng-controller="RowsController">
    <button type="button" class="item" ng-repeat="name in names" on-context="showOptions(name)"
      ng-bind="name"></button>
  </div>`

export const section: Section = {
  name: 'Context menu',
  group: 'Page templates',
  render: () => <LegacyTemplate template={template} modules={[rowsModule]} />,
}
