import {
  getOpenedSide,
  placeAt,
  type Side,
  type SwipePlace,
  type SwipeWidths,
} from './swipe-geometry'

/** A finger that rests so long has ended its pan; the recognizer may never say so. */
const SILENCE = 500
const CLOSE_DELAY = 250

interface SwipeRow {
  measure(): SwipeWidths
  draw(place: SwipePlace, side: Side | null): void
  onOpen(): void
  onClose(): void
}

/** How a row follows a pan, and comes to rest open or closed. */
export class SwipeMachine {
  private side: Side | null = null
  private isPanning = false
  private distance = 0
  private silence?: ReturnType<typeof setTimeout>
  private closing?: ReturnType<typeof setTimeout>

  constructor(private readonly row: SwipeRow) {}

  startPan() {
    clearTimeout(this.closing)
    this.isPanning = true
    this.distance = 0
    this.awaitSilence()
  }

  movePan(distance: number) {
    if (!this.isPanning) return
    this.distance = distance
    this.awaitSilence()
    const { left, right } = this.row.measure()
    if (distance < 0 ? right : left) this.place(distance)
  }

  endPan(distance: number) {
    if (!this.isPanning) return
    this.isPanning = false
    clearTimeout(this.silence)
    const side = getOpenedSide(distance, this.row.measure())
    if (side) this.open(side)
    else this.requestClose()
  }

  open(side: Side) {
    clearTimeout(this.closing)
    const wasClosed = !this.side
    this.side = side
    const { left, right } = this.row.measure()
    this.place(side === 'left' ? left : -right)
    if (wasClosed) this.row.onOpen()
  }

  /** Closes a little after the last request, so that what was pressed is seen to be pressed. */
  requestClose() {
    clearTimeout(this.closing)
    this.closing = setTimeout(() => this.close(), CLOSE_DELAY)
  }

  close() {
    this.end()
    const wasOpen = this.side
    this.side = null
    this.place(0)
    if (wasOpen) this.row.onClose()
  }

  /** Forgets whatever was still to come. */
  end() {
    this.isPanning = false
    clearTimeout(this.silence)
    clearTimeout(this.closing)
  }

  private place(wanted: number) {
    this.row.draw(placeAt(wanted, this.row.measure()), this.side)
  }

  private awaitSilence() {
    clearTimeout(this.silence)
    this.silence = setTimeout(() => this.endPan(this.distance), SILENCE)
  }
}
