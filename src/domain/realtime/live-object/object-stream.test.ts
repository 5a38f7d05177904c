import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { Emitter } from '~/domain/realtime/emitter'
import { type ObjectStreamConfig, toObservable } from './object-stream'
import type { LiveObject, ObjectEvents } from './types'

type Event = keyof ObjectEvents<unknown>

/** What a stream needs of a live object: it replays on `$on`, and loads when it is told. */
function buildObject(children: Record<string, unknown> = {}) {
  const emitter = new Emitter<Record<Event, unknown[]>>()
  // The promise executor runs synchronously, so `load` is already the resolver when the object is
  // returned.
  let load = () => {}
  const loaded = new Promise<void>((resolve) => {
    load = resolve
  })
  // The methods sit on the prototype, so that `Object.values` yields the children alone, as
  // `loadItems` expects.
  const object = Object.create({
    $on(event: Event, callback: (...args: unknown[]) => void) {
      if (event === 'value') callback(object)
      if (event === 'child_added')
        for (const [key, child] of Object.entries(children)) callback(child, key)
      // Registration follows the replay, so the replayed calls do not pass through the emitter.
      emitter.on(event, callback)
    },
    $off: emitter.off.bind(emitter),
    $loaded: () => loaded,
    $destroy: vi.fn(),
  })
  Object.assign(object, children)
  // The four numbers stand in the order value, added, changed, removed.
  const count = () =>
    (['value', 'child_added', 'child_changed', 'child_removed'] as const).map(
      (event) => emitter.list(event).length,
    )
  return { object: object as LiveObject, emitter, load, count }
}

const follow = (object: LiveObject, config?: ObjectStreamConfig) => {
  const seen: unknown[] = []
  const subscription = toObservable(object, config).subscribe((value) => seen.push(value))
  return { seen, subscription }
}

// The throttle starts its timer on subscription, so the fake timers must be in place before a test
// subscribes.
beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

describe('the stream of a live object', () => {
  it('gives the object once a second at most, and only after changes', () => {
    const { object, emitter } = buildObject()
    const { seen } = follow(object)
    vi.advanceTimersByTime(900)
    for (let times = 0; times < 500; times += 1) emitter.emit('value', object)
    expect(seen).toEqual([])
    vi.advanceTimersByTime(100)
    // The initial object and the 500 events fall into one sampling period and give one emission;
    // the three periods after it are silent.
    expect(seen).toEqual([object])
    vi.advanceTimersByTime(3000)
    expect(seen).toHaveLength(1)
    emitter.emit('value', object)
    vi.advanceTimersByTime(1000)
    expect(seen).toHaveLength(2)
  })

  it('listens once for all its subscribers, and follows changed children once loaded', async () => {
    const { object, load, count } = buildObject()
    const stream$ = toObservable(object, { destroySource: true })
    expect(count()).toEqual([0, 0, 0, 0])
    const subscriptions = [stream$.subscribe(), stream$.subscribe()]
    expect(count()).toEqual([1, 0, 0, 0])
    load()
    // One microtask is enough for the `$loaded` callback to run and register `child_changed`.
    await Promise.resolve()
    expect(count()).toEqual([1, 0, 1, 0])
    subscriptions[0]?.unsubscribe()
    expect(object.$destroy).not.toHaveBeenCalled()
    subscriptions[1]?.unsubscribe()
    expect(count()).toEqual([0, 0, 0, 0])
    expect(object.$destroy).toHaveBeenCalledOnce()
  })

  it('leaves nothing behind when it ends before the object has loaded', async () => {
    const { object, load, count } = buildObject()
    follow(object).subscription.unsubscribe()
    // Loading now still runs the `$loaded` callback, which must see the closed subscriber and
    // register nothing.
    load()
    await Promise.resolve()
    expect(count()).toEqual([0, 0, 0, 0])
  })

  it('gives every event at once without a throttle', () => {
    const { object, emitter } = buildObject({ a: 1, b: 2 })
    const config = { throttle: 0, onValue: false, onChildAdded: true, onChildRemoved: true }
    const { seen } = follow(object, config)
    // The object itself comes first, then one emission for each of the two replayed children.
    expect(seen).toHaveLength(3)
    emitter.emit('child_removed', 1, 'a')
    expect(seen).toHaveLength(4)
  })

  it('gives the last element of each batch, and null for the replay', () => {
    const { object, emitter } = buildObject({ a: 1 })
    const { seen } = follow(object, { emitElement: true, onValue: false, onChildAdded: true })
    // The replay opens the first window before any element has been kept, hence null.
    expect(seen).toEqual([null])
    emitter.emit('child_added', 2, 'b')
    emitter.emit('child_added', 3, 'c')
    vi.advanceTimersByTime(1000)
    emitter.emit('child_added', 4, 'd')
    // 2 and 3 arrive inside the window and 3 replaces 2. The 4 opens the next window, which emits
    // 3, and is itself kept for a later one.
    expect(seen).toEqual([null, 3])
  })

  it('waits for the children, the failed ones too', async () => {
    let finish = () => {}
    const loading = new Promise<void>((resolve) => {
      finish = resolve
    })
    const { object } = buildObject({
      a: { $loaded: () => loading },
      b: { $loaded: () => Promise.reject(new Error('gone')) },
      c: true,
    })
    const { seen } = follow(object, { loadItems: true })
    // The sample at 1000 ms has already passed, so the empty list shows that the emission is held
    // back by `a`. The rejection of `b` and the plain value `c` do not hold it.
    await vi.advanceTimersByTimeAsync(1500)
    expect(seen).toEqual([])
    finish()
    await vi.advanceTimersByTimeAsync(0)
    expect(seen).toEqual([object])
  })
})
