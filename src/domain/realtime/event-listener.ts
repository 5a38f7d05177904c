type Callback<Args extends unknown[]> = (...args: Args) => void

export interface ListenerOptions {
  id?: number | string
  /** False to begin paused. */
  start?: boolean
  /** Ends the listener after the first event that carries a value. */
  bindOnce?: boolean
}

interface ListenerConfig<Args extends unknown[], Source> extends ListenerOptions {
  className: string
  reference: Source
  eventType: string
  callback: Callback<Args>
  context?: unknown
  /** Subscribes to the source, and gives what ends that subscription. */
  subscribe(callback: Callback<Args>): () => void
  /** Whether an event carries a value, for `bindOnce`. */
  hasValue?(...args: Args): boolean
}

let nextId = 0

/**
 * One subscription of one callback, as an object that can be paused, resumed and ended. Its fields
 * stay hidden from whoever enumerates or copies the record that holds it.
 */
export abstract class AbstractEventListener<Args extends unknown[], Source> {
  readonly #config: ListenerConfig<Args, Source>
  readonly #id: number | string
  readonly #boundDestroy = () => this.destroy()
  #isActive = false
  #isAlive = true
  #unsubscribe: (() => void) | null = null

  constructor(config: ListenerConfig<Args, Source>) {
    if (typeof config.callback !== 'function')
      throw new Error(`${config.className}: callback must be a function!`)
    this.#config = config
    this.#id = ['number', 'string'].includes(typeof config.id)
      ? (config.id as number | string)
      : nextId++
    if (config.start ?? true) this.start()
  }

  get id() {
    return this.#id
  }

  /** What the listener listens to. */
  get reference() {
    return this.#config.reference
  }

  get eventType() {
    return this.#config.eventType
  }

  get callback() {
    return this.#config.callback
  }

  get context() {
    return this.#config.context
  }

  isActive() {
    return this.#isActive
  }

  isAlive() {
    return this.#isAlive
  }

  /** Gives the function that ends the listener. */
  start() {
    this.resume()
    return this.#boundDestroy
  }

  resume() {
    this.#checkAlive()
    if (this.#isActive) return
    this.#isActive = true
    const unsubscribe = this.#config.subscribe((...args) => this.#receive(args))
    // The source may have replayed events that ended this listener before it was subscribed.
    if (this.#isActive) this.#unsubscribe = unsubscribe
    else unsubscribe()
  }

  pause() {
    this.#checkAlive()
    this.#stop()
  }

  destroy() {
    this.#stop()
    this.#isAlive = false
  }

  #receive(args: Args) {
    const { callback, context, bindOnce, hasValue } = this.#config
    callback.apply(context, args)
    if (bindOnce && this.#isAlive && hasValue?.(...args)) this.destroy()
  }

  #stop() {
    this.#isActive = false
    this.#unsubscribe?.()
    this.#unsubscribe = null
  }

  #checkAlive() {
    if (!this.#isAlive)
      throw new Error(
        `${this.#config.className}: This listener has been destroyed and cannot be resumed!`,
      )
  }
}
