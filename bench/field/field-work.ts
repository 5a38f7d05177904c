import type { Page } from 'playwright-core'
import { logIn } from '../../journeys/log-in'
import type { TestServer } from '../../services/test-server'
import type { UnsentWork } from '../../src/state/unsent/unsent-work'
import { launchBrowser } from '../browser'
import { FailingStorage } from './failing-storage'
import { between, inventFault, inventPictures, pause, pick } from './invent'
import type { Phone } from './phone'
import { APPROVED_SOON } from './places'
import type { Device, Work } from './work'

/** They share the phone; the first one sits at the desk, too. */
const MEMBERS = ['jonah.whitfield@example.com', 'priya.nair@example.com'] as const
/** How long the phone's app lives at a time, in ms. */
const SHORTEST_LIFE = 2000
const LONGEST_LIFE = 8000
/** What a member enters is safe once they have seen that it was taken. */
const MOMENT = 500
/** A browser may keep what a page stores from the disk for so long. */
const LONGEST_COMMIT = 6000
/** In ms, on a bad line. By then the page before has tried once more to send what waits there. */
const SLOW_PAGE = 6000
/** So often nothing was on its way when nothing more comes. */
const QUIET = 4
/** Without one piece of work less. */
const LONGEST_PAUSE = 3 * 60_000

/** The one reason that still stands when all else works again. */
const APPROVED = 'requirements.files.upload.approved.message'

const listUnsent = async (pages: readonly Page[]) =>
  (await Promise.all(pages.map((page) => page.evaluate(() => window.hands.listUnsent())))).flat()

/** A day in the field with a phone, and at a desk with two tabs of a browser. */
export class FieldWork {
  private holder: string = MEMBERS[0]
  private readonly storage = new FailingStorage()
  private readonly entered: { id: string; work: Work; device: Device }[] = []

  constructor(
    private readonly server: TestServer,
    private readonly phone: Phone,
    private readonly works: readonly Work[],
  ) {}

  /** Gives what was lost, damaged or doubled, or left something behind. */
  async run(phoneUrl: string, deskUrl: string) {
    const { server, phone } = this
    const browser = await launchBrowser()
    try {
      const first = await phone.open(phoneUrl)
      await logIn(first, this.holder)
      await first.evaluate((seen) => window.hands.seePictures(seen), inventPictures())
      await pause(LONGEST_COMMIT)
      await phone.die()
      const desk = await browser.newContext()
      const tabs = [await desk.newPage(), await desk.newPage()]
      for (const [index, tab] of tabs.entries()) {
        await tab.goto(deskUrl)
        if (index === 0) await logIn(tab, MEMBERS[0])
        await tab.locator('.MainMenu').waitFor({ state: 'attached' })
        await tab.addScriptTag({ url: '/hands.js' })
      }
      await Promise.all([this.carryPhone(phoneUrl), this.sitAtDesk(tabs), this.approve()])

      server.clearFaults()
      phone.isFull = false
      phone.isPageFull = false
      const page = await this.openPhone(phoneUrl)
      const lost = this.findLost(await this.finishAll(tabs, page))
      this.setStatus('in_progress')
      return [...lost, ...this.findLeft(await this.finishAll(tabs, page))]
    } finally {
      await browser.close()
    }
  }

  /** What is still to be entered on a device. */
  private listOpen(device: Device) {
    const count = (work: Work) =>
      this.entered.filter((one) => one.work === work && one.device === device).length
    return this.works.filter((work) => count(work) < work.total)
  }

  /** The app signs in by itself. */
  private async openPhone(url: string) {
    const page = await this.phone.open(url)
    await page.locator('.MainMenu').waitFor({ state: 'attached' })
    // Whoever signs in next would type into the form that leaves.
    await page.locator('input[type=password]').waitFor({ state: 'detached' })
    return page
  }

  private async carryPhone(url: string) {
    while (this.listOpen('phone').length > 0) {
      // In between, the app keeps again what it had to give up for that.
      this.phone.isPageFull = !this.phone.isPageFull && Math.random() < 0.7
      const page = await this.openPhone(url)
      await this.work(page, 'phone')
      await this.storage.recover(page)
      if (Math.random() < 0.3) {
        // In the middle of it: what is on its way stays with its member.
        await this.handOver(page, pick(MEMBERS))
        await this.work(page, 'phone')
        await this.storage.recover(page)
      }
      if (!this.phone.isPageFull)
        await page.evaluate((seen) => window.hands.seePictures(seen), inventPictures())
      await pause(MOMENT)
      const unsent = await listUnsent([page])
      const { length } = this.entered
      const room = this.phone.isPageFull ? ', which is full' : ''
      console.log(
        `${length} things entered, ${unsent.length} wait on the phone${room}; its battery dies`,
      )
      await this.phone.die()
    }
  }

