import { catchError, defer, Subscription, tap } from 'rxjs'
import { buildLogger } from '~/comments/logger'
import type { MessageKey } from '~/i18n/en'
import {
  type CallCore,
  type CallStreams,
  type CallText,
  type ScreenPoint,
  STREAM_EVENTS,
} from '~/platform/video-calls'
import { expoBackoff } from '~/state/syncing/back-off'

const logger = buildLogger('components')

export interface CallState extends Partial<CallStreams> {
  connected: boolean
  joining: boolean
  /** The member is in the call, and seen there. */
  active: boolean
  err?: unknown
  texts: readonly (CallText & { isOwn: boolean })[]
  /** What has just been drawn on a shared screen. */
  strokes: readonly ScreenPoint[][]
  /** Nobody else is connected; what is written waits for them. */
  isAlone: boolean
}

export const initialCall: CallState = {
  connected: false,
  joining: false,
  active: false,
  texts: [],
  strokes: [],
  isAlone: true,
}

/** Why somebody is in a call no longer who has lost its chat, or was signed out. */
export const REFUSED = { code: 'video.chat.refused.message' } satisfies { code: MessageKey }

/** In ms: so long a line stays on a shared screen. */
const STROKE_TIME = 10_000

/** What the member wants the others to hear and see. */
interface Toggles {
  audio: boolean
  video: boolean
}

/** One visit to a call, from connecting to leaving. */
export class CallSession {
  private state = initialCall
  private toggles: Toggles = { audio: true, video: true }
  private connecting = Subscription.EMPTY

  constructor(
    private readonly core: CallCore,
    private readonly show: (state: CallState) => void,
  ) {
    for (const name of STREAM_EVENTS) core.on(name, (streams) => this.change(streams))
    core.on('textMessage', (text) => this.change({ texts: [...this.state.texts, text] }))
    core.on('stroke', (points) => {
      this.change({ strokes: [...this.state.strokes, points] })
      setTimeout(() => this.change({ strokes: this.state.strokes.slice(1) }), STROKE_TIME)
    })
    core.on('others', (count) => this.change({ isAlone: count === 0 }))
    core.on('lost', () => this.connect())
    core.on('refused', () => {
      this.leave()
      this.change({ err: REFUSED })
    })
  }

  /** Tries for as long as it takes a device to find a network again. */
  connect() {
    this.change({ active: false, joining: false, connected: false, err: undefined })
    this.connecting.unsubscribe()
    this.connecting = defer(() => this.core.connect())
      .pipe(
        tap({ error: (err) => this.change({ err }) }),
        catchError(expoBackoff(logger, 'A call could not connect')),
      )
      .subscribe(() => this.change({ connected: true, err: undefined }))
  }

  async join() {
    if (this.state.joining || this.state.active) return
    this.change({ joining: true, err: undefined })
    try {
      const { audio, video } = this.toggles
      const streams = await this.core.startCall({ publishAudio: audio, publishVideo: video })
      // They may have changed while the camera started.
      this.setToggles(this.toggles)
      this.change({ ...streams, active: true, joining: false })
    } catch (err) {
      this.fail(err, 'A call could not be joined')
    }
  }

  setToggles(toggles: Toggles) {
    this.toggles = toggles
    this.core.toggleLocalAudio(toggles.audio)
    this.core.toggleLocalVideo(toggles.video)
  }

  async switchCamera() {
    const [camera] = Object.values(this.core.state().publishers.camera)
    try {
      await camera?.cycleVideo()
    } catch (err) {
      logger.warn({ err }, 'The camera of a call could not be switched')
    }
  }

  async switchScreenShare() {
    try {
      if (this.state.meta?.publisher.screen) this.core.endScreenShare()
      else await this.core.startScreenShare()
    } catch (err) {
      // The browser asks which screen, and takes a no.
      logger.info({ err }, 'No screen is shared')
    }
  }

  say = (text: string) => this.core.sendText(text)

  draw = (points: ScreenPoint[]) => this.core.draw(points)

  /** Whatever is still under way ends by itself. */
  leave() {
    this.connecting.unsubscribe()
    this.core.disconnect()
    this.change({ active: false, joining: false, connected: false })
  }

  private fail(err: unknown, message: string) {
    logger.warn({ err }, message)
    this.change({ active: false, joining: false, err })
  }

  private change(change: Partial<CallState>) {
    this.state = { ...this.state, ...change }
    this.show(this.state)
  }
}
