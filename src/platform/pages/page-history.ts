import type { ViewDirection } from './view-switcher'

/** Tells a step back from a step forward: a visit to the page shown before this one goes back. */
export class PageHistory {
  private keys: string[] = []

  visit(key: string, isRoot = false): ViewDirection {
    if (isRoot) this.keys = []
    if (this.keys.at(-1) === key) return 'none'
    if (this.keys.at(-2) === key) {
      this.keys.pop()
      return 'back'
    }
    this.keys.push(key)
    return this.keys.length > 1 ? 'forward' : 'none'
  }
}
