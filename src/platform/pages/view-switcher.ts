export type ViewDirection = 'back' | 'forward' | 'enter' | 'exit' | 'swap' | 'none'

interface NextViewOptions {
  disableAnimate?: boolean
  /** The next page starts a new history: going back from it is not animated as a step back. */
  historyRoot?: boolean
  /** The options are dropped after this many ms when no page change has come. */
  expire?: number
}

type PageDrop = () => void

/** Says how the next page change is animated, and drops the kept pages when asked to. */
export class ViewSwitcher {
  private direction: ViewDirection | null = null
  private options: NextViewOptions = {}
  private expiry?: ReturnType<typeof setTimeout>
  private readonly drops = new Set<PageDrop>()

  nextDirection(direction: ViewDirection) {
    this.direction = direction
  }

  nextViewOptions(options: NextViewOptions) {
    clearTimeout(this.expiry)
    this.options = options
    if (options.expire)
      this.expiry = setTimeout(() => {
        this.options = {}
      }, options.expire)
  }

  /** The wishes for the page change that begins now; they never colour a later one. */
  take() {
    const taken = { direction: this.direction, ...this.options }
    this.forget()
    return taken
  }

  /** A change that failed takes its wishes with it. */
  forget() {
    clearTimeout(this.expiry)
    this.direction = null
    this.options = {}
  }

  clearCache() {
    for (const drop of this.drops) drop()
  }

  onClearCache(drop: PageDrop) {
    this.drops.add(drop)
    return () => this.drops.delete(drop)
  }
}
