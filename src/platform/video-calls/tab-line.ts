/*
 * Carries a call between pages of one browser: a broadcast channel passes the messages, and peer
 * connections carry pictures and sound. A new page says hello, the pages that hear it answer with
 * the list of what they send, and `learnStreams` turns changes in those lists into calls to the
 * listener. To show a stream, a page sends `subscribe`, the sender makes an offer, the viewer
 * answers, and candidates go both ways. `connect` must come first, because without a channel
 * messages are silently dropped.
 */
import type {
  CallLine,
  CallText,
  Credentials,
  LineListener,
  PublisherSettings,
  RemoteStream,
  ScreenPoint,
} from './call-line'
import { TabChannel, type TabMessage } from './tab-messages'
import { showStream, TabPublisher } from './tab-publisher'

interface Subscription {
  owner: string
  connection: RTCPeerConnection
}

/**
 * Connects the pages of one browser, without a call service: for development and tests. Each stream
 * has a connection of its own to each page that shows it.
 */
export class TabLine implements CallLine {
  private channel?: TabChannel
  private listener?: LineListener
  /** The streams of each of the other pages. */
  private readonly pages = new Map<string, RemoteStream[]>()
  private readonly publishers = new Map<string, TabPublisher>()
  private readonly subscriptions = new Map<string, Subscription>()

  /** It ends with the page, however that goes: so the server knows who is in the call. */
  private presence?: EventSource

  constructor(private readonly credentials: Credentials) {}

  async connect(listener: LineListener) {
    // The channel works without a network, and the `offline` event comes only on a change, so this
    // state has to be checked up front.
    if (!navigator.onLine) throw new Error('There is no network')
    this.listener = listener
    const { host, sessionId, token } = this.credentials
    const presence = new EventSource(`${host}/video-calls?token=${encodeURIComponent(token)}`)
    // The browser asks again by itself, until it is refused.
    presence.onerror = () => presence.readyState === EventSource.CLOSED && listener.onRefused()
    this.presence = presence
    this.channel = new TabChannel(sessionId, (message, from) => {
      this.hear(message, from).catch((error) => console.error('A call lost a message', error))
    })
    // Sent only now that the channel has its handler, or the answers could be missed. `connect`
    // does not wait for them.
    this.channel.send({ type: 'hello' })
    window.addEventListener('pagehide', this.disconnect)
    window.addEventListener('offline', listener.onLost)
  }

  /**
   * An arrow function, so that `this` holds when the browser calls it on `pagehide` and the same
   * function can be removed again.
   */
  disconnect = () => {
    window.removeEventListener('pagehide', this.disconnect)
    if (this.listener) window.removeEventListener('offline', this.listener.onLost)
    this.presence?.close()
    // Has to go before the channel closes; on it the other pages drop this one and its streams.
    this.channel?.send({ type: 'bye' })
    this.channel?.close()
    this.channel = undefined
  }

  async publish(settings: PublisherSettings) {
    const publisher = await TabPublisher.start(settings, ({ id }) => {
      this.publishers.delete(id)
      this.tellStreams()
    })
    this.publishers.set(publisher.id, publisher)
    this.tellStreams()
    return publisher
  }

  subscribe(streamId: string, container: Element) {
    const owner = [...this.pages].find(([, streams]) => streams.some(({ id }) => id === streamId))
    if (!owner) throw new Error('Nobody sends this stream')
    const [from] = owner
    const stream = new MediaStream()
    const video = showStream(container, stream)
    const connection = this.openConnection(streamId, from)
    connection.ontrack = ({ track }) => stream.addTrack(track)
    // Stored before the request goes out, because `answer` ignores an offer for a stream without a
    // subscription.
    this.subscriptions.set(streamId, { owner: from, connection })
    this.channel?.send({ type: 'subscribe', streamId }, from)
    return () => {
      this.subscriptions.delete(streamId)
      this.channel?.send({ type: 'unsubscribe', streamId }, from)
      connection.close()
      video.remove()
    }
  }

  sendText(text: CallText) {
    this.channel?.send({ type: 'text', text })
  }

