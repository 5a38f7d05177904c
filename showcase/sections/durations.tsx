/*
 * Renders an AngularJS number input whose duration-formatter follows the unit chosen beside it.
 * The units offered are the keys of CONVERSIONS, so a unit added there shows up here.
 */
import { CONVERSIONS } from '~/core-components/entry/durations'
import { filtersModule } from '~/core-components/searching'
import { legacyServicesModule } from '../legacy-services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const template = `
  <div class="Showcase__row">
    <input type="number" step="any" aria-label="Duration" ng-model="task.duration"
      duration-formatter="{{task.unit}}" max="525600">
    <select aria-label="Unit" ng-model="task.unit" ng-options="unit for unit in units"></select>
    <span ng-bind="task.duration + ' minutes'"></span>
  </div>`

export const section: Section = {
  name: 'Durations',
  group: 'Page templates',
  // The text after the select prints the model itself, labelled as minutes; 492 minutes equal 8.2
  // hours.
  render: () => (
    <LegacyTemplate
      template={template}
      modules={[filtersModule, legacyServicesModule]}
      scope={{ task: { duration: 492, unit: 'hours' }, units: Object.keys(CONVERSIONS) }}
    />
  ),
}
