import { type PointerEvent, useEffect, useState } from 'react'
import type { ScreenPoint } from '~/platform/video-calls'
import { containerIds } from './call-options'

const HEIGHT = 1000
/** A message of the call service takes no more. */
const MOST_POINTS = 400

const SCREENS = [containerIds.subscriber.screen, containerIds.publisher.screen]
  .map((id) => `#${id} video`)
  .join()

function getWidth() {
  const { videoWidth, videoHeight } = document.querySelector<HTMLVideoElement>(SCREENS) ?? {}
  return videoWidth && videoHeight ? (HEIGHT * videoWidth) / videoHeight : HEIGHT
}

/** The drawing has the form of the screen, so that each line lies where it was drawn. */
function useWidth() {
  const [width, setWidth] = useState(getWidth)
  useEffect(() => {
    const measure = () => setWidth(getWidth())
    // A video tells it when its first picture has come, and when the shared window takes another form.
    document.addEventListener('resize', measure, true)
    return () => document.removeEventListener('resize', measure, true)
  }, [])
  return width
}

const toShare = (value: number, whole: number) =>
  Math.round(Math.min(Math.max(value / whole, 0), 1) * 1000) / 1000

interface CallDrawingProps {
  strokes: readonly ScreenPoint[][]
  onDraw(points: ScreenPoint[]): void
}

/** Lies over a shared screen: what anybody in the call draws there shows to all, for a moment. */
export const CallDrawing = ({ strokes, onDraw }: CallDrawingProps) => {
  const [drawn, setDrawn] = useState<ScreenPoint[]>([])
  const width = useWidth()

  const follow = ({ currentTarget, clientX, clientY }: PointerEvent<SVGSVGElement>) => {
    const place = new DOMPoint(clientX, clientY)
    const { x, y } = place.matrixTransform(currentTarget.getScreenCTM()?.inverse())
    setDrawn((points) => [...points, [toShare(x, width), toShare(y, HEIGHT)]])
  }
  const end = () => {
    if (drawn.length > 1) onDraw(drawn)
    setDrawn([])
  }
  return (
    <svg
      className="VideoChat__drawing"
      viewBox={`0 0 ${width} ${HEIGHT}`}
      aria-hidden
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId)
        follow(event)
      }}
      onPointerMove={(event) => {
        if (drawn.length && drawn.length < MOST_POINTS) follow(event)
      }}
      onPointerUp={end}
      onPointerCancel={end}
    >
      {[...strokes, drawn].map((points, place) => (
        <polyline
          // biome-ignore lint/suspicious/noArrayIndexKey: a line has nothing but its points
          key={place}
          points={points.map(([x, y]) => `${x * width},${y * HEIGHT}`).join(' ')}
        />
      ))}
    </svg>
  )
}
