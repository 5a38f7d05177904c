import type { Page } from 'playwright-core'
import { between, pause, pick } from './invent'

/** In ms. */
const SHORTEST_FAILURE = 500
const LONGEST_FAILURE = 4000
const LONGEST_PAUSE = 60_000

/** What writes into the database, and into local storage. */
const STORES = [['put'], ['setItem'], ['put', 'setItem']]

/** The stores of a phone's app take nothing for moments, as when another app has just filled the phone. */
export class FailingStorage {
  /** Of the last failure in this life of the app. */
  private end = 0

  async fail(page: Page) {
    if (Date.now() < this.end) return
    const duration = between(SHORTEST_FAILURE, LONGEST_FAILURE)
    this.end = Date.now() + duration
    await page.evaluate(
      ([stores, duration]) => {
        for (const [owner, method] of [
          [IDBObjectStore.prototype, 'put'],
          [Storage.prototype, 'setItem'],
        ] as const) {
          if (!stores.includes(method)) continue
          const store = Reflect.get(owner, method)
          Reflect.set(owner, method, () => {
            throw new DOMException('No room', 'QuotaExceededError')
          })
          setTimeout(() => Reflect.set(owner, method, store), duration)
        }
      },
      [pick(STORES), duration] as const,
    )
  }

  /** Members keep the app open as long as it asks them to. */
  async recover(page: Page) {
    if (!this.end) return
    // The page's clock may be a little late.
    await pause(Math.max(0, this.end - Date.now()) + SHORTEST_FAILURE)
    this.end = 0
    const isAsked = () =>
      page.evaluate(() => !window.dispatchEvent(new Event('beforeunload', { cancelable: true })))
    const latest = Date.now() + LONGEST_PAUSE
    while (Date.now() < latest && (await isAsked())) await pause(SHORTEST_FAILURE)
  }
}