  sendStroke(points: ScreenPoint[]) {
    this.channel?.send({ type: 'stroke', points })
  }

  private tellStreams(to?: string) {
    // Only plain fields go out: a `TabPublisher` holds an element and connections that a channel
    // cannot copy. It is the full list each time, so a stream that is missing from it has ended.
    const streams = [...this.publishers.values()].map(({ id, kind }) => ({ id, kind }))
    this.channel?.send({ type: 'streams', streams }, to)
  }

  private openConnection(streamId: string, to: string) {
    const connection = new RTCPeerConnection()
    connection.onicecandidate = ({ candidate }) =>
      this.channel?.send(
        { type: 'candidate', streamId, candidate: candidate?.toJSON() ?? null },
        to,
      )
    return connection
  }

  private async hear(message: TabMessage, from: string) {
    switch (message.type) {
      case 'hello':
        this.learnStreams(from, [])
        return this.tellStreams(from)
      case 'streams':
        return this.learnStreams(from, message.streams)
      case 'bye':
        // The empty list ends each stream of the page before the page itself is forgotten.
        this.learnStreams(from, [])
        this.pages.delete(from)
        return this.listener?.onOthers(this.pages.size)
      case 'text':
        return this.listener?.onText(message.text)
      case 'stroke':
        return this.listener?.onStroke(message.points)
      case 'subscribe':
        return this.offer(message.streamId, from)
      case 'unsubscribe':
        this.publishers.get(message.streamId)?.connections.get(from)?.close()
        this.publishers.get(message.streamId)?.connections.delete(from)
        return
      case 'offer':
        return this.answer(message.streamId, message.sdp)
      case 'answer':
        return this.findConnection(message.streamId, from)?.setRemoteDescription(message)
      case 'candidate':
        // Null marks the end of the candidates and is handed over as an absent one.
        return this.findConnection(message.streamId, from)?.addIceCandidate(
          message.candidate ?? undefined,
        )
    }
  }

  /**
   * Compares the new list with the last one by id: from a, b to b, c it reports the end of a and
   * the start of c, and leaves b alone.
   */
  private learnStreams(page: string, streams: RemoteStream[]) {
    const known = this.pages.get(page)
    // Must be set before the listener is told, because `onStream` can lead straight to
    // `subscribe`, which looks for the owner here.
    this.pages.set(page, streams)
    if (!known) this.listener?.onOthers(this.pages.size)
    const has = (list: RemoteStream[] = [], { id }: RemoteStream) =>
      list.some((stream) => stream.id === id)
    for (const stream of known ?? [])
      if (!has(streams, stream)) this.listener?.onStreamEnded(stream.id)
    for (const stream of streams) if (!has(known, stream)) this.listener?.onStream(stream)
  }

  private findConnection(streamId: string, page: string) {
    return (
      this.subscriptions.get(streamId)?.connection ??
      this.publishers.get(streamId)?.connections.get(page)
    )
  }

  private async offer(streamId: string, to: string) {
    const publisher = this.publishers.get(streamId)
    if (!publisher) return
    const connection = this.openConnection(streamId, to)
    publisher.connections.set(to, connection)
    // Tracks must be in the connection before the offer is made, or it would not describe them.
    for (const track of publisher.stream.getTracks()) connection.addTrack(track, publisher.stream)
    // Without an argument the browser makes the description that the state calls for: an offer
    // here, an answer in `answer`.
    await connection.setLocalDescription()
    this.describe(connection, streamId, to)
  }

  private async answer(streamId: string, sdp: string) {
    const { owner, connection } = this.subscriptions.get(streamId) ?? {}
    if (!owner || !connection) return
    await connection.setRemoteDescription({ type: 'offer', sdp })
    await connection.setLocalDescription()
    this.describe(connection, streamId, owner)
  }

  private describe({ localDescription }: RTCPeerConnection, streamId: string, to: string) {
    if (localDescription?.type === 'offer' || localDescription?.type === 'answer')
      this.channel?.send({ type: localDescription.type, streamId, sdp: localDescription.sdp }, to)
  }
}
