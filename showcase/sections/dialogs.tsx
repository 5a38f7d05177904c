/*
 * Opens sample dialogs in the frames that the style sheet offers, one at a time. Dialogs draws a
 * button for each entry of FRAMES and remembers the label of the open one; the entry's function
 * then builds the content around the close callback. The same Form appears under several class
 * names, so differences between those frames come from the classes alone.
 */
import { useState } from 'react'
import type { Section } from '../section'

/**
 * The inputs are uncontrolled, so their text lives in the DOM and is gone once the dialog closes
 * and unmounts. Save submits the form, where preventDefault keeps the browser from reloading the
 * page; the dialog stays open until Cancel calls onClose.
 */
const Form = ({ className, onClose }: { className: string; onClose: () => void }) => (
  <form
    className={`card full-height-flex ${className}`}
    onSubmit={(event) => event.preventDefault()}
  >
    <div className="ModalHeader">
      <h1 className="title">New task</h1>
      <button
        type="button"
        className="button button-icon button-clear icon ion-android-settings"
        title="Settings"
      />
    </div>
    <div className="scroll-content padding">
      <label className="FormField">
        <span className="FormField__title">Name</span>
        <input />
      </label>
      <div className="field-pair">
        <label className="FormField">
          <span className="FormField__title">Duration</span>
          <input />
        </label>
        <label className="FormField">
          <span className="FormField__title">Milestone</span>
          <select>
            <option>Span 2: deck joints</option>
          </select>
        </label>
      </div>
      <label className="FormField">
        <span className="FormField__title">Description</span>
        <textarea />
      </label>
    </div>
    <div className="button-bar fixed-bottom-modal">
      <button type="button" className="button" onClick={onClose}>
        Cancel
      </button>
      <button type="submit" className="button button-primary">
        Save
      </button>
    </div>
  </form>
)

/**
 * Both answers only close the dialog, as there is no asset behind the question.
 */
const Question = ({ onClose }: { onClose: () => void }) => (
  <div className="card mini-modal">
    <div className="padding">
      <h2>Take this asset out of the project?</h2>
      <p>Its tasks stay with the asset.</p>
    </div>
    <div className="button-bar fixed-bottom-modal">
      <button type="button" className="button" onClick={onClose}>
        Cancel
      </button>
      <button type="button" className="button button-primary" onClick={onClose}>
        Take out
      </button>
    </div>
  </div>
)

/**
 * Each key is the button's text, its React key and the value kept as the open dialog, so a new
 * frame needs just one entry here. The values are functions because the close callback exists only
 * once Dialogs renders.
 */
const FRAMES = {
  'Full dialog': (onClose: () => void) => (
    <Form className="modal-auto-centered" onClose={onClose} />
  ),
  'In two columns': (onClose: () => void) => (
    <Form className="modal-auto-centered dialog-wide" onClose={onClose} />
  ),
  'A card on a phone too': (onClose: () => void) => (
    <Form className="modal-auto-centered dialog-card" onClose={onClose} />
  ),
  'At the top': (onClose: () => void) => (
    <Form className="modal-auto-centered modal-auto-centered-top" onClose={onClose} />
  ),
  'Small question': (onClose: () => void) => <Question onClose={onClose} />,
}

function Dialogs() {
  // Undefined means that no dialog is open. Keeping a label instead of an element lets
  // FRAMES[open](close) build the content afresh with the current callback, and a single value
  // rules out two open dialogs.
  const [open, setOpen] = useState<keyof typeof FRAMES>()
  const close = () => setOpen(undefined)
  return (
    <div className="Showcase__row">
      {(Object.keys(FRAMES) as (keyof typeof FRAMES)[]).map((label) => (
        <button key={label} type="button" className="button" onClick={() => setOpen(label)}>
          {label}
        </button>
      ))}
      {open && <div className="modal-backdrop active">{FRAMES[open](close)}</div>}
    </div>
  )
}

export const section: Section = {
  name: 'Dialogs',
  group: 'Page templates',
  render: () => <Dialogs />,
}
