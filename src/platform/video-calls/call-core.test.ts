/*
 * Drives a CallCore over a fake line, whose answers come when a test lets them. The line's
 * connect() and publish() wait for `connected$` and `published$`, so a test can act while either
 * is pending, and it plays the other parties through the line's listener. Both subjects replay, so
 * a signal may be given before anything waits for it.
 */
import { firstValueFrom, ReplaySubject } from 'rxjs'
import { beforeEach, expect, it, vi } from 'vitest'
import { CallCore } from './call-core'
import type { CallLine, LineListener, Publisher, PublisherSettings } from './call-line'

const hide = vi.fn()
/** Answers when the test says so. */
class FakeLine implements CallLine {
  /**
   * Set by connect(), so a test must connect before it speaks through the listener.
   */
  listener!: LineListener
  connected$ = new ReplaySubject<void>()
  published$ = new ReplaySubject<void>()
  /**
   * In order of publishing: in these tests the camera comes first and a shared screen second.
   */
  publishers: (Publisher & PublisherSettings)[] = []
  disconnect = vi.fn()
  sendText = vi.fn()
  sendStroke = vi.fn()
  subscribe = vi.fn((_id: string, _container: Element) => hide)

  connect(listener: LineListener) {
    this.listener = listener
    return firstValueFrom(this.connected$)
  }

  async publish(settings: PublisherSettings) {
    await firstValueFrom(this.published$)
    const [setAudio, setVideo, cycleVideo, end] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()]
    const id = `own-${this.publishers.length}`
    const publisher = { ...settings, id, setAudio, setVideo, cycleVideo, end }
    this.publishers.push(publisher)
    return publisher
  }
}

let line: FakeLine
let core: CallCore
const ON = { publishAudio: true, publishVideo: true }

beforeEach(() => {
  vi.clearAllMocks()
  document.body.innerHTML = '<div id="publisher"></div><div id="subscriber"></div>'
  line = new FakeLine()
  const options = {
    credentials: { apiKey: '', sessionId: 's1', token: 't', host: '' },
    streamContainers: (party: string) => `#${party}`,
    textChat: { name: 'Ann' },
  }
  // The factory reads `line` when it is called, so a test can put a new line in place for the next
  // connection.
  core = new CallCore(options, async () => line)
})
const connect = async () => {
  line.connected$.next()
  await core.connect()
}

it('shows what others send for as long as the member is in the call', async () => {
  await connect()
  line.listener.onStream({ id: 'a', kind: 'camera' })
  // The stream has been announced, but is not shown until the member joins the call.
  expect(line.subscribe).not.toHaveBeenCalled()
  line.published$.next()
  const { meta } = await core.startCall(ON)
  expect(meta).toEqual({
    publisher: { camera: 1, screen: 0 },
    subscriber: { camera: 1, screen: 0 },
  })

  const onScreen = vi.fn()
  core.on('subscribeToScreen', onScreen)
  core.on('unsubscribeFromScreen', onScreen)
  line.listener.onStream({ id: 'b', kind: 'screen' })
  line.listener.onStreamEnded('b')
  // The counts 1 and 0 are read after both events, so the events must not share one changing
  // `meta`.
  expect(onScreen.mock.calls.map(([{ meta }]) => meta.subscriber.screen)).toEqual([1, 0])

  core.endCall()
  expect(line.publishers[0]?.end).toHaveBeenCalledOnce()
  // Stream `a` was never reported as ended; leaving the call is enough to bring the count to 0.
  expect(core.state().meta.subscriber.camera).toBe(0)
})

it('lets go of a camera that starts, and of a connection that stands, after the member has left', async () => {
  await connect()
  const starting = core.startCall(ON)
  core.disconnect()
  core.disconnect()
  // The camera arrives after the member has left: the start is rejected, yet the publisher exists
  // and has to be ended.
  line.published$.next()
  await expect(starting).rejects.toThrow('left')
  expect(line.publishers[0]?.end).toHaveBeenCalledOnce()
  expect(line.disconnect).toHaveBeenCalledOnce()

  const late = new CallCore(
    { credentials: { apiKey: '', sessionId: '', token: '', host: '' } } as never,
    async () => line,
  )
  // The former subject would replay its signal and connect at once; a new one keeps this
  // connection pending.
  line.connected$ = new ReplaySubject()
  const connecting = late.connect()
  await Promise.resolve()
  late.disconnect()
  line.connected$.next()
  await expect(connecting).rejects.toThrow('left')
  // The spy is shared: one call came from the first core, the second from `late`.
  expect(line.disconnect).toHaveBeenCalledTimes(2)
})

it('tells when the browser ends the sharing of a screen', async () => {
  await connect()
  line.published$.next()
  const onEnd = vi.fn()
  core.on('endScreenShare', onEnd)
  await core.startCall(ON)
  await core.startScreenShare()
  core.toggleLocalVideo(false)
  expect(line.publishers.map(({ setVideo }) => vi.mocked(setVideo).mock.calls)).toEqual([
    [[false]],
    [],
  ])
  line.publishers[1]?.onEnded()
  expect(onEnd.mock.lastCall?.[0].meta.publisher).toEqual({ camera: 1, screen: 0 })
})

it('keeps what is written for the first who can read it', async () => {
  await connect()
  core.sendText('Anybody?')
  expect(line.sendText).not.toHaveBeenCalled()
  line.listener.onOthers(1)
  // A second report of others must not send the kept text again.
  line.listener.onOthers(2)
  expect(line.sendText).toHaveBeenCalledExactlyOnceWith({ name: 'Ann', text: 'Anybody?' })
})

it('ends all streams when the line is lost, and takes the next line', async () => {
  await connect()
  line.published$.next()
  await core.startCall(ON)
  line.listener.onStream({ id: 'a', kind: 'camera' })
  const onLost = vi.fn()
  core.on('lost', onLost)
  line.listener.onLost()
  expect(onLost).toHaveBeenCalledOnce()
  expect(hide).toHaveBeenCalledOnce()
  expect(line.publishers[0]?.end).toHaveBeenCalledOnce()

  line = new FakeLine()
  await connect()
  line.published$.next()
  const { meta } = await core.startCall(ON)
  expect(meta.subscriber.camera).toBe(0)
})

it('shows nobody when the camera is refused while others come', async () => {
  await connect()
  const starting = core.startCall(ON)
  line.listener.onStream({ id: 'a', kind: 'camera' })
  // The wait for the camera fails when stream `a` has already come, so that stream has to be
  // hidden again.
  line.published$.error(new Error('Permission denied'))
  await expect(starting).rejects.toThrow('denied')
  expect(hide).toHaveBeenCalledOnce()
})

it('shows to the member and to the others what is drawn on a shared screen', async () => {
  await connect()
  const onStroke = vi.fn()
  core.on('stroke', onStroke)
  core.draw([[0, 1]])
  line.listener.onStroke([[1, 0]])
  // What others draw is shown but not sent back, hence one stroke on the line and two events.
  expect(line.sendStroke).toHaveBeenCalledExactlyOnceWith([[0, 1]])
  expect(onStroke.mock.calls).toEqual([[[[0, 1]]], [[[1, 0]]]])
})
