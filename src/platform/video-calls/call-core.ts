/*
 * Runs one member's side of a call over a line that it opens on demand, and turns what happens
 * there into named events. The order is `connect`, then `startCall`, then the screen share and the
 * toggles; `endCall` leaves the line open, while `disconnect` is final. Streams of others are
 * gathered from the connection on, but go on the page only while the call is active. `connect` and
 * `publish` check after each wait on the line whether the call still stands.
 */
import type {
  CallLine,
  CallText,
  Credentials,
  LineListener,
  Publisher,
  RemoteStream,
  ScreenPoint,
  StreamKind,
} from './call-line'

export type Party = 'publisher' | 'subscriber'

/** How many streams of each kind the member sends and gets. */
export type CallMeta = Record<Party, Record<StreamKind, number>>

type Streams<Stream> = Record<StreamKind, Record<string, Stream>>

export interface CallStreams {
  publishers: Streams<Publisher>
  subscribers: Streams<RemoteStream>
  meta: CallMeta
}

export interface CallCoreOptions {
  credentials: Credentials
  /** The selector of the element that takes the pictures. */
  streamContainers(party: Party, kind: StreamKind): string
  textChat: { name: string }
}

interface CallProperties {
  publishAudio: boolean
  publishVideo: boolean
}

interface CoreEvents {
  subscribeToCamera: CallStreams
  unsubscribeFromCamera: CallStreams
  subscribeToScreen: CallStreams
  unsubscribeFromScreen: CallStreams
  startScreenShare: CallStreams
  endScreenShare: CallStreams
  textMessage: CallText & { isOwn: boolean }
  /** A line that somebody, the member too, has drawn on a shared screen. */
  stroke: ScreenPoint[]
  /** How many others are there to read what is written. */
  others: number
  /** The network has been away for too long. It takes another `connect`. */
  lost: undefined
  /** The member may not be in the call, or not any more. */
  refused: undefined
}

type Handlers = { [Name in keyof CoreEvents]: Set<(event: CoreEvents[Name]) => void> }

/** The events after which other streams are on the screen. */
export const STREAM_EVENTS = [
  'subscribeToCamera',
  'unsubscribeFromCamera',
  'subscribeToScreen',
  'unsubscribeFromScreen',
  'startScreenShare',
  'endScreenShare',
] as const satisfies readonly (keyof CoreEvents)[]

const SUBSCRIBED = { camera: 'subscribeToCamera', screen: 'subscribeToScreen' } as const
const UNSUBSCRIBED = { camera: 'unsubscribeFromCamera', screen: 'unsubscribeFromScreen' } as const

/** Somebody left while this was still under way. */
class CallLeft extends Error {}

const byKind = <Stream extends { id: string; kind: StreamKind }>(
  streams: Iterable<Stream>,
): Streams<Stream> => {
  const sorted: Streams<Stream> = { camera: {}, screen: {} }
  for (const stream of streams) sorted[stream.kind][stream.id] = stream
  return sorted
}

const count = ({ camera, screen }: Streams<unknown>) => ({
  camera: Object.keys(camera).length,
  screen: Object.keys(screen).length,
})

/** One member's part in a call: what they send, and what they see of the others. */
export class CallCore {
  private readonly handlers: Handlers = {
    subscribeToCamera: new Set(),
    unsubscribeFromCamera: new Set(),
    subscribeToScreen: new Set(),
    unsubscribeFromScreen: new Set(),
    startScreenShare: new Set(),
    endScreenShare: new Set(),
    textMessage: new Set(),
    stroke: new Set(),
    others: new Set(),
    lost: new Set(),
    refused: new Set(),
  }
  private readonly publishers = new Map<string, Publisher>()
  /** All that the others send; they show while the member is in the call. */
  private readonly remote = new Map<string, RemoteStream>()
  /**
   * The key is a stream id, the value takes that stream off the page again. An id in here is what
   * counts as visible, so `state` and `onStreamEnded` both ask this map.
   */
  private readonly shown = new Map<string, () => void>()
  /**
   * Texts written while nobody else was connected, oldest first. They outlive a lost line and go
   * out when `onOthers` reports somebody.
   */
  private readonly unsent: CallText[] = []
  private others = 0
  private line?: CallLine
  private isActive = false
  /**
   * Never goes back to false: after `disconnect` this object cannot connect again, and a further
   * `connect` throws.
   */
  private hasLeft = false

  constructor(
    private readonly options: CallCoreOptions,
    private readonly openLine: () => Promise<CallLine>,
  ) {}

  on<Name extends keyof CoreEvents>(name: Name, handler: (event: CoreEvents[Name]) => void) {
    this.handlers[name].add(handler)
  }

  off<Name extends keyof CoreEvents>(name: Name, handler: (event: CoreEvents[Name]) => void) {
    this.handlers[name].delete(handler)
  }

  async connect() {
    const line = await this.openLine()
    if (!this.hasLeft) await line.connect(this.listener)
    // Kept even when the member has left in the meantime, since `disconnect` closes only the line
    // it finds here.
    this.line = line
    if (!this.hasLeft) return
    this.disconnect()
    throw new CallLeft('The call was left while it was connecting')
  }

