/*
 * Shows the timer panel in its states, and a timer as a row of a list. Small components wrap the
 * stop, pause and resume buttons, so that the panels and the row use the same ones. The clocks are
 * fixed strings and the handlers do nothing, so no time is measured here.
 */
import { Button, IconButton } from '~/core-components/buttons/button'
import { ListItem, Row } from '~/core-components/lists/rows'
import { SvgIcon } from '~/core-components/marks/icons'
import { TimerPanel } from '~/core-components/marks/timer-panel'
import { Unsent } from '~/core-components/marks/unsent'
import type { Section } from '../section'

/**
 * One empty handler serves the list row and the buttons within it, so a press on either changes
 * nothing.
 */
const press = () => {}

const Stop = () => <IconButton isFramed icon="Stop" title="Stop" onClick={press} />
const Pause = () => <IconButton isFramed icon="Pause" title="Pause" onClick={press} />
const Resume = () => <IconButton isFramed icon="Play" title="Resume" onClick={press} />

export const section: Section = {
  name: 'Timers',
  group: 'Components',
  // The first two panels are running and offer Pause; the other two are not and offer Resume. The
  // second has no place yet and is marked as locating, and the third adds a note on unsent data to
  // what the fourth shows. The list row tells the first panel's 1:42:08 as 1 H 42 M.
  render: () => (
    <>
      <div className="Showcase__stack">
        <TimerPanel isRunning clock="1:42:08" place="Quay Road 14, Harbour">
          <Stop />
          <Pause />
        </TimerPanel>
        <TimerPanel isRunning clock="00:04" isLocating>
          <Stop />
          <Pause />
        </TimerPanel>
        <TimerPanel clock="27:40" unsent={<Unsent message="unsent.waiting.label" />}>
          <Stop />
          <Resume />
        </TimerPanel>
        <TimerPanel clock="27:40">
          <Stop />
          <Resume />
        </TimerPanel>
        <Button className="button" label="Start timer" />
      </div>
      <h3 className="Showcase__caption">In a list</h3>
      <div className="list-framed">
        <ListItem onClick={press}>
          <Row
            lead={
              <span className="timer-counter">
                <b>1</b>H <b>42</b>M
              </span>
            }
            name="Drill and set the anchor bolts"
            line={
              <>
                <SvgIcon icon="Parent" /> Harbour bridge repair, northern approach
              </>
            }
            trail={
              <>
                <Stop />
                <Pause />
              </>
            }
          />
        </ListItem>
      </div>
    </>
  ),
}
