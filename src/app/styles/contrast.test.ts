/*
 * Reads the style sheets as text and works out whether each colour stands out enough from its
 * ground. For a class, propertiesOf collects the custom properties, colourOf follows references
 * down to a plain colour, and contrastOf compares the luminance of two such colours. The table
 * DRAWN says which pairs belong together and what ratio they need; a property that is missing
 * fails the test by an error.
 */
import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { expect, test } from 'vitest'

const sheet = ['themes.css', 'statuses.css', 'buttons.css']
  .map((file) => readFileSync(fileURLToPath(new URL(file, import.meta.url)), 'utf8'))
  .join('\n')

/** The custom properties that a class sets, from all rules whose selectors name it. */
function propertiesOf(className: string) {
  // A rule counts where the class ends one of its selectors: ".theme_dark" does, ".theme_dark
  // .card" does not. Of several values for a property the last in the joined sheets wins, whatever
  // the specificity.
  const properties = new Map<string, string>()
  for (const [, selector = '', body = ''] of sheet.matchAll(/([^{}]+)\{([^{}]*)/g))
    if (new RegExp(`\\.${className}(,|\\s*$)`).test(selector.trim()))
      for (const [, name = '', value = ''] of body.matchAll(/(--[\w-]+):\s*([^;]+);/g))
        properties.set(name, value)
  return properties
}

function colourOf(properties: Map<string, string>, name: string): string {
  const value = properties.get(name)
  if (!value) throw new Error(`No value for ${name}`)
  // Only a bare reference is followed. One with a fallback is returned as it stands, and
  // luminanceOf then rejects it.
  const reference = /^var\((--[\w-]+)\)$/.exec(value)?.[1]
  return reference ? colourOf(properties, reference) : value
}

function luminanceOf(colour: string) {
  // Only six hex digits pass. Short, transparent or named colours throw, so that none is silently
  // taken as readable.
  const channels = /^#(..)(..)(..)$/.exec(colour)?.slice(1)
  if (!channels) throw new Error(`Not a plain colour: ${colour}`)
  // Undoes the sRGB curve before weighting the channels. For #808080 each channel is 128 / 255 =
  // 0.502, which becomes 0.216; the weights add up to 1, so that is the luminance too.
  const [red = 0, green = 0, blue = 0] = channels
    .map((hex) => Number.parseInt(hex, 16) / 255)
    .map((value) => (value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4))
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue
}

function contrastOf(one: string, other: string) {
  // Sorting makes the order of the arguments irrelevant. White against #808080 gives 1.05 / 0.266
  // = 3.95, enough for a mark but not for text.
  const [dark = 0, light = 0] = [luminanceOf(one), luminanceOf(other)].sort((a, b) => a - b)
  return (light + 0.05) / (dark + 0.05)
}

/**
 * The least contrast ratios, as WCAG asks for them at level AA.
 */
const TEXT = 4.5
const MARK = 3

const GROUNDS = ['--color-ground', '--color-surface', '--color-sunken']
/**
 * Gives --color-text, --color-text-quiet and --color-text-faint.
 */
const WORDS = ['', '-quiet', '-faint'].map((degree) => `--color-text${degree}`)
const COLOURED_WORDS = ['accent', 'danger', 'success', 'warning'].map(
  (name) => `--color-${name}-text`,
)
const BRIGHT_FILLS = ['accent', 'accent-pressed', 'danger', 'success', 'warning'].map(
  (name) => `--color-${name}`,
)
const PAGE = ['--app-navigation-layout-background-color']
const CARD = ['--app-navigation-list-card-background-color']
const FILTER = ['--filter-input-background-color']

/** What is drawn, on which grounds, and how well it has to show there. */
const DRAWN: [colours: string[], grounds: string[], least: number][] = [
  [[...WORDS, ...COLOURED_WORDS], GROUNDS, TEXT],
  [['--color-text', '--color-accent-text'], ['--color-accent-tint'], TEXT],
  [['--color-text', '--color-danger-text'], ['--color-danger-tint'], TEXT],
  [['--color-on-bright'], BRIGHT_FILLS, TEXT],
  [['--ink-on-slate'], ['--state-not-scheduled', '--state-cancelled'], TEXT],
  [['--color-outline', '--color-focus'], ['--color-ground', '--color-surface'], MARK],
  [['--app-navigation-layout-primary-color'], PAGE, TEXT],
  [['--app-navigation-layout-secondary-color'], CARD, TEXT],
  [['--app-navigation-layout-tertiary-color'], CARD, TEXT],
  [['--navigation-bar-link-color', '--navigation-bar-link-active-color'], PAGE, TEXT],
  [['--filter-input-color', '--filter-input-color-hover'], FILTER, TEXT],
  [['--filter-input-color-activated'], FILTER, TEXT],
  [['--button-outlined-hover-color'], ['--button-outlined-hover-background-color'], TEXT],
  [['--button-outlined-active-color'], ['--button-outlined-active-background-color'], TEXT],
  [['--button-more-default-color', '--button-more-active-color'], CARD, TEXT],
  [['--button-expand-hover-color'], ['--button-expand-hover-background-color'], TEXT],
  [['--button-messages-default-color', '--links-hover-color'], CARD, TEXT],
  [['--button-messages-active-color'], ['--button-messages-active-background-color'], TEXT],
  [['--checkbox-checkmark-color'], ['--checkbox-checked-background-color'], TEXT],
]

test.each(['theme_light', 'theme_dark'])('everything in %s shows on its ground', (theme) => {
  const properties = propertiesOf(theme)
  // Each colour of a row is paired with each of its grounds, so the first row alone makes 7 × 3 =
  // 21 pairs. The faint ones are gathered by name, and a failure lists them together.
  const tooFaint = DRAWN.flatMap(([colours, grounds, least]) =>
    colours.flatMap((colour) =>
      grounds
        .filter(
          (ground) =>
            contrastOf(colourOf(properties, colour), colourOf(properties, ground)) < least,
        )
        .map((ground) => `${colour} on ${ground}`),
    ),
  )
  expect(tooFaint).toEqual([])
})

test.each(['button-primary', 'button-positive', 'button-balanced', 'button-assertive'])(
  'the dark ink reads on %s',
  (className) => {
    // The later entries win, so the button's own properties override those of the theme, while its
    // references can still lead to theme colours.
    const properties = new Map([...propertiesOf('theme_light'), ...propertiesOf(className)])
    const ink = colourOf(properties, '--button-ink')
    expect(contrastOf(ink, colourOf(properties, '--button-fill'))).toBeGreaterThanOrEqual(TEXT)
  },
)

test('the dark theme leaves the colours of switched-off outlined buttons to its surroundings', () => {
  const dark = propertiesOf('theme_dark')
  // Keeps the order in which the sheets first set the properties, and the list below has to match
  // it. A property added to the light theme alone fails here until the dark one sets it or the
  // list names it.
  const onlyLight = [...propertiesOf('theme_light').keys()].filter((name) => !dark.has(name))
  expect(onlyLight).toEqual([
    '--button-outlined-disabled-border-color',
    '--button-outlined-disabled-background-color',
    '--button-outlined-disabled-color',
  ])
})
