/*
 * Renders the AngularJS image panel with a handler for each gesture, which reports what it heard
 * in a line below the picture.
 */
import { imagePanelModule } from '~/core-components/overlays/image-panel'
import { LegacyTemplate } from '../legacy-template'
import samplePicture from '../sample-picture.svg'
import type { Section } from '../section'

const template = `
  <div class="Showcase__screen"><image-panel image-url="url" aria-label="A sample picture"
    on-img-tap="tell('Tapped')" on-img-dbl-tap="tell('Closes the viewer')" on-img-long-press="tell('Pressed long')"
    on-img-swipe-left="tell('Next picture')" on-img-swipe-right="tell('Previous picture')"></image-panel></div>
  <p class="input-message" ng-bind="heard.text"></p>`

/**
 * The scope holds this very object, so tell must change its text and not replace it; ng-bind then
 * picks up the new text at the next digest.
 */
const heard = { text: 'Pinch, drag, double-tap, or turn the wheel.' }
const tell = (text: string) => {
  heard.text = text
}

export const section: Section = {
  name: 'Image panel',
  group: 'Page templates',
  render: () => (
    <LegacyTemplate
      modules={[imagePanelModule]}
      template={template}
      scope={{ url: samplePicture, heard, tell }}
    />
  ),
}
