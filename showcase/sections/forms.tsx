/*
 * Shows native form controls dressed by class names alone, without components or state: labelled
 * inputs first, then rows of checkboxes, a radio button and toggles. It is plain markup, so it
 * serves to check the style sheet on its own.
 */
import type { Section } from '../section'

export const section: Section = {
  name: 'Form controls',
  group: 'Page templates',
  // The controls are uncontrolled: defaultValue and defaultChecked set only the start, and the
  // browser keeps later changes. Each input sits inside its label, which names it without an id.
  // The error on Latitude is written by hand, with aria-invalid and a message beside the value
  // 210, and stays whatever is typed. A progress element without max runs from 0 to 1, so 0.62
  // fills 62 percent. The switched-off toggle needs both the class on its label and the attribute
  // on its input.
  render: () => (
    <>
      <div className="FormSpecimen">
        <label>
          <span className="input-label">Name</span>
          <input defaultValue="Harbour bridge" />
        </label>
        <label>
          <span className="input-label">Latitude</span>
          <input inputMode="decimal" defaultValue="210" aria-invalid="true" />
          <p className="input-message">This must be between −90 and 90.</p>
        </label>
        <label>
          <span className="input-label">Point of contact</span>
          <select defaultValue="">
            <option value="">No one</option>
            <option>Maya Lindqvist</option>
          </select>
        </label>
        <label>
          <span className="input-label">Organization</span>
          <input defaultValue="Orlin Field Works" disabled />
        </label>
        <label>
          <span className="input-label">Description</span>
          <textarea rows={3} placeholder="What has to be done?" />
        </label>
        <label>
          <span className="input-label">Volume</span>
          <input type="range" />
        </label>
        <div>
          <span className="input-label">Upload</span>
          <progress value={0.62} />
        </div>
      </div>
      <div className="list-framed">
        <label className="item item-checkbox">
          <input type="checkbox" defaultChecked /> Past due
        </label>
        <label className="item item-checkbox">
          <input type="checkbox" /> Due soon
        </label>
        <label className="item item-radio">
          <input type="radio" defaultChecked /> Newest first
        </label>
        <label className="item item-toggle">
          <input type="checkbox" className="toggle" defaultChecked /> Save photos to the gallery
        </label>
        <label className="item item-toggle">
          <input type="checkbox" className="toggle" /> Retry uploads by themselves
        </label>
        <label className="item item-toggle disabled">
          <input type="checkbox" className="toggle" disabled /> Push notifications
        </label>
      </div>
    </>
  ),
}
