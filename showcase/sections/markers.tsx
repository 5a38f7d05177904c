/*
 * Shows small status icons, a badge and a chip, each beside words that say what it marks. The
 * icons come from a table, while the badge and the chip are written out by hand.
 */
import type { Section } from '../section'

/**
 * Pairs of icon classes and label. Several pairs share an icon and differ only in the added state
 * classes, so compare them side by side when changing a style. The label is also the React key and
 * must be unique.
 */
const MARKERS = [
  ['ion-ios-chatboxes unread-icon unread-show', 'Unread'],
  ['ion-ios-chatboxes-outline unread-icon', 'All read'],
  ['ion-android-person online-icon online-icon-available', 'Online'],
  ['ion-android-person online-icon online-icon-away', 'Away'],
  ['ion-android-person online-icon', 'Not online'],
  ['ion-android-options not-default-filter-options not-default-show', 'Filtered'],
] as const

export const section: Section = {
  name: 'Markers',
  group: 'Foundations',
  render: () => (
    <div className="Showcase__grid">
      {MARKERS.map(([classes, label]) => (
        <div key={label} className="Showcase__row">
          <span className="Marker">
            <i className={`icon ${classes}`} />
          </span>
          {label}
        </div>
      ))}
      <div className="Showcase__row">
        <span className="badge">3</span> New messages
      </div>
      <div className="Showcase__row">
        <span className="chip">invite</span> You have been invited
      </div>
    </div>
  ),
}
