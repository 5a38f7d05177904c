import type { Section } from '../section'

const TASKS = [
  ['past_due', 'orlin-overdue', 'Inspect the north bearings', 'Yesterday, 16:00', '2 / 3'],
  [
    'imminent',
    'orlin-imminent orlin-imminent-active',
    'Replace deck lights',
    'Today, 18:30',
    '0 / 4',
  ],
  ['scheduled', 'orlin-scheduled orlin-scheduled-active', 'Paint the railing', '21 March', '0 / 1'],
  ['complete', 'orlin-schedule-complete', 'Close the east lane', '11 March', '2 / 2'],
] as const

export const section: Section = {
  name: 'A whole screen',
  group: 'Page templates',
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
          <div className="item item-divider">Deck and bearings</div>
          {TASKS.map(([state, icon, name, due, done]) => (
            <button key={name} type="button" className={`item item-icon-left double-line ${state}`}>
              <i className={`icon ${icon}`} />
              <span className="item-note">{done}</span>
              <h2>{name}</h2>
              <p>{due}</p>
            </button>
          ))}
        </div>
        <div className="card padding">
          <p className="text-quiet">On this task since 08:12</p>
          <div className="text-figure">02:47:15</div>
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
