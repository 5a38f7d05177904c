/*
 * Composes a page from plain class-styled markup and shared React components: a header bar, a list
 * of tasks, a running timer panel and a bar of buttons at the bottom. The task rows come from a
 * constant table, and everything else is written out in place. Nothing here holds state, so render
 * gives the same picture at each call.
 */
import { IconButton } from '~/core-components/buttons/button'
import { ListDivider, ListItem, Row } from '~/core-components/lists/rows'
import { StatusMark } from '~/core-components/marks/statuses'
import { TimerPanel } from '~/core-components/marks/timer-panel'
import type { Section } from '../section'

/**
 * Each tuple is read by position: state, status, name, due. The state becomes the class of the Row
 * and the status picks its StatusMark, so the two vary independently: the first task is past_due
 * and still in_progress. The name is also the React key and has to be unique. "as const" keeps the
 * literal types, which would otherwise widen to string.
 */
const TASKS = [
  ['past_due', 'in_progress', 'Inspect the north bearings', 'Yesterday, 16:00'],
  ['imminent', 'pending', 'Replace deck lights', 'Today, 18:30'],
  ['scheduled', 'submitted', 'Paint the railing', '21 March'],
  ['complete', 'approved', 'Close the east lane', '11 March'],
] as const

export const section: Section = {
  name: 'A whole screen',
  group: 'Page templates',
  // The clock is a fixed string, and the rows get an empty click handler.
  render: () => (
    <div className="Showcase__screen">
      <div className="bar bar-header bar-dark">
        <button
          type="button"
          className="button button-icon button-clear icon ion-android-menu"
          title="Menu"
        />
        <h1 className="title">Harbour bridge</h1>
        <button type="button" className="button button-icon button-clear" title="Chat">
          <i className="icon ion-ios-chatboxes unread-icon unread-show" />
        </button>
      </div>
      <div className="scroll-content">
        <div className="list">
          <ListDivider label="Deck and bearings" />
          {TASKS.map(([state, status, name, due]) => (
            <ListItem key={name} onClick={() => {}}>
              <Row
                className={state}
                lead={<StatusMark status={status} />}
                name={name}
                line={due}
                trail={<i className="icon ion-chevron-right" />}
              />
            </ListItem>
          ))}
        </div>
        <div className="padding">
          <TimerPanel isRunning clock="2:47:15" place="Quay Road 14, Harbour">
            <IconButton isFramed icon="Stop" title="Stop" />
            <IconButton isFramed icon="Pause" title="Pause" />
          </TimerPanel>
        </div>
      </div>
      <div className="fixed-bottom-modal button-bar">
        <button type="button" className="button">
          <i className="icon ion-android-camera" /> Photo
        </button>
        <button type="button" className="button button-primary">
          Stop timer
        </button>
      </div>
    </div>
  ),
}
