import { afterAll, vi } from 'vitest'

/** Tests run on a page without a layout: nothing there has a size, so nothing reports one. */
class SilentObserver {
  observe() {}
  unobserve() {}
  disconnect() {}
}

globalThis.ResizeObserver ??= SilentObserver
if (globalThis.Element) Element.prototype.scrollIntoView ??= () => {}

/** In ms. Only what never comes takes so long, also where the machine does much else. */
const PATIENCE = 30_000

const { waitFor } = vi
vi.waitFor = (check, options) =>
  waitFor(check, typeof options === 'number' ? options : { timeout: PATIENCE, ...options })

const TWO_FRAMES = 40
// Tests may have put a clock of their own in its place.
const wait = globalThis.setTimeout

// What waits for the next frame still finds its page.
afterAll(() => new Promise((done) => wait(done, TWO_FRAMES)))
