import { mkdtemp } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from 'playwright-core'
import { setClock } from '../../journeys/set-clock'
import { removeProfile, spawnBrowser } from '../browser'
import { inventPhoto, pick, SEEN } from './invent'

/** In ms, on a machine that does much else. */
const PATIENCE = 120_000
const LONGEST_START = 40_000
const MOST_TRIES = 5
/** In bytes: less than what was seen takes, and more than what was entered. */
const LITTLE_ROOM = SEEN * 0.75
/** In ms: how far its clock may be ahead. */
const CLOCKS = [-26, -1, 0, 3].map((hours) => hours * 3_600_000)

/** A phone to run the app on: what lies on its disk is there whatever becomes of the app. */
export class Phone {
  /** By address. */
  readonly disk = new Map<string, Buffer>()
  /** All that the app was ever given, by every address that it had. */
  readonly shots = new Map<string, Buffer>()
  isFull = false
  /** Whether the app starts with no room left for what its page stores, unless it gives up what was seen. */
  isPageFull = false
  private clock = pick(CLOCKS)
  private photos = 0
  private profile?: string
  private kill?: () => Promise<void>

  /** What the page asks of the phone; see `cordova.ts`. */
  private readonly operations = {
    shoot: () => {
      const address = `file:///cache/${++this.photos}.jpg`
      const content = inventPhoto()
      this.disk.set(address, content)
      this.shots.set(address, content)
      return address
    },
    has: (address: string) => this.disk.has(address),
    read: (address: string) => this.disk.get(address)?.toString('base64') ?? null,
    remove: (address: string) => this.disk.delete(address),
    copy: (address: string, copy: string) => this.copy(address, copy),
    move: (address: string, copy: string) => this.copy(address, copy) && this.disk.delete(address),
  }

  private copy(address: string, copy: string) {
    const content = this.disk.get(address)
    if (!content || this.isFull) return false
    this.disk.set(copy, content)
    this.shots.set(copy, content)
    return true
  }

  /** Opens the app, as it was left. A browser that was killed may not come up at once. */
  async open(url: string) {
    for (let tries = 1; ; tries += 1)
      try {
        return await this.start(url)
      } catch (error) {
        await this.die()
        if (tries === MOST_TRIES) throw error
      }
  }

  private async start(url: string) {
    this.profile ??= await mkdtemp(join(tmpdir(), 'orlin-phone-'))
    const { program, ended, address } = await spawnBrowser(this.profile)
    const dying = new AbortController()
    this.kill = async () => {
      dying.abort()
      program.kill('SIGKILL')
      await ended
    }
    const browser = await chromium.connectOverCDP(address, { timeout: LONGEST_START })
    const [context] = browser.contexts()
    if (!context) throw new Error('The browser has no window')
    const page = context.pages()[0] ?? (await context.newPage())

    const send = async (file: string, target: string, headers: Record<string, string>) => {
      const body = this.disk.get(file)
      if (!body) return 404
      const bytes = new Uint8Array(body)
      const request = { method: 'PUT', headers, body: bytes, signal: dying.signal }
      return fetch(target, request).then(
        ({ status }) => status,
        () => 0,
      )
    }
    const operations: Record<string, (...input: never[]) => unknown> = { ...this.operations, send }
    await context.exposeFunction('askPhone', (operation: string, ...input: never[]) =>
      operations[operation]?.(...input),
    )
    page.setDefaultTimeout(PATIENCE)
    if (this.isPageFull) {
      const limit = { origin: new URL(url).origin, quotaSize: LITTLE_ROOM }
      // The browser asks for it at its start, and rarely later.
      await (await context.newCDPSession(page)).send('Storage.overrideQuotaForOrigin', limit)
    }
    await setClock(page, this.clock)
    await page.goto(url)
    return page
  }

  /** As a phone does by itself, or its member by hand. */
  async setClock(page: Page) {
    this.clock = pick(CLOCKS)
    await setClock(page, this.clock)
  }

  /** The battery is empty. */
  async die() {
    await this.kill?.()
    this.kill = undefined
  }

  async throwAway() {
    await this.die()
    if (this.profile) await removeProfile(this.profile)
  }
}
