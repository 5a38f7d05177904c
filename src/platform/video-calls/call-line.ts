/** What a stream shows. */
export type StreamKind = 'camera' | 'screen'

/** A camera or screen of one's own, as others get it. */
export interface Publisher {
  id: string
  kind: StreamKind
  setAudio(isOn: boolean): void
  setVideo(isOn: boolean): void
  /** Goes on to the next camera of the device. */
  cycleVideo(): Promise<unknown>
  /** Also lets go of the camera. */
  end(): void
}

export interface PublisherSettings {
  kind: StreamKind
  /** Takes one more element with the picture. */
  container: Element
  publishAudio: boolean
  publishVideo: boolean
  /** The device or the browser has ended a part of it. */
  onEnded(): unknown
}

/** A stream that others send. */
export interface RemoteStream {
  id: string
  kind: StreamKind
}

export interface CallText {
  name: string
  text: string
}

/** A place on a shared screen, in shares of its width and height. */
export type ScreenPoint = readonly [x: number, y: number]

/** What a line tells, from its connection on. */
export interface LineListener {
  onStream(stream: RemoteStream): void
  onStreamEnded(id: string): void
  /** How many others are connected. */
  onOthers(count: number): void
  /** Not of one's own texts. */
  onText(text: CallText): void
  /** Somebody else has drawn on a shared screen. */
  onStroke(points: ScreenPoint[]): void
  /** The line is dead, and nobody has hung up. */
  onLost(): void
  /** The member may not be in the call, or not any more. */
  onRefused(): void
}

export interface Credentials {
  apiKey: string
  sessionId: string
  token: string
  /** The address of our own server. */
  host: string
}

/** The way to a call service. It carries streams and texts between those who are in one session. */
export interface CallLine {
  connect(listener: LineListener): Promise<void>
  disconnect(): void
  publish(settings: PublisherSettings): Promise<Publisher>
  /** Shows a stream in the container; gives what ends it. */
  subscribe(streamId: string, container: Element): () => void
  sendText(text: CallText): void
  sendStroke(points: ScreenPoint[]): void
}
