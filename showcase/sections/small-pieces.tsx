import { directivesModule } from '~/core-components/directives'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const template = `
  <div class="list card">
    <div class="item" on-edit="count.total = count.total + 730">Edited by its right edge</div>
    <div class="item">Counts up <b class="item-trail" count-up ng-model="count.total"></b></div>
    <ion-item-sliding>
      <ion-item>Swiped on narrow windows</ion-item>
      <ion-item-options side="end"><ion-item-option color="danger">Delete</ion-item-option></ion-item-options>
    </ion-item-sliding>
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
