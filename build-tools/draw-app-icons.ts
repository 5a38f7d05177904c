/**
 * Draws the app's mark as the pictures that browsers and phones ask for, after `mark.svg` has changed:
 * `npx tsx build-tools/draw-app-icons.ts`
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { crc32, deflateSync } from 'node:zlib'
import { type RenderedImage, Resvg } from '@resvg/resvg-js'

const pathTo = (file: string) => fileURLToPath(new URL(`../${file}`, import.meta.url))

const mark = readFileSync(pathTo('src/app/styles/icons/mark.svg'), 'utf8')
const GROUND = /<rect .*?\/>/
/** For phones that cut the corners themselves. */
const square = mark.replace(' rx="20"', '')
/** With room on all sides, as phones cut away much of it. */
const withRoom = (room: number) =>
  mark.replace('0 0 96 96', `${-room} ${-room} ${96 + 2 * room} ${96 + 2 * room}`)
const front = withRoom(32).replace(GROUND, '')
const splash = withRoom(272).replace(
  GROUND,
  '<rect x="-272" y="-272" width="640" height="640" fill="#09142b"/>',
)
const back = square.replace(/<circle.*<\/g>/s, '')

const APPLE_SIZES = [20, 29, 40, 58, 60, 76, 80, 87, 120, 152, 167, 180, 1024]

const PICTURES: [file: string, width: number, drawing: string][] = [
  ['public/favicon.png', 64, mark],
  ['public/icon.png', 192, mark],
  ['public/res/icon/android/xhdpi.png', 96, mark],
  ['public/res/icon/android/xxhdpi.png', 144, mark],
  ['public/res/icon/android/xxxhdpi.png', 192, mark],
  ['cordova/pictures/android.png', 192, mark],
  ['cordova/pictures/android-front.png', 432, front],
  ['cordova/pictures/android-back.png', 432, back],
  ['cordova/pictures/android-splash.png', 1152, front],
  ['cordova/pictures/splash@2x~universal~anyany.png', 2732, splash],
  ...APPLE_SIZES.map((size): [string, number, string] => [
    `cordova/pictures/ios-${size}.png`,
    size,
    square,
  ]),
]

function pngChunk(type: string, data: Buffer) {
  const content = Buffer.concat([Buffer.from(type), data])
  const [length, sum] = [Buffer.alloc(4), Buffer.alloc(4)]
  length.writeUInt32BE(data.length)
  sum.writeUInt32BE(crc32(content))
  return Buffer.concat([length, content, sum])
}

/** Apple's shop refuses icons that could be transparent, even where they are not. */
function asOpaquePng({ width, height, pixels }: RenderedImage) {
  const header = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 2, 0, 0, 0])
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  const rows = Buffer.alloc(height * (1 + width * 3))
  for (let pixel = 0; pixel < width * height; pixel++) {
    const start = 1 + Math.floor(pixel / width) + pixel * 3
    pixels.copy(rows, start, pixel * 4, pixel * 4 + 3)
  }
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    pngChunk('IHDR', header),
    pngChunk('IDAT', deflateSync(rows, { level: 9 })),
    pngChunk('IEND', Buffer.alloc(0)),
  ])
}

for (const [file, width, drawing] of PICTURES) {
  const picture = new Resvg(drawing, { fitTo: { mode: 'width', value: width } }).render()
  mkdirSync(dirname(pathTo(file)), { recursive: true })
  writeFileSync(pathTo(file), drawing === square ? asOpaquePng(picture) : picture.asPng())
}
