/*
 * Shows the theme's colours by their CSS variables. The lists hold bare names, `colour` turns them
 * into `var(...)`, and the browser resolves them where the swatch stands, so each theme shows its
 * own values from the same markup.
 */
import type { Section } from '../section'

const GROUNDS = ['ground', 'surface', 'sunken', 'accent-tint', 'danger-tint']
/**
 * The last four names get a suffix, as in `accent-text`, which sets them apart from the fills
 * `accent` or `danger` below.
 */
const WORDS = ['text', 'text-quiet', 'text-faint'].concat(
  ['accent', 'danger', 'success', 'warning'].map((name) => `${name}-text`),
)
const FILLS = ['accent', 'accent-pressed', 'success', 'warning', 'danger']
const EDGES = ['line', 'outline', 'focus']

/**
 * `colour('line')` gives `var(--color-line)`. A name without such a variable raises no error: the
 * ground turns transparent and the text takes its parent's colour.
 */
const colour = (name: string) => `var(--color-${name})`

const Swatch = ({ name, ink = 'text' }: { name: string; ink?: string }) => (
  <div className="Swatch" style={{ backgroundColor: colour(name), color: colour(ink) }}>
    {name}
  </div>
)

export const section: Section = {
  name: 'Colours',
  group: 'Foundations',
  render: () => (
    <>
      <h3 className="Showcase__caption">Grounds</h3>
      <div className="Showcase__grid">
        {GROUNDS.map((name) => (
          <Swatch key={name} name={name} />
        ))}
      </div>
      <h3 className="Showcase__caption">Words, on the ground and on a well</h3>
      {['ground', 'sunken'].map((ground) => (
        <div key={ground} className="Swatch" style={{ backgroundColor: colour(ground) }}>
          {WORDS.map((name) => (
            <span key={name} style={{ color: colour(name) }}>
              {name}
            </span>
          ))}
        </div>
      ))}
      <h3 className="Showcase__caption">Bright fills, all with the same dark ink</h3>
      <div className="Showcase__grid">
        {FILLS.map((name) => (
          <Swatch key={name} name={name} ink="on-bright" />
        ))}
      </div>
      <h3 className="Showcase__caption">Edges</h3>
      <div className="Showcase__grid">
        {EDGES.map((name) => (
          <div key={name} className="Swatch" style={{ borderColor: colour(name), borderWidth: 2 }}>
            {name}
          </div>
        ))}
      </div>
    </>
  ),
}
