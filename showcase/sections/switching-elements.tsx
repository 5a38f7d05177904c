/*
 * Shows one AngularJS element that changes its template with a mode. The directive gets its
 * compile function from TransformerDirectiveFactory, which is given a template for each mode name.
 * The buttons write shown.mode, and the two-way binding carries it into the directive as
 * currentMode.
 */
import angular from 'angular'
import { transformerModule } from '~/core-components/entry/editor'
import { injectable } from '~/platform/services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Defined inside an injectable because the factory is itself a service. The mode names have to
 * match the strings that the buttons assign.
 */
const uploadSpecimen = injectable(
  ['TransformerDirectiveFactory'],
  (buildCompile): angular.IDirective => ({
    scope: { currentMode: '=' },
    compile: buildCompile({
      modes: [
        {
          name: 'list',
          template: `<div class="item double-line"><i class="item-lead icon ion-android-image"></i>
            <div class="item-text"><h2 class="item-name">crane.jpg</h2>
            <p class="item-line">2.4 MB, waits for the network</p></div></div>`,
        },
        { name: 'gallery', template: '<div class="card padding"><h2>crane.jpg</h2></div>' },
      ],
    }),
  }),
)

const module = angular
  .module('showcase.switching-elements', [transformerModule])
  .directive('uploadSpecimen', uploadSpecimen).name

/**
 * The mode lives in the object shown because each repeated button has a child scope: assigning a
 * bare name would stay in that scope and never reach the element below.
 */
const template = `
  <div class="button-bar">
    <button type="button" class="button" ng-repeat="name in ['list', 'gallery']"
      ng-class="{ active: name === shown.mode }" ng-click="shown.mode = name" ng-bind="name"></button>
  </div>
  <upload-specimen current-mode="shown.mode"></upload-specimen>`

export const section: Section = {
  name: 'Elements with several faces',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate modules={[module]} template={template} scope={{ shown: { mode: 'list' } }} />
  ),
}
