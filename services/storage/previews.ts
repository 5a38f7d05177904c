import { readFile } from 'node:fs/promises'
import type { Size } from './image-size'

/** "tb" are cut to a square, "pv" show the whole picture. */
export type PreviewKind = 'tb' | 'pv'

export interface Preview {
  w: number
  h: number
  /** Unlike any other's, on every device that keeps it. */
  name: string
}

const SIDES: Record<PreviewKind, number[]> = { tb: [100, 200, 400, 800], pv: [1024, 2048] }
const QUALITY = 82

function sizeAt({ width, height }: Size, kind: PreviewKind, side: number) {
  if (kind === 'tb') {
    const own = Math.min(side, width, height)
    return { w: own, h: own }
  }
  const scale = Math.min(1, side / Math.max(width, height))
  return { w: Math.round(width * scale), h: Math.round(height * scale) }
}

/** The previews of a picture by their ids: none is larger than the picture itself. */
export const previewsOf = (file: string, size: Size, kind: PreviewKind): Record<string, Preview> =>
  Object.fromEntries(
    SIDES[kind].map((side) => [
      `${kind}${side}`,
      { ...sizeAt(size, kind, side), name: `${file}-${kind}${side}.jpg` },
    ]),
  )

/** As many as the drawing library works on at once. */
const rows: Promise<unknown>[] = Array.from({ length: 4 }, () => Promise.resolve())

/**
 * Draws one preview of the picture in a file. They stand in a few rows: a picture takes up to a gigabyte
 * while it is drawn, and all at once would end the server.
 */
export function drawPreview(path: string, kind: PreviewKind, preview: Preview) {
  const drawing = Promise.resolve(rows.shift()).then(() => draw(path, kind, preview))
  rows.push(drawing.catch(() => {}))
  return drawing
}

async function draw(path: string, kind: PreviewKind, { w, h }: Preview) {
  // Only who asks for previews waits for the drawing library.
  const { createCanvas, loadImage } = await import('@napi-rs/canvas')
  const image = await loadImage(await readFile(path))
  const canvas = createCanvas(w, h)
  const drawing = canvas.getContext('2d')
  drawing.imageSmoothingQuality = 'high'
  drawing.fillStyle = 'white'
  drawing.fillRect(0, 0, w, h)
  const side = Math.min(image.width, image.height)
  const [width, height] = kind === 'tb' ? [side, side] : [image.width, image.height]
  const [left, top] = [(image.width - width) / 2, (image.height - height) / 2]
  drawing.drawImage(image, left, top, width, height, 0, 0, w, h)
  return canvas.encode('jpeg', QUALITY)
}
