import { dequal } from 'dequal'
import { combineLatest, map, type Observable } from 'rxjs'
import { isPlainRecord } from '~/core-utilities/is-record'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { Services } from '~/platform/services'
import { hasOpenEntries } from '~/state/modals/unsaved-entries'
import { readStoredState, type StoredState, takeUpStoredWork } from '~/state/persistence'
import type { RootState } from '~/state/root-state'
import { getOnline$ } from '~/state/server/online-stream'
import { pingServer } from '~/state/server/ping-actions'
import { OtherTabs } from './other-tabs'
import type { UnsentSource, UnsentWork } from './unsent-work'

/** In ms: for so long a logout waits for work that is being sent. */
const LONGEST_SENDING = 8000
/** In ms: by then a tab that was loaded anew holds its work again. */
const RELOAD_TIME = 10_000
/** So often nothing has changed when nothing more is to be expected. */
const MOST_QUIET_ANSWERS = 3

const layOver = (state: RootState, stored: StoredState) => {
  const slices = Object.entries(stored).filter(([, slice]) => isPlainRecord(slice))
  const known = state as unknown as Record<string, object>
  const laid = slices.map(([name, slice]) => [name, { ...known[name], ...Object(slice) }])
  return { ...state, ...Object.fromEntries(laid) } as RootState
}

const OPEN_ENTRY = { kind: 'entry', id: 'open', status: 'waiting' } as const

const nameOf = ({ kind, id }: UnsentWork) => `${kind} ${id}`

/** Several tabs may hold the same work. */
const dropTwins = (work: readonly UnsentWork[]) => [
  ...new Map(work.map((one) => [nameOf(one), one])).values(),
]

/** All that the signed-in member has entered on this device and that the server does not have yet. */
export class UnsentRegistry {
  /** Of this tab, now and after each change. */
  readonly work$: Observable<UnsentWork[]>
  private readonly otherTabs = new OtherTabs(this)

  constructor(
    private readonly store: Services['$ngRedux'],
    private readonly sources: readonly UnsentSource[],
  ) {
    this.work$ = combineLatest(sources.map(({ work$ }) => work$)).pipe(map(onlyOwn))
  }

  getAll() {
    return currentOf(this.work$)
  }

  /** With what was begun on this page, which a logout would discard. */
  getAllWithEntries(): UnsentWork[] {
    const userId = getSignedInUserId()
    const entries = hasOpenEntries() ? [{ ...OPEN_ENTRY, userId }] : []
    return [...this.getAll(), ...entries]
  }

  /** Settled when each feature has tried what can be sent now. */
  async send() {
    // Its answer is what the stored work waits for.
    this.store.dispatch(pingServer())
    await this.haveAll('send')
  }

  /**
   * Has all tabs store what only they hold, before another member gets the device. Tells whether the
   * former one has left anything.
   */
  async keep(userId: string) {
    const [elsewhere] = await Promise.all([this.otherTabs.ask('keep'), this.keepOwn()])
    const left = [elsewhere, this.getAll(), ...(await this.readLeft(userId))]
    return left.some((work) => work.length > 0)
  }

  async keepOwn() {
    await this.haveAll('keep')
  }

  /** Unless it was only loaded anew, somebody has to go on with its work. */
  async onTabLeft() {
    await new Promise((resolve) => setTimeout(resolve, RELOAD_TIME))
    await this.findAll('tell')
  }

  /** Sends what can be sent now, in all tabs, and tells what is left. */
  finish() {
    this.send()
    return this.settle(this.findAll('send'))
  }

  /** What is left once nothing moves any more. */
  findLeft() {
    return this.settle(this.findAll('tell'))
  }

  private async settle(finding: Promise<UnsentWork[]>) {
    let left = await finding
    const end = Date.now() + LONGEST_SENDING
    for (let quiet = 0; left.length > 0 && quiet < MOST_QUIET_ANSWERS; ) {
      if (Date.now() > end || !currentOf(getOnline$())) break
      const now = await this.findAll('tell')
      const isQuiet = dequal(now, left) && !now.some(({ status }) => status === 'moving')
      quiet = isQuiet ? quiet + 1 : 0
      left = now
    }
    return left
  }

  /** Only for a member who was asked. */
  async forget() {
    await this.haveAll('forget')
  }

  /** One that fails holds up nobody. */
  private async haveAll(act: 'send' | 'keep' | 'forget') {
    await Promise.allSettled(this.sources.map(async (source) => source[act]?.()))
  }

  /** Of all tabs. What closed ones have left on the device goes on here. */
  private async findAll(call: 'send' | 'tell') {
    const held = [...(await this.otherTabs.ask(call)), ...this.getAllWithEntries()]
    const names = new Set(held.map(nameOf))
    const left = (await this.findStored()).filter((one) => !names.has(nameOf(one)))
    if (left.length > 0) this.store.dispatch(takeUpStoredWork())
    return dropTwins([...left, ...held])
  }

  private async findStored() {
    const userId = getSignedInUserId()
    // What cannot be read cannot be sent either.
    return userId ? onlyOwn(await this.readLeft(userId).catch(() => [])) : []
  }

  private async readLeft(userId: string) {
    const state = layOver(this.store.getState(), await readStoredState(userId))
    return this.sources.map(({ findIn }) => findIn?.(state) ?? [])
  }
}

const onlyOwn = (works: readonly (readonly UnsentWork[])[]) =>
  works.flat().filter(({ userId }) => userId === getSignedInUserId())

declare module '~/platform/services' {
  interface Services {
    unsentWork: UnsentRegistry
  }
}
