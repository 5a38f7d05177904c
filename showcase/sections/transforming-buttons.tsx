/*
 * Shows buttons that follow a promise: one that succeeds, one that fails and one that asks for
 * confirmation first. The template calls wait and fail from its scope.
 */
import { transformingButtonsModule } from '~/core-components/buttons/stateful-button/flip-buttons-module'
import { LegacyTemplate } from '../legacy-template'
import type { Section } from '../section'

const template = `
  <div class="Showcase__row">
    <stateful-button start-label="default.save.label" success-label="default.saved.label"
      on-start="wait(1500)"></stateful-button>
    <stateful-button start-label="default.save.label" on-start="fail()"></stateful-button>
    <confirm-button start-label="default.delete.label" on-confirm="wait(1500)"></confirm-button>
  </div>`

const wait = (duration: number) => new Promise((done) => setTimeout(done, duration))
/**
 * Waits as long as the successful button before it rejects, so that the working state can be seen
 * before the failure.
 */
const fail = () => wait(1500).then(() => Promise.reject(new Error('refused')))

export const section: Section = {
  name: 'Buttons that tell how it goes',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate
      modules={[transformingButtonsModule]}
      template={template}
      scope={{ wait, fail }}
    />
  ),
}
