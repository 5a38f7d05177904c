/*
 * Shows each text style of the app with a sample line, set by the CSS variable of that style.
 */
import type { Section } from '../section'

/**
 * The name completes the variable: 'figure' gives var(--font-figure). Where no such variable is
 * defined, the sample falls back to the inherited font.
 */
const STYLES = [
  ['figure', '02:47:15'],
  ['display', 'Harbour bridge'],
  ['title', 'Inspect the north bearings'],
  ['heading', 'Three photos and a form are missing'],
  ['body', 'Take one photo of each bearing, with the plate in view, before the deck is closed.'],
  ['small', 'Due 14 March, 16:00 · Maya Lindqvist'],
  ['label', 'Point of contact'],
  ['control', 'Start timer'],
  ['input', 'What was typed'],
] as const

export const section: Section = {
  name: 'Text',
  group: 'Foundations',
  render: () => (
    <dl className="Specimen">
      {STYLES.map(([name, example]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd style={{ font: `var(--font-${name})` }}>{example}</dd>
        </div>
      ))}
    </dl>
  ),
}
