/*
 * Renders AngularJS date and time pickers through LegacyTemplate, from a template string and a
 * scope object. The Start and At fields bind the same task.start, so the date and the time are two
 * views of one Date.
 */
import { datesModule } from '~/core-components/entry/dates'
import { legacyServicesModule } from '../legacy-services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const template = `
  <div class="list-framed">
    <label class="item">Start <span class="item-trail"><date-picker ng-model="task.start"></date-picker></span></label>
    <label class="item">At <span class="item-trail"><time-picker ng-model="task.start"></time-picker></span></label>
    <label class="item">Due <span class="item-trail"><date-picker ng-model="task.due"></date-picker></span></label>
  </div>`

export const section: Section = {
  name: 'Date picker',
  group: 'Page templates',
  // Months count from zero, so new Date(2026, 2, 18, 16, 42) is March 18, 2026, 4:42 PM local
  // time. Due begins as null, the case of a picker without a date.
  render: () => (
    <LegacyTemplate
      modules={[datesModule, legacyServicesModule]}
      template={template}
      scope={{ task: { start: new Date(2026, 2, 18, 16, 42), due: null } }}
    />
  ),
}
