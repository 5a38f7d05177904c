/*
 * Shows every SVG icon, then the glyph classes read from the text of the style sheets. The ?raw
 * imports deliver the CSS as strings, so a new glyph rule appears here without a list to maintain.
 */
import kitIcons from '~/app/styles/icons/kit-icons.css?raw'
import orlinIcons from '~/app/styles/icons/orlin-icons.css?raw'
import { SvgIcon, SvgIcons } from '~/core-components/marks/icons'
import type { Section } from '../section'

/**
 * Finds class names at the start of a line that are directly followed by ::before:
 * ".some-icon::before" gives "some-icon". Indented rules are passed over, and the leading comma
 * skips the full match.
 */
const glyphClassesOf = (sheet: string) =>
  Array.from(sheet.matchAll(/^\.([\w-]+)::before/gm), ([, name = '']) => name)

const Icons = ({ names }: { names: string[] }) => (
  <div className="Showcase__grid">
    {names.map((name) => (
      <div key={name} className="IconSpecimen">
        <i className={`icon ${name}`} aria-hidden="true" />
        <span>{name}</span>
      </div>
    ))}
  </div>
)

export const section: Section = {
  name: 'Icons',
  group: 'Foundations',
  // The rows by size leave out names that begin with "orlin-schedule-"; the full grid after them
  // has these too.
  render: () => (
    <>
      <div className="Showcase__grid">
        {Object.values(SvgIcons).map((name) => (
          <div key={name} className="IconSpecimen">
            <SvgIcon icon={name} />
            <span>{name}</span>
          </div>
        ))}
      </div>
      <h3 className="Showcase__caption">The same as glyph classes</h3>
      <Icons names={glyphClassesOf(kitIcons)} />
      <h3 className="Showcase__caption">Statuses and schedules, at 16, 20, 24 and 48 pixels</h3>
      {[16, 20, 24, 48].map((size) => (
        <div key={size} className="Showcase__row" style={{ fontSize: size, marginBottom: 12 }}>
          {glyphClassesOf(orlinIcons)
            .filter((name) => !name.startsWith('orlin-schedule-'))
            .map((name) => (
              <i key={name} className={name} title={name} />
            ))}
        </div>
      ))}
      <Icons names={glyphClassesOf(orlinIcons)} />
    </>
  ),
}
