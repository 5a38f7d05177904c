import { buildTimerCommands } from '../../src/timers/task-timer'

declare global {
  interface Window {
    /** The app's own, with the time that the app has learned. */
    buildTimerCommands: typeof buildTimerCommands
  }
}

// Becomes a part of the app: what `hands.ts` imports is another copy, which knows nothing of its page.
Object.assign(window, { buildTimerCommands })
