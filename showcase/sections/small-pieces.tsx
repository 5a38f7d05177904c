/*
 * Shows small AngularJS directives in one template: an edit handle, a number that counts up and a
 * placeholder for a missing entity. The first two share count.total, so editing one row feeds the
 * other.
 */
import { directivesModule } from '~/core-components/small-directives'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * Each edit adds 730: from 1200 the total goes to 1930, then to 2660.
 */
const template = `
  <div class="list-framed">
    <div class="item" on-edit="count.total = count.total + 730">Edited by its right edge</div>
    <div class="item">Counts up <b class="item-trail" count-up ng-model="count.total"></b></div>
  </div>
  <entity-placeholder config="placeholder"></entity-placeholder>`

const placeholder = {
  noneSelected: 'entity.placeholder.asset.none.selected',
  noneExists: 'entity.placeholder.asset.none',
  select() {},
  create() {},
}

export const section: Section = {
  name: 'Small pieces',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate
      modules={[directivesModule]}
      template={template}
      scope={{ placeholder, count: { total: 1200 } }}
    />
  ),
}
