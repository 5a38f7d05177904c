/*
 * Carries a call over an OpenTok session and puts its events into the terms of a `LineListener`.
 * `connect` attaches the handlers and then joins; from there streams and connections are tracked
 * in a map and a set, which `subscribe` and the count of others rely on. Texts and strokes travel
 * as JSON signals of two types, and what arrives is checked before it is passed on.
 */
import OT from '@opentok/client'
import type {
  CallLine,
  CallText,
  Credentials,
  LineListener,
  PublisherSettings,
  ScreenPoint,
} from './call-line'

const TEXT = 'text-chat'
const STROKE = 'annotation'

const WIDGET = {
  insertMode: 'append',
  width: '100%',
  height: '100%',
  fitMode: 'contain',
  showControls: false,
} as const

/** Whatever others send counts as text, or not at all. */
function readText(data = ''): CallText | null {
  try {
    const { name, text } = JSON.parse(data)
    // A missing name is let through, but a text that is no string is not: `{"text": 5}` gives
    // null.
    return typeof text === 'string' ? { name: String(name ?? ''), text } : null
  } catch {
    return null
  }
}

const isShare = (value: unknown) => typeof value === 'number' && value >= 0 && value <= 1

/**
 * One bad value drops the whole stroke: a 1.2 fails `isShare`, and a point that is no array makes
 * `every` throw, which ends in the same empty list.
 */
function readStroke(data = ''): ScreenPoint[] {
  try {
    const points = JSON.parse(data)
    return Array.isArray(points) && points.every((point) => point.every(isShare)) ? points : []
  } catch {
    return []
  }
}

/** Leads over the servers of the call service. */
export class VendorLine implements CallLine {
  private readonly session: OT.Session
  private readonly streams = new Map<string, OT.Stream>()
  private readonly others = new Set<string>()
  private handlers = {}

  constructor(private readonly credentials: Credentials) {
    this.session = OT.initSession(credentials.apiKey, credentials.sessionId)
  }

  async connect(listener: LineListener) {
    this.handlers = this.buildHandlers(listener)
    // Attached before joining, since the streams and members already there are announced right
    // after it.
    this.session.on(this.handlers)
    await this.session.connect.promise(this.credentials.token)
  }

  disconnect() {
    // The client gives the same session to the next line.
    this.session.off(this.handlers)
    // Runs without handlers by now, or hanging up would reach `sessionDisconnected` and count as a
    // lost line.
    this.session.disconnect()
  }

  async publish({ kind, container, onEnded, ...isOn }: PublisherSettings) {
    const { session } = this
    const source = kind === 'screen' ? { videoSource: 'screen', audioSource: null } : {}
    const target = container as HTMLElement
    const publisher = await OT.initPublisher.promise(target, { ...WIDGET, ...source, ...isOn })
    publisher.on('mediaStopped', onEnded)
    try {
      await session.publish.promise(publisher)
    } catch (error) {
      // The publisher already has the camera and an element on the page, and the caller gets only
      // the error, so it has to be ended here.
      publisher.destroy()
      throw error
    }
    return {
      id: publisher.id ?? kind,
      kind,
      setAudio: (value: boolean) => void publisher.publishAudio(value),
      setVideo: (value: boolean) => void publisher.publishVideo(value),
      cycleVideo: () => publisher.cycleVideo(),
      end: () => void publisher.destroy(),
    }
  }

  subscribe(streamId: string, container: Element) {
    const stream = this.streams.get(streamId)
    if (!stream) throw new Error('Nobody sends this stream')
    const subscriber = this.session.subscribe(stream, container as HTMLElement, WIDGET)
    return () => this.session.unsubscribe(subscriber)
  }

  sendText(text: CallText) {
    this.signal(TEXT, text)
  }

  sendStroke(points: ScreenPoint[]) {
    this.signal(STROKE, points)
  }

  private signal(type: string, data: unknown) {
    this.session
      .signal({ type, data: JSON.stringify(data) })
      .catch((error) => console.error(`A call could not send "${type}"`, error))
  }

  private buildHandlers(listener: LineListener) {
    const { session, streams, others } = this
    // Signals without a receiver come back to their sender too. The id is read anew each time,
    // because the session has no connection until it has joined.
    const isOwn = (connection: OT.Connection | null) =>
      connection?.connectionId === session.connection?.connectionId
    return {
      streamCreated({ stream }: { stream: OT.Stream }) {
        // Stored first, because `onStream` can call `subscribe` at once.
        streams.set(stream.streamId, stream)
        listener.onStream({
          id: stream.streamId,
          kind: stream.videoType === 'screen' ? 'screen' : 'camera',
        })
      },
      streamDestroyed({ stream }: { stream: OT.Stream }) {
        streams.delete(stream.streamId)
        listener.onStreamEnded(stream.streamId)
      },
      connectionCreated({ connection }: { connection: OT.Connection }) {
        if (isOwn(connection)) return
        others.add(connection.connectionId)
        listener.onOthers(others.size)
      },
      connectionDestroyed({ connection }: { connection: OT.Connection }) {
        // `delete` is false for an unknown connection, such as the member's own, so the count is
        // told only when it changes.
        if (others.delete(connection.connectionId)) listener.onOthers(others.size)
      },
      [`signal:${TEXT}`]({ data, from }: { data?: string; from: OT.Connection | null }) {
        const text = isOwn(from) ? null : readText(data)
        if (text) listener.onText(text)
      },
      [`signal:${STROKE}`]({ data, from }: { data?: string; from: OT.Connection | null }) {
        if (!isOwn(from)) listener.onStroke(readStroke(data))
      },
      // Removal from the session by somebody is told as refused; other reasons count as a lost
      // line, after which the core can connect again.
      sessionDisconnected: ({ reason }: { reason: string }) =>
        reason === 'forceDisconnected' ? listener.onRefused() : listener.onLost(),
    }
  }
}
