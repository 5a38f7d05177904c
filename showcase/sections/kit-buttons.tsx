/*
 * Shows the buttons that are React components: plain and icon buttons, then StatefulButton driven
 * in two ways. In one row the button follows the promise that its onClick returns; in the other
 * its state is fixed from outside through the mode prop.
 */
import { Button, IconButton } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { ButtonState } from '~/core-components/enums'
import type { Section } from '../section'

/**
 * Resolves after the given milliseconds and never rejects, so it plays an action that succeeds.
 */
const wait = (duration: number) => new Promise((done) => setTimeout(done, duration))
/**
 * Rejects after a second and a half, which leaves time to see the button at work before it fails.
 */
const fail = async () => {
  await wait(1500)
  throw new Error('refused')
}
const ignore = () => {}

export const section: Section = {
  name: 'Buttons of components',
  group: 'Components',
  // The last row takes its modes from ButtonState itself, so a state added there gets a button
  // here. With usePropState the mode comes from the prop, and onClick has nothing to do.
  render: () => (
    <>
      <h3 className="Showcase__caption">Button, IconButton</h3>
      <div className="Showcase__row">
        <Button label="Plain" />
        <Button
          label="With icons"
          iconClass="ion-android-people"
          rightIconClass="ion-chevron-down"
        />
        <Button label="Switched off" disabled />
        <Button
          className="button button-primary"
          iconClass="ion-android-add"
          label="Looks of page templates"
        />
        <IconButton title="Options" iconClass="ion-android-more-vertical" />
        <IconButton isFramed title="Upload" iconClass="ion-android-upload" />
      </div>
      <h3 className="Showcase__caption">StatefulButton, by its own action</h3>
      <div className="Showcase__row">
        <StatefulButton startLabel="Save" onClick={() => wait(1500)} />
        <StatefulButton startLabel="Save, and fail" onClick={fail} />
        <StatefulButton
          startClassName="StatefulButton_plain"
          startLabel="Quick Approve"
          successLabel="Approved!"
          useConfirmation
          onClick={() => wait(1500)}
        />
        <StatefulButton startLabel="Save" disabled onClick={ignore} />
      </div>
      <h3 className="Showcase__caption">StatefulButton, in each of its states</h3>
      <div className="Showcase__row">
        {Object.values(ButtonState).map((mode) => (
          <StatefulButton key={mode} usePropState mode={mode} onClick={ignore} />
        ))}
      </div>
    </>
  ),
}
