import { open } from 'node:fs/promises'
import { type Branch, type Context, isBranch } from '../../model'
import { imageSize } from '../../storage/image-size'
import { previewsOf } from '../../storage/previews'
import { drawSamplePhoto } from '../../storage/sample-photo'

/** Enough for the head of a picture, with all that cameras write before it. */
const HEAD = 256 * 1024

async function readHead(path: string) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(HEAD), 0, HEAD, 0)
    return buffer.subarray(0, bytesRead)
  } finally {
    await file.close()
  }
}

/** No camera takes larger pictures. To draw one takes four bytes for each point. */
const MOST_POINTS = 250_000_000

/** The bucket of photos that are drawn when somebody first looks at them. */
export const SAMPLES = 'samples'

/** What is being drawn, so that two who ask at once get one drawing. */
const drawings = new Map<string, Promise<void>>()

export function drawOnce(path: string, draw: () => Promise<void>) {
  const running = drawings.get(path) ?? draw().finally(() => drawings.delete(path))
  drawings.set(path, running)
  return running
}

/** Sees to it that storage holds the content of a sample. */
export async function ensureContent({ storage }: Context, id: string, { bucket, name }: Branch) {
  const { files } = storage
  if (bucket === SAMPLES && (await files.sizeOf(id)) === null)
    await drawOnce(files.pathOf(id), async () =>
      files.keep(id, [await drawSamplePhoto(String(name))]),
    )
}

/** What a record tells of a picture of that size. */
export const describePicture = (id: string, size: { width: number; height: number }) => ({
  md: { ImageWidth: size.width, ImageHeight: size.height },
  tb: previewsOf(id, size, 'tb'),
  pv: previewsOf(id, size, 'pv'),
})

/** What storage holds for a record, as far as the record tells of it; null for nothing. */
export async function describeContent({ storage }: Context, id: string, { md }: Branch) {
  if ((await storage.files.sizeOf(id)) === null) return null
  const size = imageSize(await readHead(storage.files.pathOf(id)))
  if (!size || size.width * size.height > MOST_POINTS) return {}
  const picture = describePicture(id, size)
  return { ...picture, md: { ...(isBranch(md) && md), ...picture.md } }
}
