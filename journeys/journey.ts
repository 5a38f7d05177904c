import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'

export interface Visit {
  page: Page
  server: TestServer
  /** Opens a route of the app, such as "/app/settings". */
  open: (route?: string) => Promise<void>
  /** Another member's browser, with a device storage of its own. */
  openElsewhere: (route?: string) => Promise<Page>
}

/** What a user does from end to end, in a real browser against fresh services. */
export interface Journey {
  name: string
  walk: (visit: Visit) => Promise<void>
}

/** Fails when what should have been seen was not. */
export function expectSeen(isSeen: boolean, what: string): asserts isSeen {
  if (!isSeen) throw new Error(`Expected ${what}`)
}
