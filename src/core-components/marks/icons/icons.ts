import { drawings } from './drawings'

export type SvgIconName = keyof typeof drawings

const STROKE =
  'fill="none" stroke="currentColor" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"'

const draw = ({ line, fill }: { line?: string; fill?: string }) =>
  [
    `<g transform="scale(${1024 / 24})">`,
    fill && `<path d="${fill}" fill="currentColor" fill-rule="evenodd"/>`,
    line && `<path d="${line}" ${STROKE}/>`,
    '</g>',
  ]
    .filter(Boolean)
    .join('')

const mapNames = <Value>(toValue: (name: SvgIconName) => Value) =>
  Object.fromEntries(
    Object.keys(drawings).map((name) => [name, toValue(name as SvgIconName)]),
  ) as Record<SvgIconName, Value>

/** Markup of shapes in a box of 1024 by 1024, in the colour of the text around them. */
export const icons = mapNames((name) => draw(drawings[name]))

/** The names of the built-in icons, each standing for itself. */
export const SvgIcons = mapNames((name) => name) as { [Name in SvgIconName]: Name }
