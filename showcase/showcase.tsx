/*
 * Builds the showcase page: an index of links, a theme switch and every section drawn once for
 * each theme shown. Sections are collected from the folder when the module loads, then grouped by
 * their group value. The chosen theme key is the only state; it selects the panes and the class of
 * the body.
 */
import { clsx } from 'clsx'
import { useEffect, useState } from 'react'
import type { Section } from './section'

/**
 * A new file in the folder joins the page without being registered, but it must export section.
 * Eager loading runs all the modules at once, so an error while one loads stops the page.
 */
const files = import.meta.glob<{ section: Section }>('./sections/*.tsx', { eager: true })
const sections = Object.values(files).map(({ section }) => section)

/**
 * Only these groups are drawn, in this order.
 */
const GROUPS = ['Foundations', 'Page templates', 'Components'] as const
const THEMES = { light: ['light'], dark: ['dark'], both: ['light', 'dark'] } as const

/**
 * 'Picking from a list' becomes 'picking-from-a-list'. Links and sections both use the result, so
 * names have to be unique.
 */
const idOf = ({ name }: Section) => name.toLowerCase().replaceAll(' ', '-')
const inGroup = (group: Section['group']) => sections.filter((section) => section.group === group)

/**
 * Read once at load; resizing the window later does not change the choice.
 */
const startsWide = matchMedia('(width >= 1100px)').matches

export function Showcase() {
  const [shown, setShown] = useState<keyof typeof THEMES>(startsWide ? 'both' : 'light')
  // What opens above the page takes its theme from the page's body.
  useEffect(() => {
    // With 'both' the first theme counts, so the body becomes theme_light. The assignment replaces
    // any other class of the body.
    document.body.className = `theme_${THEMES[shown][0]}`
  }, [shown])
  // With 'both', render runs twice per section and each pane has its own state. Panes are keyed by
  // theme, so the light pane survives a change from 'light' to 'both'.
  return (
    <>
      <nav className="Showcase__index theme_dark">
        <h1>Orlin Projects</h1>
        <div className="Showcase__themes">
          {(Object.keys(THEMES) as (keyof typeof THEMES)[]).map((name) => (
            <button
              key={name}
              type="button"
              className={clsx('Showcase__theme', { active: name === shown })}
              aria-pressed={name === shown}
              onClick={() => setShown(name)}
            >
              {name}
            </button>
          ))}
        </div>
        <div className="Showcase__links">
          {GROUPS.map((group) => (
            <div key={group}>
              {inGroup(group).length > 0 && <h2>{group}</h2>}
              {inGroup(group).map((section) => (
                <a key={section.name} href={`#${idOf(section)}`}>
                  {section.name}
                </a>
              ))}
            </div>
          ))}
        </div>
      </nav>
      <main className="Showcase__sections">
        {GROUPS.flatMap(inGroup).map((section) => (
          <section key={section.name} id={idOf(section)} className="Showcase__section">
            <h2>{section.name}</h2>
            <div className="Showcase__panes">
              {THEMES[shown].map((theme) => (
                <div key={theme} className={`Showcase__pane theme_${theme}`}>
                  {section.render()}
                </div>
              ))}
            </div>
          </section>
        ))}
      </main>
    </>
  )
}