  /**
   * Resolves once the member's own camera is out and the known streams are on show. Streams that
   * come during the wait are announced by events; those shown at the end are only in the result.
   */
  async startCall(properties: CallProperties): Promise<CallStreams> {
    const { line } = this
    this.isActive = true
    // A failed camera takes the whole call down, but only on the line it began with. If that line
    // was lost and a new call is running by now, `endCall` would end the wrong one.
    try {
      await this.publish('camera', properties)
    } catch (error) {
      // Others may have come into view meanwhile.
      if (line === this.line) this.endCall()
      throw error
    }
    for (const stream of this.remote.values()) this.show(stream)
    return this.state()
  }

  /**
   * Keeps the line and `remote`, so a later `startCall` can show the same streams again.
   */
  endCall() {
    this.isActive = false
    for (const publisher of this.publishers.values()) publisher.end()
    this.publishers.clear()
    for (const hide of this.shown.values()) hide()
    this.shown.clear()
  }

  /** Whatever is still under way ends as soon as it answers. */
  disconnect() {
    this.hasLeft = true
    this.hangUp()
  }

  toggleLocalAudio(isOn: boolean) {
    for (const publisher of this.cameras) publisher.setAudio(isOn)
  }

  toggleLocalVideo(isOn: boolean) {
    for (const publisher of this.cameras) publisher.setVideo(isOn)
  }

  async startScreenShare() {
    await this.publish('screen', { publishAudio: false, publishVideo: true })
    this.tell('startScreenShare', this.state())
  }

  endScreenShare() {
    for (const { id, kind } of this.publishers.values()) if (kind === 'screen') this.retract(id)
  }

  /** Waits for somebody to read it. */
  sendText(text: string) {
    const message = { name: this.options.textChat.name, text }
    if (this.others > 0) this.line?.sendText(message)
    else this.unsent.push(message)
    this.tell('textMessage', { ...message, isOwn: true })
  }

  draw(points: ScreenPoint[]) {
    this.line?.sendStroke(points)
    this.tell('stroke', points)
  }

  state(): CallStreams {
    const publishers = byKind(this.publishers.values())
    const subscribers = byKind([...this.remote.values()].filter(({ id }) => this.shown.has(id)))
    const meta = { publisher: count(publishers), subscriber: count(subscribers) }
    return { publishers, subscribers, meta }
  }

  private readonly listener: LineListener = {
    onStream: (stream) => {
      this.remote.set(stream.id, stream)
      if (!this.isActive) return
      this.show(stream)
      this.tell(SUBSCRIBED[stream.kind], this.state())
    },
    onStreamEnded: (id) => {
      const stream = this.remote.get(id)
      const hide = this.shown.get(id)
      // Both maps lose the stream before the event, so that `state` no longer counts it. A stream
      // that was not on show goes without an event.
      this.remote.delete(id)
      this.shown.delete(id)
      hide?.()
      if (stream && hide) this.tell(UNSUBSCRIBED[stream.kind], this.state())
    },
    onOthers: (others) => {
      this.others = others
      // `splice(0)` empties the list as it is read, so the next change in the number does not send
      // the same texts again.
      if (others > 0) for (const message of this.unsent.splice(0)) this.line?.sendText(message)
      this.tell('others', others)
    },
    onText: (text) => this.tell('textMessage', { ...text, isOwn: false }),
    onStroke: (points) => this.tell('stroke', points),
    onLost: () => {
      // `hasLeft` stays false, so `connect` can open a new line. The old streams must go, since
      // the new line announces its own.
      this.hangUp()
      this.remote.clear()
      this.listener.onOthers(0)
      this.tell('lost', undefined)
    },
    onRefused: () => this.tell('refused', undefined),
  }

  private hangUp() {
    // Streams end first, while the line can still tell the others about it.
    this.endCall()
    this.line?.disconnect()
    this.line = undefined
  }

  private get cameras() {
    return [...this.publishers.values()].filter(({ kind }) => kind === 'camera')
  }

  private async publish(kind: StreamKind, properties: CallProperties) {
    const { line } = this
    if (!line) throw new Error('The call is not connected')
    const publisher = await line.publish({
      ...properties,
      kind,
      container: this.findContainer('publisher', kind),
      // A headset that is unplugged leaves the picture, and the call.
      onEnded: () => kind === 'screen' && this.retract(publisher.id),
    })
    // The wait may include a question to the member, long enough for the call to end or the line
    // to change. The stream then belongs to no call, and without `end` the camera would stay on.
    if (!this.isActive || line !== this.line) {
      publisher.end()
      throw new CallLeft('The call was left before the stream had started')
    }
    this.publishers.set(publisher.id, publisher)
  }

  private retract(id: string) {
    const publisher = this.publishers.get(id)
    // Deleted before `end`, so that a second call for the same id finds nothing and the event goes
    // out once.
    this.publishers.delete(id)
    publisher?.end()
    if (publisher?.kind === 'screen') this.tell('endScreenShare', this.state())
  }

  private show({ id, kind }: RemoteStream) {
    if (this.shown.has(id) || !this.line) return
    this.shown.set(id, this.line.subscribe(id, this.findContainer('subscriber', kind)))
  }

  private findContainer(party: Party, kind: StreamKind) {
    const selector = this.options.streamContainers(party, kind)
    const container = document.querySelector(selector)
    if (!container) throw new Error(`The page has no "${selector}" for the pictures of a call`)
    return container
  }

  private tell<Name extends keyof CoreEvents>(name: Name, event: CoreEvents[Name]) {
    // Handlers run at once and in the order they were added; one that throws keeps the rest from
    // running and throws into the caller.
    for (const handler of this.handlers[name]) handler(event)
  }
}
