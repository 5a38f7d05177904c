/**
 * Makes the two icon fonts in `src/app/styles/icons`: `npx tsx build-tools/draw-icon-fonts.ts`
 *
 * `orlin-icons.woff2` is drawn from the files in `orlin/`, whose names begin with their code points.
 * `kit-icons.woff2` keeps the glyphs of the kit's icon font that a sheet beside it shows. To use
 * another one, give it a rule in `kit-icons.css` and run this again.
 */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { Readable } from 'node:stream'
import { text } from 'node:stream/consumers'
import { fileURLToPath } from 'node:url'
import subsetFont from 'subset-font'
import svg2ttf from 'svg2ttf'
import { SVGIcons2SVGFontStream } from 'svgicons2svgfont'

const folder = fileURLToPath(new URL('../src/app/styles/icons/', import.meta.url))
const filesIn = (path: string, ending: string) =>
  readdirSync(folder + path).filter((name) => name.endsWith(ending))

const toCharacter = (codePoint: string) => String.fromCodePoint(Number.parseInt(codePoint, 16))

async function drawOrlinIcons() {
  // 64 units a pixel at the size of 16, so that straight edges fall on whole pixels.
  const font = new SVGIcons2SVGFontStream({
    fontName: 'Orlin-Icons',
    fontHeight: 1024,
    descent: 128,
    normalize: true,
  })
  const characters = filesIn('orlin', '.svg').map((file) => {
    const [codePoint = '', ...name] = file.replace('.svg', '').split('-')
    const unicode = [toCharacter(codePoint)]
    const glyph = Readable.from(readFileSync(`${folder}orlin/${file}`, 'utf8'))
    font.write(Object.assign(glyph, { metadata: { name: name.join('-'), unicode } }))
    return unicode[0]
  })
  font.end()
  const ttf = svg2ttf(await text(font), { ts: 0, description: '', url: '' })
  return subsetFont(Buffer.from(ttf.buffer), characters.join(''), { targetFormat: 'woff2' })
}

function pickKitIcons() {
  const sheets = filesIn('', '.css').map((file) => readFileSync(folder + file, 'utf8'))
  const shown = sheets.join().matchAll(/"\\(f[0-9a-f]{3})"/g)
  const characters = Array.from(shown, ([, codePoint = '']) => toCharacter(codePoint))
  const font = readFileSync('node_modules/ionicons/fonts/ionicons.ttf')
  return subsetFont(font, characters.join(''), { targetFormat: 'woff2' })
}

writeFileSync(`${folder}orlin-icons.woff2`, await drawOrlinIcons())
writeFileSync(`${folder}kit-icons.woff2`, await pickKitIcons())
