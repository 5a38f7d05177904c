// Plain JavaScript: threads start without the loader that reads anything else.
import { readFile } from 'node:fs/promises'
import { parentPort } from 'node:worker_threads'

async function draw({ path, isSquare, w, h, quality }) {
  // Whatever is wrong with the library is told to who asks for a preview, and ends no server.
  const { createCanvas, loadImage } = await import('@napi-rs/canvas')
  const image = await loadImage(await readFile(path))
  const canvas = createCanvas(w, h)
  const drawing = canvas.getContext('2d')
  drawing.imageSmoothingQuality = 'high'
  drawing.fillStyle = 'white'
  drawing.fillRect(0, 0, w, h)
  const side = Math.min(image.width, image.height)
  const [width, height] = isSquare ? [side, side] : [image.width, image.height]
  const [left, top] = [(image.width - width) / 2, (image.height - height) / 2]
  drawing.drawImage(image, left, top, width, height, 0, 0, w, h)
  return canvas.encode('jpeg', quality)
}

parentPort.on('message', ({ port, ...order }) =>
  draw(order).then(
    (picture) => port.postMessage({ picture }),
    (error) => port.postMessage({ error }),
  ),
)
