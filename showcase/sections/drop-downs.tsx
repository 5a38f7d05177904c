/*
 * Renders two AngularJS popover-selects through LegacyTemplate: one over objects with groups and a
 * null choice, one over plain strings.
 */
import { popoverSelectModule } from '~/core-components/choosing/popover-select'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * The options expression labels rows by name, groups them by group, disables closed ones and tells
 * them apart by id. When task.phase is null, the message falls back to "none"; at first it reads
 * "Chosen: 1".
 */
const template = `
  <label class="input-label">Milestone</label>
  <popover-select ng-model="task.phase" nullable="'Misc'" aria-label="Milestone"
    options="it as it.name group by it.group disable when it.isClosed for it in phases track by it.id"
  ></popover-select>
  <p class="input-message" ng-bind="'Chosen: ' + (task.phase.id || 'none')"></p>
  <label class="input-label">Resolution</label>
  <popover-select ng-model="task.size" options="it for it in ['low', 'medium', 'high']"
    aria-label="Resolution"></popover-select>`

/**
 * Two phases share a name and differ only in group and id, so a lookup by name would confuse them.
 */
const phases = [
  { id: 1, name: 'Foundations' },
  { id: 2, name: 'Phase 1', group: 'North' },
  { id: 3, name: 'Phase 1', group: 'South' },
  { id: 4, name: '{{7*7}} <b>x</b> onload=', group: 'South' },
  { id: 5, name: 'Scaffolding, taken down in May', isClosed: true },
]

export const section: Section = {
  name: 'Drop-downs',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate
      modules={[popoverSelectModule]}
      template={template}
      scope={{ phases, task: { phase: phases[0], size: 'medium' } }}
    />
  ),
}
