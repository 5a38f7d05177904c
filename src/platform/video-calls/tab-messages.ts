import type { CallText, RemoteStream, ScreenPoint } from './call-line'

/** What the pages of a session tell each other. */
export type TabMessage =
  /** "Who is there?" */
  | { type: 'hello' }
  /** The answer, or news: a page and all that it sends. */
  | { type: 'streams'; streams: RemoteStream[] }
  | { type: 'text'; text: CallText }
  | { type: 'stroke'; points: ScreenPoint[] }
  | { type: 'bye' }
  /** Wants a stream; the next three lead to the connection that carries it. */
  | { type: 'subscribe'; streamId: string }
  | { type: 'offer' | 'answer'; streamId: string; sdp: string }
  | { type: 'candidate'; streamId: string; candidate: RTCIceCandidateInit | null }
  | { type: 'unsubscribe'; streamId: string }

interface Envelope {
  from: string
  /** One page; all of them when absent. */
  to?: string
  message: TabMessage
}

/** Reaches the other pages of this browser that are in the same session. */
export class TabChannel {
  readonly ownId = crypto.randomUUID()
  private readonly channel: BroadcastChannel

  constructor(sessionId: string, hear: (message: TabMessage, from: string) => void) {
    this.channel = new BroadcastChannel(`video-call ${sessionId}`)
    this.channel.onmessage = ({ data }: MessageEvent<Envelope>) => {
      if (data.to === undefined || data.to === this.ownId) hear(data.message, data.from)
    }
  }

  send(message: TabMessage, to?: string) {
    this.channel.postMessage({ from: this.ownId, to, message } satisfies Envelope)
  }

  close() {
    this.channel.close()
  }
}
