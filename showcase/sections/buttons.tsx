/*
 * Shows buttons as page templates write them, by class names on plain elements. `Row` draws the
 * whole list of kinds in one look, so a kind added to the list turns up in the normal, small and
 * disabled rows alike. Icons, the floating button and the wide ones are written out singly.
 */
import type { Section } from '../section'

/**
 * Each entry is the classes added to `button` and a label. The empty one is the plain button. The
 * classes serve as React keys too, so they must differ from entry to entry.
 */
const KINDS = [
  ['', 'Add milestone'],
  ['button-primary', 'Add task'],
  ['button-clear', 'Edit'],
  ['button-assertive', 'Delete'],
  ['button-positive', 'OK'],
  ['button-balanced', 'Accept'],
  ['button-assertive button-outline', 'Decline'],
] as const

/**
 * With neither kind nor look, the class would end in two spaces; `trim` leaves just `button`. For
 * `button-primary` in the small row it becomes `button button-primary button-small`.
 */
const Row = ({ look = '', disabled = false }) => (
  <div className="Showcase__row">
    {KINDS.map(([kind, label]) => (
      <button
        key={kind}
        type="button"
        className={`button ${kind} ${look}`.trim()}
        disabled={disabled}
      >
        {label}
      </button>
    ))}
  </div>
)

export const section: Section = {
  name: 'Buttons',
  group: 'Page templates',
  // The floating button stands in a box with `position: relative` and a fixed height, so that, if
  // placed absolutely, it is placed against this box and has room there.
  render: () => (
    <>
      <Row />
      <h3 className="Showcase__caption">Small</h3>
      <Row look="button-small" />
      <h3 className="Showcase__caption">Switched off</h3>
      <Row disabled />
      <h3 className="Showcase__caption">With icons, and icons alone</h3>
      <div className="Showcase__row">
        <button type="button" className="button button-primary">
          <i className="icon ion-android-add" /> Add task
        </button>
        <button type="button" className="button button-small">
          <i className="icon ion-android-download" /> Download all files
        </button>
        <button type="button" className="button button-clear">
          <i className="icon ion-android-add" /> Create New Asset
        </button>
        <button
          type="button"
          className="button button-icon button-clear icon ion-android-more-vertical"
          title="Options"
        />
        <button type="button" className="button button-icon" title="Upload">
          <i className="icon ion-android-upload" />
        </button>
      </div>
      <h3 className="Showcase__caption">What one came for, on a phone</h3>
      <div style={{ position: 'relative', height: 88 }}>
        <button type="button" className="button button-primary button-floating">
          <i className="icon ion-android-camera" /> Open camera
        </button>
      </div>
      <h3 className="Showcase__caption">Side by side, and as wide as the column</h3>
      <div className="button-bar" style={{ marginBottom: 12 }}>
        <button type="button" className="button">
          Cancel
        </button>
        <button type="button" className="button button-primary">
          Save
        </button>
      </div>
      <button type="button" className="button button-primary button-large button-block">
        Log In
      </button>
    </>
  ),
}
