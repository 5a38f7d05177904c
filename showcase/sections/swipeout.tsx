import { Row } from '~/core-components/lists/rows'
import { Swipeout } from '~/core-components/lists/swipeout'
import type { Section } from '../section'

const renderAction = (icon: string, text: string) => ({
  button: (
    <span>
      <i className={`icon ${icon}`} aria-hidden />
      <br />
      {text}
    </span>
  ),
})

const ACTIONS = [
  renderAction('ion-android-upload', 'Upload'),
  renderAction('ion-android-camera', 'Photo'),
  renderAction('ion-videocamera', 'Video'),
]

export const section: Section = {
  name: 'Rows to swipe',
  group: 'Components',
  render: () => (
    <div className="list card">
      <Swipeout right={ACTIONS} autoClose>
        <Row name="Photos of every anchor" line="Swipe to the left for three actions" />
      </Swipeout>
      <Swipeout left={[{ text: 'Pin' }]} right={[{}]} autoClose>
        <Row name="An action at each side" line="The right one has no name" />
      </Swipeout>
      <Swipeout right={ACTIONS} disabled>
        <Row name="Switched off" line="It does not move" />
      </Swipeout>
    </div>
  ),
}
