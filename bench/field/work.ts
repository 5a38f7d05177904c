import type { Page } from 'playwright-core'

/** The desk has two tabs of a browser. */
export type Device = 'phone' | 'desk'

/**
 * One kind of what members enter in the field. A new kind is a file beside `photos.ts`, what hands do
 * for it in `hands.ts`, and its name in the list of `index.ts`.
 */
export interface Work {
  /** In the plural. */
  name: string
  /** How many are entered on each device. */
  total: number
  /** The starts of the paths that carry it to the server: each fails in every way. */
  calls: readonly string[]
  /** Enters one or several as a member does. Gives the ids of what the device took, as `UnsentWork` has them. */
  enter(page: Page, device: Device): Promise<string[]>
  isOnServer(id: string): boolean
  /** What is wrong with that on the server: something damaged, there twice, or left behind. */
  findFaults(): Iterable<string>
}
