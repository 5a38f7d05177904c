/*
 * Renders the loading-icon directive once for each of three view states, through an AngularJS
 * template.
 */
import { loadingIconModule } from '~/core-components/marks/loading-icon'
import { LOADING, NO_DATA, NO_NETWORK } from '~/core-components/page/view-states'
import { legacyServicesModule } from '../legacy-services'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

/**
 * ng-repeat has no track by here, so the modes in the scope must differ; AngularJS throws on
 * repeated primitive values.
 */
const template = `
  <div class="Showcase__grid">
    <loading-icon ng-repeat="mode in modes" icon-mode="mode"></loading-icon>
  </div>`

export const section: Section = {
  name: 'Loading icon',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate
      template={template}
      modules={[loadingIconModule, legacyServicesModule]}
      scope={{ modes: [LOADING, NO_DATA, NO_NETWORK] }}
    />
  ),
}