  /** The session runs out, and whoever has the phone signs in. */
  private async handOver(page: Page, member: string) {
    if (member === this.holder) return
    await page.evaluate(() => window.hands.expireSession())
    // The former member's page stays until the next one has come.
    this.server.addFault({ path: new URL(page.url()).pathname, delay: SLOW_PAGE })
    const loaded = page.waitForEvent('load')
    await logIn(page, member)
    await loaded
    this.holder = member
    await pause(LONGEST_COMMIT)
  }

  private async sitAtDesk(tabs: readonly Page[]) {
    while (this.listOpen('desk').length > 0) await this.work(pick(tabs), 'desk')
  }

  /** The office accepts work while more of it is on its way. */
  private async approve() {
    const total = this.works.reduce((sum, work) => sum + work.total, 0)
    while (this.entered.length < total) await pause(MOMENT)
    this.setStatus('approved')
  }

  private setStatus(status: string) {
    const id = this.server.idOf('file-requirements', APPROVED_SOON)
    this.server.write({ [`file-requirements/${id}/status`]: status })
  }

  /** For a while, with all that goes wrong in the field. */
  private async work(page: Page, device: Device) {
    const { server, phone, works, entered } = this
    const end = Date.now() + between(SHORTEST_LIFE, LONGEST_LIFE)
    const enterSeveral = async () => {
      for (let left = between(1, 8); left > 0; left -= 1) {
        const work = pick(this.listOpen(device))
        const ids = (await work?.enter(page, device)) ?? []
        entered.push(...ids.map((id) => ({ id, work, device })))
      }
    }
    const loseNetwork = async () => {
      await page.context().setOffline(true)
      server.dropSockets()
      await pause(between(200, 2000))
      await page.context().setOffline(false)
    }
    const breakServer = async () => {
      for (let left = between(1, 5); left > 0; left -= 1)
        server.addFault(inventFault(pick(works.flatMap(({ calls }) => calls))))
    }
    const fillPhone = async () => {
      phone.isFull = Math.random() < 0.2
    }
    const retry = () => page.evaluate(() => window.hands.retry())
    const acts = [enterSeveral, enterSeveral, breakServer, breakServer, retry, loseNetwork]
    if (device === 'phone')
      acts.push(
        fillPhone,
        () => phone.setClock(page),
        () => this.storage.fail(page),
      )
    while (Date.now() < end && this.listOpen(device).length > 0) {
      await pick(acts)()
      await pause(between(0, 300))
    }
  }

  /** Gives what is left on the devices. The phone shows its members only what is theirs. */
  private async finishAll(tabs: readonly Page[], page: Page) {
    const left: UnsentWork[] = []
    for (const member of MEMBERS) {
      await this.handOver(page, member)
      left.push(...(await this.finish([...tabs, page])))
    }
    return left
  }

  /** Goes on, as members do, until only the office stands in the way. */
  private async finish(pages: readonly Page[]) {
    let end = Date.now() + LONGEST_PAUSE
    let least = Number.POSITIVE_INFINITY
    let hasTried = false
    for (let quiet = 0; quiet < QUIET && Date.now() < end; quiet += 1) {
      const unsent = await listUnsent(pages)
      if (!unsent.every(({ refusal }) => refusal === APPROVED)) quiet = 0
      // What moves as they begin may end before they have tried the rest.
      if ((quiet === 0 || !hasTried) && !unsent.some(({ status }) => status === 'moving')) {
        for (const page of pages) await page.evaluate(() => window.hands.retry())
        hasTried = true
      }
      if (unsent.length < least) end = Date.now() + LONGEST_PAUSE
      least = Math.min(least, unsent.length)
      await pause(1000)
    }
    return listUnsent(pages)
  }

  /** Each thing is on the server, or still on its device with the one reason that there is. */
  private findLost(left: readonly UnsentWork[]) {
    const unsent = new Map(left.map(({ id, refusal }) => [id, refusal]))
    console.log(`${unsent.size} came too late`)
    return this.entered
      .filter(({ id, work }) => !work.isOnServer(id) && unsent.get(id) !== APPROVED)
      .map(({ id, work, device }) => `The ${device} has lost ${id} of its ${work.name}`)
  }

  private findLeft(left: readonly UnsentWork[]) {
    const missing = this.entered.filter(({ id, work }) => !work.isOnServer(id))
    return [
      ...left.map(({ kind, id, refusal }) => `${kind} ${id} stays on its device: ${refusal}`),
      ...missing.map(({ id, work }) => `${work.name}: ${id} never came`),
      ...this.works.flatMap((work) => [...work.findFaults()]),
    ]
  }
}
