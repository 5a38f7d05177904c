/*
 * Shows the loading icon side by side in three modes. `LegacyTemplate` is given an AngularJS
 * template, the modules it needs and a scope with the modes.
 */
import { legacyServicesModule } from '~/app/showcase/legacy-services'
import { LegacyTemplate } from '~/app/showcase/legacy-template'
import type { Section } from '~/app/showcase/section'
import { loadingIconModule } from '~/core-components/loading-icon'
import { LOADING, NO_DATA, NO_NETWORK } from '~/core-components/view-states'

/**
 * The name `modes` has to match the key in `scope`, from which `ng-repeat` makes one icon each.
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
