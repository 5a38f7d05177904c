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
        <div className="item double-line">
          <h2>Photos of every anchor</h2>
          <p>Swipe to the left for three actions</p>
        </div>
      </Swipeout>
      <Swipeout left={[{ text: 'Pin' }]} right={[{}]} autoClose>
        <div className="item double-line">
          <h2>An action at each side</h2>
          <p>The right one has no name</p>
        </div>
      </Swipeout>
      <Swipeout right={ACTIONS} disabled>
        <div className="item double-line">
          <h2>Switched off</h2>
          <p>It does not move</p>
        </div>
      </Swipeout>
    </div>
  ),
}
