/*
 * Draws the spacing, corner and shadow values of the stylesheet as sample boxes. It holds only the
 * names and reads the values through CSS variables, so a changed value shows up here without an
 * edit.
 */
import type { Section } from '../section'

export const section: Section = {
  name: 'Space and depth',
  group: 'Foundations',
  // Step 3 becomes var(--space-3) for both width and height. A step or name added here needs its
  // variable in the stylesheet, or the declaration has no effect.
  render: () => (
    <>
      <h3 className="Showcase__caption">Space</h3>
      <div className="Showcase__row">
        {[1, 2, 3, 4, 5, 6, 7].map((step) => (
          <div key={step} className="Measure">
            <div style={{ width: `var(--space-${step})`, height: `var(--space-${step})` }} />
            {step}
          </div>
        ))}
      </div>
      <h3 className="Showcase__caption">Corners</h3>
      <div className="Showcase__grid">
        {['small', 'medium', 'large', 'round'].map((name) => (
          <div key={name} className="Swatch" style={{ borderRadius: `var(--radius-${name})` }}>
            {name}
          </div>
        ))}
      </div>
      <h3 className="Showcase__caption">Shadows</h3>
      <div className="Showcase__grid">
        {['raised', 'floating', 'dialog'].map((name) => (
          <div key={name} className="Swatch" style={{ boxShadow: `var(--shadow-${name})` }}>
            {name}
          </div>
        ))}
      </div>
    </>
  ),
}
