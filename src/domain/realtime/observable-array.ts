/*
 * Wraps a private array and reports changes to it through an emitter. Adding and removing go
 * through `splice`, which changes the array first and then emits one event per element; `set`
 * alone writes to an index directly. Reading methods are forwarded to the inner array, so `filter`
 * or `map` return plain arrays. New listeners for additions are first given the present elements,
 * so they need no separate initial read.
 */
import { buildLogger } from '~/domain/logger'
import { Emitter, type Registration } from './emitter'

const logger = buildLogger('realtime/observable-array')

export interface ArrayEvents<Item> extends Record<string, unknown[]> {
  element_added: [element: Item, position: number]
  element_updated: [element: Item, previous: Item, position: number]
  element_removed: [element: Item, position: number]
}

export type ArrayEvent = 'element_added' | 'element_updated' | 'element_removed'

export const ARRAY_EVENTS: readonly ArrayEvent[] = [
  'element_added',
  'element_updated',
  'element_removed',
]

/** What the standard list does without changing itself. */
const READING = [
  'concat',
  'every',
  'filter',
  'forEach',
  'indexOf',
  'join',
  'lastIndexOf',
  'map',
  'reduce',
  'reduceRight',
  'slice',
  'some',
  'toLocaleString',
  'toString',
] as const

export type ArrayCallback<Item, Event extends ArrayEvent> = (
  ...args: ArrayEvents<Item>[Event]
) => void

function checkEvent(event: string, message = 'Invalid event') {
  if (!ARRAY_EVENTS.includes(event as ArrayEvent)) throw new Error(`${message} ${event}`)
}

/** A list that tells its listeners of every change, after the change has been made. */
export class ObservableArray<Item> {
  readonly #items: Item[] = []
  readonly #emitter = new Emitter<ArrayEvents<Item>>()

  /**
   * `declare` limits these to types; the static block below puts the methods on the prototype.
   */
  declare readonly concat: Item[]['concat']
  declare readonly every: Item[]['every']
  declare readonly filter: Item[]['filter']
  declare readonly forEach: Item[]['forEach']
  declare readonly indexOf: Item[]['indexOf']
  declare readonly join: Item[]['join']
  declare readonly lastIndexOf: Item[]['lastIndexOf']
  declare readonly map: Item[]['map']
  declare readonly reduce: Item[]['reduce']
  declare readonly reduceRight: Item[]['reduceRight']
  declare readonly slice: Item[]['slice']
  declare readonly some: Item[]['some']

  static {
    for (const name of READING)
      Object.defineProperty(ObservableArray.prototype, name, {
        // The forwarding has to be defined inside the class, because `#items` is accessible only
        // there.
        value(this: ObservableArray<unknown>, ...args: unknown[]) {
          return Reflect.apply(this.#items[name], this.#items, args)
        },
      })
  }

  constructor(
    items?: readonly Item[],
    listeners?: readonly ({ event: ArrayEvent } & Registration<never[]>)[],
  ) {
    // The items go in before the listeners, which then learn of them through the replay in
    // `addListener`.
    if (Array.isArray(items)) this.push(...items)
    if (Array.isArray(listeners))
      for (const { event, callback, context } of listeners)
        this.addListener(event, callback as never, context)
    // Freezing prevents writes such as `list[0] = item`, which would bypass the events. The
    // private array and emitter can still change.
    Object.freeze(this)
  }

  get className() {
    return 'ObservableArray'
  }

  get length() {
    return this.#items.length
  }

  get(index: number) {
    return this.#items[index]
  }

  push(...items: Item[]) {
    this.splice(this.length, 0, ...items)
    return this.length
  }

  pop() {
    // On an empty list the start of -1 is clamped to 0, nothing is removed, and the result is
    // undefined with no event.
    return this.splice(this.length - 1, 1)[0]
  }

  shift() {
    return this.splice(0, 1)[0]
  }

  unshift(...items: Item[]) {
    this.splice(0, 0, ...items)
    return this.length
  }

  /**
   * Listeners see the finished list, with removals told before additions. For [a, b, c],
   * `splice(-2, 1, x)` starts at 1 and emits the removal of b at 1, then the addition of x at 1.
   */
  splice(start: number, deleteCount = this.length, ...items: Item[]) {
    const from = start < 0 ? Math.max(this.length + start, 0) : Math.min(start, this.length)
    const removed = this.#items.splice(from, deleteCount, ...items)
    // Positions are those before the call: removing two elements from index 1 reports 1 and 2.
    removed.forEach((item, offset) => {
      this.#emitter.emit('element_removed', item, from + offset)
    })
    items.forEach((item, offset) => {
      this.#emitter.emit('element_added', item, from + offset)
    })
    return removed
  }

  set(index: number, item: Item) {
    // This must be read before the write, which lengthens the list. Setting at the index just past
    // the end counts as an addition.
    const isNew = index === this.length
    const previous = this.#items[index] as Item
    this.#items[index] = item
    // Setting the identical element again emits nothing.
    if (isNew) this.#emitter.emit('element_added', item, index)
    else if (item !== previous) this.#emitter.emit('element_updated', item, previous, index)
  }

  empty() {
    // Elements leave one at a time from the end: [a, b] reports b at 1, then a at 0.
    while (this.length) this.pop()
  }

  equals(other: unknown) {
    try {
      // `get` is taken out only to test its type; it is called on `other` below because it needs
      // its `this`. Null throws here and ends as false.
      const { length, get } = other as ObservableArray<Item>
      return (
        typeof get === 'function' &&
        length === this.length &&
        this.every((item, index) => item === (other as ObservableArray<Item>).get(index))
      )
    } catch (err) {
      logger.warn({ err }, 'ObservableArray.equals failed to read the other array')
      return false
    }
  }

  /** A listener of additions first receives the present elements. */
  addListener<Event extends ArrayEvent>(
    event: Event,
    callback: ArrayCallback<Item, Event>,
    context?: unknown,
  ) {
    checkEvent(event, 'ObservableArray: Invalid event')
    if (typeof callback !== 'function') throw new Error('Callback is not a function!')
    // Registration follows the replay. An element that the callback pushes meanwhile is reached by
    // this running loop, so it arrives once.
    if (event === 'element_added')
      for (const [index, item] of this.#items.entries())
        (callback as ArrayCallback<Item, 'element_added'>).call(context, item, index)
    return this.#emitter.on(event, callback, context)
  }

  removeListener<Event extends ArrayEvent>(event: Event, callback?: ArrayCallback<Item, Event>) {
    checkEvent(event)
    this.#emitter.off(event, callback)
  }

  removeListeners(event?: ArrayEvent, callback?: (...args: never[]) => void) {
    // A callback without an event is removed from all three events.
    for (const name of event ? [event] : ARRAY_EVENTS) this.removeListener(name, callback as never)
  }

  hasListeners(event?: ArrayEvent) {
    // Without an event the result is a count, otherwise a boolean. An unknown event gives false
    // and a warning, where `addListener` throws.
    if (!event) return this.getListeners().length
    if (ARRAY_EVENTS.includes(event)) return this.#emitter.list(event).length > 0
    logger.warn(`ObservableArray.hasListeners invalid event type ${event}`)
    return false
  }

  getListeners(event?: ArrayEvent) {
    return (event ? [event] : ARRAY_EVENTS).flatMap((name) =>
      this.#emitter.list(name).map((registration) => ({ ...registration })),
    )
  }

  /** The elements stay. */
  destroy() {
    this.removeListeners()
  }
}
