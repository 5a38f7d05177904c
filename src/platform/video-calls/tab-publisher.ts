/*
 * Captures a camera or a screen, shows it on this page and keeps the connections that take it to
 * other pages. A publisher is made through `start`, which waits for the capture first; the line
 * then adds a connection per viewer. `cycleVideo` swaps the track in the stream and in the
 * connections, and `end` releases it all and tells the line.
 */
import type { Publisher, PublisherSettings, StreamKind } from './call-line'

const capture = (kind: StreamKind) =>
  kind === 'screen'
    ? navigator.mediaDevices.getDisplayMedia({ video: true })
    : navigator.mediaDevices.getUserMedia({ audio: true, video: true })

/**
 * One's own picture is muted, or the member would hear themselves.
 */
export function showStream(container: Element, stream: MediaStream, isOwn = false) {
  const video = Object.assign(document.createElement('video'), {
    autoplay: true,
    playsInline: true,
    muted: isOwn,
    srcObject: stream,
  })
  container.append(video)
  return video
}

async function findNextCamera(current?: string) {
  const devices = await navigator.mediaDevices.enumerateDevices()
  const cameras = devices.filter(({ kind }) => kind === 'videoinput')
  const place = cameras.findIndex(({ deviceId }) => deviceId === current)
  // With three cameras and the last in use, place 2 gives (2 + 1) % 3 = 0, the first. An unknown
  // camera has place -1 and also leads to the first; a single camera gives nothing.
  return cameras.length > 1 ? cameras[(place + 1) % cameras.length] : undefined
}

/** A camera or screen of this page, with the connections that carry it to others. */
export class TabPublisher implements Publisher {
  readonly id = crypto.randomUUID()
  readonly kind: StreamKind
  readonly connections = new Map<string, RTCPeerConnection>()

  private constructor(
    readonly stream: MediaStream,
    private readonly element: HTMLVideoElement,
    { kind, publishAudio, publishVideo, onEnded }: PublisherSettings,
    private readonly onEnd: (publisher: TabPublisher) => void,
  ) {
    this.kind = kind
    // A camera's sound and picture are both captured either way; a disabled track sends silence or
    // black, and can be switched on without asking again.
    this.setAudio(publishAudio)
    this.setVideo(publishVideo)
    for (const track of stream.getTracks()) track.onended = onEnded
  }

  static async start(settings: PublisherSettings, onEnd: (publisher: TabPublisher) => void) {
    const stream = await capture(settings.kind)
    return new TabPublisher(stream, showStream(settings.container, stream, true), settings, onEnd)
  }

  setAudio(isOn: boolean) {
    for (const track of this.stream.getAudioTracks()) track.enabled = isOn
  }

  setVideo(isOn: boolean) {
    for (const track of this.stream.getVideoTracks()) track.enabled = isOn
  }

  async cycleVideo() {
    const [track] = this.stream.getVideoTracks()
    const camera = await findNextCamera(track?.getSettings().deviceId)
    if (!track || !camera) return
    const video = { deviceId: { exact: camera.deviceId } }
    const [next] = (await navigator.mediaDevices.getUserMedia({ video })).getVideoTracks()
    if (!next) return
    // A new track starts enabled, so a picture that is off would come back on without this.
    next.enabled = track.enabled
    next.onended = track.onended
    this.stream.removeTrack(track)
    this.stream.addTrack(next)
    track.stop()
    // `replaceTrack` changes the picture without a new offer and answer.
    for (const connection of this.connections.values())
      for (const sender of connection.getSenders())
        if (sender.track === track) await sender.replaceTrack(next)
  }

  end() {
    for (const track of this.stream.getTracks()) {
      track.onended = null
      track.stop()
    }
    for (const connection of this.connections.values()) connection.close()
    this.connections.clear()
    this.element.remove()
    this.onEnd(this)
  }
}
