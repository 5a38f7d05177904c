import type { Section } from '../section'

const KINDS = [
  ['', 'Plain'],
  ['button-primary', 'Main action'],
  ['button-positive', 'OK'],
  ['button-balanced', 'Accept'],
  ['button-assertive', 'Reject'],
] as const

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
  render: () => (
    <>
      <h3 className="Showcase__caption">Filled</h3>
      <Row />
      <h3 className="Showcase__caption">Small</h3>
      <Row look="button-small" />
      <h3 className="Showcase__caption">Outline</h3>
      <Row look="button-outline" />
      <h3 className="Showcase__caption">Clear</h3>
      <Row look="button-clear" />
      <h3 className="Showcase__caption">Switched off</h3>
      <Row disabled />
      <h3 className="Showcase__caption">With icons, side by side, as wide as the column</h3>
      <div className="Showcase__row">
        <button type="button" className="button button-primary">
          <i className="icon ion-android-camera" /> Take photo
        </button>
        <button type="button" className="button">
          <i className="icon ion-android-attach" /> Add file
        </button>
        <button type="button" className="button button-icon icon ion-android-add" title="Add" />
        <button
          type="button"
          className="button button-icon button-clear icon ion-android-more-vertical"
          title="Options"
        />
      </div>
      <div className="button-bar" style={{ margin: '12px 0' }}>
        <button type="button" className="button">
          Cancel
        </button>
        <button type="button" className="button button-primary">
          Save
        </button>
      </div>
      <button type="button" className="button button-primary button-large button-block">
        Start timer
      </button>
    </>
  ),
}
