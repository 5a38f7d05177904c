import { type Observer, Subject } from 'rxjs'
import { type CanvasInput, listenToMouse, listenToTouches } from './canvas-input'
import { GESTURES, type Gesture, readGesture } from './gestures'
import {
  fitIn,
  keepInside,
  type Place,
  type Point,
  type Scene,
  type Size,
  zoom,
} from './picture-place'

interface ImgTouchCanvasOptions {
  canvas: HTMLCanvasElement
  /** The picture's address */
  path: string
  /** Takes the mouse too. */
  desktop?: boolean
  /** No browser shows every kind of picture, and some are damaged. */
  onFailure?(): void
}

const RESET_TIME = 350
const FRAME_TIME = 1000 / 60
/** Lets the last tick come before the exact end. */
const SETTLING = 15
const WHEEL_STEP = 5

const ORIGIN = { x: 0, y: 0 }

/** Draws a picture that fingers move and zoom, and tells of the gestures that mean something else. */
export class ImgTouchCanvas implements CanvasInput {
  private readonly canvas: HTMLCanvasElement
  private readonly context: CanvasRenderingContext2D | null
  private readonly picture = new Image()
  private readonly gestures = new Map(GESTURES.map((name) => [name, new Subject<void>()]))
  private readonly life = new AbortController()
  private place: Place = { ...ORIGIN, scale: 0.5 }
  private drawn?: Place
  private frame: Size = { width: 0, height: 0 }
  private nextDrawing = 0
  private ticks?: ReturnType<typeof setInterval>
  private lastTick?: ReturnType<typeof setTimeout>

  private start = { time: Number.NEGATIVE_INFINITY, at: ORIGIN }
  private lastStart = Number.NEGATIVE_INFINITY
  private travel: Point = ORIGIN
  private lastPoint?: Point
  private lastSpread?: number

  constructor({ canvas, path, desktop = false, onFailure }: ImgTouchCanvasOptions) {
    if (!canvas || !path) throw new Error('ImgZoom constructor: missing arguments canvas or path')
    const { signal } = this.life
    this.canvas = canvas
    this.context = canvas.getContext('2d')
    this.picture.addEventListener('load', this.animate, { signal })
    if (onFailure) this.picture.addEventListener('error', onFailure, { signal })
    this.picture.src = path
    listenToTouches(canvas, signal, this)
    if (desktop) listenToMouse(canvas, signal, this)
  }

  subscribe(name: Gesture, subscriber: (() => void) | Partial<Observer<void>>) {
    this.find(name, 'subscribeSwipe').subscribe(subscriber)
  }

  publish(name: Gesture) {
    this.find(name, 'publish').next()
  }

  dispose() {
    this.life.abort()
    this.stopAnimation()
    cancelAnimationFrame(this.nextDrawing)
    for (const gesture of this.gestures.values()) gesture.complete()
  }

  /** Goes back to the whole picture, and says whether there was anything to undo. */
  returnToDefault() {
    const target = fitIn(this.scene)
    const { x, y, scale } = this.place
    if (x === target.x && y === target.y && scale === target.scale) return false
    this.startAnimation(target)
    return true
  }

  press(at: Point) {
    this.stopAnimation()
    this.start = { time: Date.now(), at }
    this.travel = ORIGIN
    this.lastPoint = undefined
    this.lastSpread = undefined
  }

  move(to: Point) {
    const from = this.lastPoint ?? this.start.at
    const [x, y] = [to.x - from.x, to.y - from.y]
    this.travel = { x: this.travel.x + Math.abs(x), y: this.travel.y + Math.abs(y) }
    if (this.lastPoint) this.place = { ...this.place, x: this.place.x + x, y: this.place.y + y }
    this.lastPoint = to
  }

  pinch(spread: number, middle: Point) {
    if (this.lastSpread !== undefined) this.zoomBy(spread - this.lastSpread, middle)
    this.lastSpread = spread
  }

  turnWheel(notches: number, at: Point) {
    this.zoomBy(-notches * WHEEL_STEP, at)
  }

  lift(from: Point | undefined, isLast: boolean) {
    const { time, at } = this.start
    const now = Date.now()
    const gesture =
      from &&
      readGesture({
        duration: now - time,
        sinceLastStart: now - this.lastStart,
        travel: this.travel,
        moved: { x: from.x - at.x, y: from.y - at.y },
      })
    this.lastStart = from ? time : Number.NEGATIVE_INFINITY
    if (gesture) this.react(gesture)
    if (isLast) this.place = keepInside(this.place, this.scene)
  }

  private find(name: Gesture, caller: string) {
    const gesture = this.gestures.get(name)
    if (!gesture)
      throw new Error(`ImgTouchCanvas.${caller} requires a valid event name. Received ${name}`)
    return gesture
  }

  private react(gesture: Gesture) {
    // A double tap undoes what was moved; only without that does it mean something to the screen.
    if (gesture === 'dbltap' && this.returnToDefault()) return
    this.publish(gesture)
    if (gesture === 'swipeleft' || gesture === 'swiperight') this.returnToDefault()
  }

  private get scene(): Scene {
    const { frame, picture } = this
    return { frame, picture: { width: picture.naturalWidth, height: picture.naturalHeight } }
  }

  private zoomBy(hundredths: number, at: Point) {
    if (hundredths) this.place = zoom(this.place, this.scene, hundredths, at)
  }

  private startAnimation(target: Place) {
    this.stopAnimation()
    const step = (100 * (target.scale - this.place.scale)) / Math.ceil(RESET_TIME / FRAME_TIME)
    const middle = { x: this.frame.width / 2, y: this.frame.height / 2 }
    this.ticks = setInterval(() => this.zoomBy(step, middle), FRAME_TIME)
    this.lastTick = setTimeout(() => {
      this.stopAnimation()
      this.place = target
    }, RESET_TIME + SETTLING)
  }

  private stopAnimation() {
    clearInterval(this.ticks)
    clearTimeout(this.lastTick)
  }

  /** Input only moves the picture; the next frame shows where it is. */
  private animate = () => {
    this.nextDrawing = requestAnimationFrame(this.animate)
    const { clientWidth: width, clientHeight: height } = this.canvas
    if (width !== this.frame.width || height !== this.frame.height) this.resize({ width, height })
    if (this.place !== this.drawn) this.draw()
  }

  /** Also when a dialog is laid out at last, or the phone is turned. */
  private resize(frame: Size) {
    this.stopAnimation()
    this.frame = frame
    this.place = fitIn(this.scene)
    // As sharp as the screen, while all positions stay in pixels of the page.
    const sharpness = window.devicePixelRatio || 1
    this.canvas.width = frame.width * sharpness
    this.canvas.height = frame.height * sharpness
    this.context?.scale(sharpness, sharpness)
  }

  private draw() {
    const { context, place, frame, picture } = this
    this.drawn = place
    const width = picture.naturalWidth * place.scale
    const height = picture.naturalHeight * place.scale
    if (!context) return
    context.clearRect(0, 0, frame.width, frame.height)
    // What was drawn for paper has no ground of its own.
    context.fillStyle = 'white'
    context.fillRect(place.x, place.y, width, height)
    context.drawImage(picture, place.x, place.y, width, height)
  }
}
