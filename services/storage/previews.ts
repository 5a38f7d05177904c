import { once } from 'node:events'
import { MessageChannel, Worker } from 'node:worker_threads'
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

let drawer: Worker | undefined

/** In a thread of its own, or nobody would be answered while a huge picture is drawn. */
async function draw(path: string, kind: PreviewKind, { w, h }: Preview): Promise<Uint8Array> {
  drawer ??= new Worker(new URL('preview-drawer.js', import.meta.url), { execArgv: [] })
  drawer.unref()
  const { port1, port2 } = new MessageChannel()
  const order = { path, isSquare: kind === 'tb', w, h, quality: QUALITY }
  drawer.postMessage({ ...order, port: port2 }, [port2])
  const [{ picture, error }] = await once(port1, 'message')
  port1.close()
  if (error) throw error
  return picture
}
