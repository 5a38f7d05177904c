/*
 * Draws the picture of each known file type once, when the module loads, and keeps the markup by
 * extension. `getIcon` tries the whole extension, then its first three letters, and ends at a
 * blank page.
 */
import { getExtension } from '~/core-utilities/file-names'

/** What is alike has one colour; the letters tell the rest. */
const FAMILIES: Record<string, string[]> = {
  '#6db3f2': ['doc', 'rtf', 'txt'],
  '#5fcf95': ['csv', 'dbf', 'xls'],
  '#ffa94d': ['ppt'],
  '#ff8577': ['pdf'],
  '#c9a5f5': ['gif', 'jpg', 'png', 'psd', 'svg', 'tiff'],
  '#5ccfd6': ['ai', 'dwg', 'fla'],
  '#f59ac3': ['aac', 'flac', 'mp2', 'mp3', 'wav', 'wma'],
  '#f28b8b': ['avi', 'mp4', 'mxf'],
  '#f2c94c': ['7z', 'arj', 'rar', 'zip'],
  '#a9b8cc': ['css', 'exe', 'html', 'js', 'json', 'xml'],
  '#c4c9d1': ['iso', 'mdf', 'nrg'],
}

const INK = '#09142b'
const PAGE = `<path d="M12 3h23l11 11v35a4 4 0 0 1-4 4H12a4 4 0 0 1-4-4V7a4 4 0 0 1 4-4zM34 3v12h12" fill="none" stroke="currentColor" stroke-width="2.5" stroke-linejoin="round"/>`

const draw = (content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 56 56" aria-hidden="true">${PAGE}${content}</svg>`

const drawLabel = (type: string, colour: string) => {
  // Four letters, as in `JSON`, need the smaller size to fit the band.
  const size = type.length > 3 ? 13 : 15
  // The band's middle is at 35; the baseline lies .36 of the size lower, at 40.4 for size 15, to
  // centre the capitals.
  return draw(
    `<rect x="2" y="25" width="52" height="20" rx="4" fill="${colour}"/><text x="28" y="${35 + size * 0.36}" text-anchor="middle" font-size="${size}" font-weight="700" fill="${INK}">${type.toUpperCase()}</text>`,
  )
}

const drawSign = (path: string) =>
  draw(
    `<path d="${path}" fill="none" stroke="currentColor" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

const VIDEO = drawSign('M21 25l16 9-16 9z')
const FILE = draw('')

/**
 * A map finds only what was put in; a plain object would answer `constructor` with an inherited
 * function.
 */
const ICONS = new Map<string, string>([
  ...Object.entries(FAMILIES).flatMap(([colour, types]) =>
    types.map((type): [string, string] => [type, drawLabel(type, colour)]),
  ),
  ['archive', drawSign('M27 20v1M27 27v1M27 34v1M23 40h8v6h-8z')],
  [
    'audio',
    drawSign(
      'M22 42V26l13-3v16M22 42a3.5 3.5 0 1 1-7 0 3.5 3.5 0 0 1 7 0zM35 39a3.5 3.5 0 1 1-7 0 3.5 3.5 0 0 1 7 0z',
    ),
  ],
  ['text', drawSign('M17 25h20M17 33h20M17 41h12')],
])

/** The picture that stands for a file, chosen by the ending of its name. */
export function getIcon(filename: unknown) {
  const extension = getExtension(filename).toLowerCase()
  // Kept out of the map, so that `movie`, cut to `mov`, finds nothing and gets the blank page.
  if (extension === 'mov') return VIDEO
  // Newer formats add a letter: docx, xlsx.
  return ICONS.get(extension) ?? ICONS.get(extension.slice(0, 3)) ?? FILE
}
