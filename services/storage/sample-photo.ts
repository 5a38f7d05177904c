/*
 * Paints a made-up landscape for a name and gives it as JPEG bytes. The name's SHA-256 digest
 * serves as the source of chance, and sky, hills and mast take their numbers from this one shared
 * stream. So the order of draws is part of the picture: one draw more or less shifts those after
 * it. The layers also cover each other, so the sky has to come first and the mast last.
 */
import { createHash } from 'node:crypto'
import type { SKRSContext2D } from '@napi-rs/canvas'

export const PHOTO_SIZE = { width: 1600, height: 1200 }
const { width, height } = PHOTO_SIZE
const HORIZON = height * 0.62

type Chance = (from: number, to: number) => number

/** The same numbers for the same name. */
function chanceOf(name: string): Chance {
  const digest = createHash('sha256').update(name).digest()
  let at = 0
  // Byte 0 gives the lower bound and 255 the upper; chance(200, 222) with byte 51 gives 204.4.
  // After 32 draws the digest starts over, which a mast with four dishes already reaches.
  return (from, to) => from + ((digest[at++ % digest.length] ?? 0) / 255) * (to - from)
}

function drawSky(drawing: SKRSContext2D, chance: Chance) {
  const sky = drawing.createLinearGradient(0, 0, 0, HORIZON)
  const hue = chance(200, 222)
  sky.addColorStop(0, `hsl(${hue} 55% ${chance(48, 66)}%)`)
  sky.addColorStop(1, `hsl(${hue - 150} 40% ${chance(84, 93)}%)`)
  drawing.fillStyle = sky
  drawing.fillRect(0, 0, width, height)
}

function drawHills(drawing: SKRSContext2D, chance: Chance) {
  for (const [layer, light] of [62, 46, 33].entries()) {
    const [swing, start] = [chance(30, 90), chance(0, 6)]
    drawing.fillStyle = `hsl(${chance(85, 140)} ${18 + layer * 9}% ${light}%)`
    drawing.beginPath()
    drawing.moveTo(0, height)
    for (let x = 0; x <= width; x += 20)
      drawing.lineTo(x, HORIZON + layer * 95 - swing * Math.sin(start + x / (260 + layer * 90)))
    drawing.lineTo(width, height)
    drawing.fill()
  }
}

/** A lattice mast with its dishes, from near or far. */
function drawMast(drawing: SKRSContext2D, chance: Chance) {
  const [x, foot, top] = [chance(450, 1150), chance(950, 1250), chance(60, 260)]
  const [wide, narrow] = [chance(70, 170), chance(14, 34)]
  const levels = 12
  // Level 0 is the foot and 12 the top; sides -1 and 1 are the legs. With wide 120 and narrow 24,
  // level 6 lies 72 from the middle.
  const at = (level: number, side: number): [number, number] => [
    x + side * (wide + ((narrow - wide) * level) / levels),
    foot + ((top - foot) * level) / levels,
  ]
  drawing.strokeStyle = '#4a5058'
  drawing.lineWidth = wide / 11
  for (const side of [-1, 1]) {
    drawing.beginPath()
    drawing.moveTo(...at(0, side))
    drawing.lineTo(...at(levels, side))
    drawing.stroke()
  }
  drawing.lineWidth = wide / 22
  for (let level = 0; level < levels; level++) {
    drawing.beginPath()
    drawing.moveTo(...at(level, -1))
    drawing.lineTo(...at(level + 1, 1))
    drawing.lineTo(...at(level + 1, -1))
    drawing.lineTo(...at(level, 1))
    drawing.stroke()
  }
  // The limit is drawn anew before each pass and is at least 1, so there are one to five dishes.
  for (let dish = 0; dish < chance(1, 5); dish++) {
    const [left, high] = at(chance(6, 11), chance(0, 1) > 0.5 ? 1.6 : -1.6)
    drawing.fillStyle = `hsl(210 8% ${chance(78, 92)}%)`
    drawing.beginPath()
    // An end angle of 7 is more than a full turn, so the outline closes.
    drawing.ellipse(left, high, wide / 3, wide / 2.6, 0.2, 0, 7)
    drawing.fill()
    drawing.stroke()
  }
}

/** A photo as somebody might have taken it on the way to work; another one for each name. */
export async function drawSamplePhoto(name: string) {
  const { createCanvas } = await import('@napi-rs/canvas')
  const canvas = createCanvas(width, height)
  const drawing = canvas.getContext('2d')
  const chance = chanceOf(name)
  drawSky(drawing, chance)
  drawHills(drawing, chance)
  drawMast(drawing, chance)
  return canvas.encode('jpeg', 84)
}
