/**
 * Makes the two icon fonts in `src/app/styles/icons`: `npx tsx build-tools/draw-icon-fonts.ts`
 *
 * Both hold drawings of the app's icons (`src/core-components/marks/icons/drawings.ts`), at the code
 * points that `icon-glyphs.ts` gives them. `orlin-icons.woff2` also has the marks of statuses and
 * schedules: the files in `orlin/`, whose names begin with their code points.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { Readable } from 'node:stream'
import { text } from 'node:stream/consumers'
import { fileURLToPath } from 'node:url'
import { FillType, Path2D, PathOp, StrokeCap, StrokeJoin } from '@napi-rs/canvas'
import subsetFont from 'subset-font'
import svg2ttf from 'svg2ttf'
import { SVGIcons2SVGFontStream } from 'svgicons2svgfont'
import { drawings } from '../src/core-components/marks/icons/drawings.ts'
import { type IconGlyphs, kitGlyphs, orlinGlyphs } from './icon-glyphs.ts'

interface Glyph {
  codePoint: string
  name: string
  svg: string
}

const SCALE = 32

const folder = fileURLToPath(new URL('../src/app/styles/icons/', import.meta.url))

const toCharacter = (codePoint: string) => String.fromCodePoint(Number.parseInt(codePoint, 16))

async function drawFont(fontName: string, glyphs: Glyph[]) {
  // 64 units a pixel at the size of 16, so that straight edges fall on whole pixels.
  const font = new SVGIcons2SVGFontStream({
    fontName,
    fontHeight: 1024,
    descent: 128,
    normalize: true,
  })
  for (const { codePoint, name, svg } of glyphs) {
    const metadata = { name, unicode: [toCharacter(codePoint)] }
    font.write(Object.assign(Readable.from(svg), { metadata }))
  }
  font.end()
  const ttf = svg2ttf(await text(font), { ts: 0, description: '', url: '' })
  const characters = glyphs.map(({ codePoint }) => toCharacter(codePoint)).join('')
  return subsetFont(Buffer.from(ttf.buffer), characters, { targetFormat: 'woff2' })
}

const drawMarks = () =>
  readdirSync(`${folder}orlin`).map((file): Glyph => {
    const [codePoint = '', ...name] = file.replace('.svg', '').split('-')
    return { codePoint, name: name.join('-'), svg: readFileSync(`${folder}orlin/${file}`, 'utf8') }
  })

/**
 * A font knows areas only, so a line becomes the area that its pen covers. It is worked out in a large
 * box, for its curves are as fine as the box, and leaning by a hair, since `asWinding` mistakes holes
 * for areas where corners lie at one height.
 */
function outline({ line = '', fill = '' }: { line?: string; fill?: string }) {
  const enlarge = { a: SCALE, b: 0.001 * SCALE, c: 0.002 * SCALE, d: SCALE, e: 0, f: 0 }
  const pen = { width: 2 * SCALE, cap: StrokeCap.Round, join: StrokeJoin.Round }
  const area = new Path2D(fill).transform(enlarge)
  area.setFillType(FillType.EvenOdd)
  const strokes = new Path2D(line).transform(enlarge).stroke(pen)
  return area.op(strokes, PathOp.Union).asWinding().toSVGString()
}

const drawIcons = (glyphs: IconGlyphs) =>
  Object.entries(glyphs).map(([codePoint, name]): Glyph => {
    const side = 24 * SCALE
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}"><path d="${outline(drawings[name])}"/></svg>`
    return { codePoint, name: `${name}-${codePoint}`, svg }
  })

const fonts = {
  'orlin-icons': [...drawIcons(orlinGlyphs), ...drawMarks()],
  'kit-icons': drawIcons(kitGlyphs),
}
for (const [name, glyphs] of Object.entries(fonts))
  writeFileSync(`${folder}${name}.woff2`, await drawFont(name, glyphs))
