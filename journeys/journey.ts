import { setTimeout as pass } from 'node:timers/promises'
import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'

/** In ms. Only what never comes takes so long, also where the machine does much else. */
export const PATIENCE = 60_000

export interface Visit {
  page: Page
  server: TestServer
  /** Opens a route of the app, such as "/app/settings". */
  open: (route?: string) => Promise<void>
  /** Another member's browser, with a device storage of its own, and a clock of its own place if one is named. */
  openElsewhere: (route?: string, timezoneId?: string) => Promise<Page>
}

/** What a user does from end to end, in a real browser against fresh services. */
export interface Journey {
  name: string
  /** Errors of its pages that belong to it, such as those of a network that it cuts. */
  provokes?: RegExp[]
  walk: (visit: Visit) => Promise<void>
}

/** What the server says of a record that has just gone, and to somebody who may not see it any more. */
export const GONE = [/^Failed to load resource: .* status of 40[134]/]

/** Fails when what should have been seen was not, though nothing is to come any more. */
export function expectSeen(isSeen: boolean, what: string): asserts isSeen {
  if (!isSeen) throw new Error(`Expected ${what}`)
}

/** Waits for what should be seen. */
export async function expectSoon(check: () => boolean | Promise<boolean>, what: string) {
  const end = Date.now() + PATIENCE
  while (!(await check())) {
    expectSeen(Date.now() < end, what)
    await pass(50)
  }
}
