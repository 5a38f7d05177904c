/**
 * Draws the app's mark as the pictures that browsers and phones ask for, after `mark.svg` has changed:
 * `npx tsx build-tools/draw-app-icons.ts`
 */
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'

const PICTURES = {
  'favicon.png': 64,
  'icon.png': 192,
  'res/icon/android/xhdpi.png': 96,
  'res/icon/android/xxhdpi.png': 144,
  'res/icon/android/xxxhdpi.png': 192,
}

const pathTo = (file: string) => fileURLToPath(new URL(`../${file}`, import.meta.url))
const mark = readFileSync(pathTo('src/app/styles/icons/mark.svg'), 'utf8')

mkdirSync(pathTo('public/res/icon/android'), { recursive: true })
for (const [file, width] of Object.entries(PICTURES)) {
  const picture = new Resvg(mark, { fitTo: { mode: 'width', value: width } }).render()
  writeFileSync(pathTo(`public/${file}`), picture.asPng())
}
