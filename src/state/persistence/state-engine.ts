import { onPageHide } from '~/core-utilities/page-life'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import {
  areDeviceWritesStopped,
  asyncStorage,
  memberKey,
  noteStored,
  noteUnstored,
} from '~/core-utilities/storage'
import { applyChange, createEngine, type StoredChange, type StoredState } from './engine'
import { mergeStored } from './merge-stored'
import { stateVersionProp, toPresentState } from './state-version'

/** The names that lead from the root state to one of its parts. */
export type StatePath = readonly string[]

const getKey = (userId: string) => memberKey(userId, 'state')

/** Where earlier versions keep the state, whosever it is: one may still run in another tab. */
const FORMER_KEY = 'persisted-state'

/** Adds what only the former state has. */
async function joinFormerState(owner: string) {
  const former = await createEngine(FORMER_KEY).load()
  if (Object.keys(former).length === 0) return
  const engine = createEngine(getKey(owner))
  const before = await engine.load()
  const after = mergeStored(toPresentState(former), {}, toPresentState(before))
  await engine.change({ before, after: after as StoredState })
  await asyncStorage.removeItem(FORMER_KEY)
}

export const readStoredState = async (userId: string) =>
  toPresentState(await createEngine(getKey(userId)).load())

/** Whether the device still has something of a member who has not logged out. */
export const hasStoredState = async (userId: string) =>
  (await asyncStorage.getGroup(getKey(userId))).length > 0

/** Of the unsent work, as the device knows it. */
const PART = 'state'

/** In ms. The first of many changes is written at once, as a phone may die at any moment. */
const WRITE_PAUSE = 300

const readPath = (state: object, path: StatePath) =>
  path.reduce<unknown>((part, name) => (part as StoredState | undefined)?.[name], state)

function buildRecord(paths: readonly StatePath[], values: readonly unknown[]) {
  const record: StoredState = {}
  paths.forEach((path, index) => {
    if (values[index] === undefined) return
    const names = [...path]
    const last = names.pop() as string
    const parent = names.reduce((part, name) => {
      part[name] ??= {}
      return part[name] as StoredState
    }, record)
    parent[last] = values[index]
  })
  return record
}

interface PendingSave {
  values: unknown[]
  settle(isSaved: boolean | Promise<boolean>): void
}

/**
 * Keeps the given parts of the root state on the device, together with the state's version: for each
 * member apart, and for all tabs in one record.
 */
export function buildStateEngine(
  whitelist: readonly StatePath[],
  findOwner: () => Promise<string | null>,
) {
  const paths = [...whitelist, [stateVersionProp]]
  const readAll = (state: object) => paths.map((path) => readPath(state, path))
  let owner: string | null = null
  /** What the device has, as far as this tab knows. */
  let stored: StoredState = {}
  /** On their way there. */
  const changes = new Set<StoredChange>()
  let latest: unknown[] = []
  let pending: PendingSave | null = null
  /** Since the last save. The next one writes in any case, and tells those who wait for it. */
  let hasFailed = false
  let timer: ReturnType<typeof setTimeout> | undefined
  let writing: Promise<unknown> | undefined
  let lastWrite = 0

  /** What is taken back while its write is on its way must be written, too. */
  const getKnown = () => [...changes].reduce(applyChange, stored)

  const postpone = () => {
    hasFailed = true
    pending ??= { values: latest, settle() {} }
  }

  const write = async (values: unknown[]) => {
    if (areDeviceWritesStopped()) {
      postpone()
      throw new Error('The device is being wiped')
    }
    const change = { before: getKnown(), after: buildRecord(paths, values) }
    changes.add(change)
    try {
      await createEngine(getKey(owner as string)).change(change)
      stored = applyChange(stored, change)
      // Otherwise one beside it may have failed, and the next brings both.
      if (!pending) noteStored(PART)
      return true
    } catch (error) {
      postpone()
      noteUnstored(PART, error, flush)
      throw error
    } finally {
      changes.delete(change)
    }
  }

  const flush = () => {
    clearTimeout(timer)
    timer = undefined
    if (!pending) return
    const { values, settle } = pending
    pending = null
    lastWrite = performance.now()
    const written = write(values)
    writing = Promise.allSettled([writing, written]).then(() => {})
    settle(written)
  }
  onPageHide(flush)

  return {
    /** Of the member whose device it is. Tries twice, as not every failure lasts. */
    async load() {
      owner = await findOwner()
      if (!owner) return {}
      await joinFormerState(owner).catch(() => {})
      const engine = createEngine(getKey(owner))
      stored = await engine.load().catch(() => engine.load())
      return toPresentState(stored)
    },

    /** The stored parts of the state, with what other tabs have changed. */
    async merge(getState: () => object) {
      await writing
      const before = getKnown()
      const after = owner ? await createEngine(getKey(owner)).load() : {}
      // As it is by now: its member goes on meanwhile.
      return applyChange(buildRecord(paths, readAll(getState())), { before, after })
    },

    /** Resolves with whether the state was written: a later save takes the place of this one. */
    save(state: object) {
      owner ??= getSignedInUserId()
      if (!owner) return Promise.resolve(false)
      const values = readAll(state)
      if (!hasFailed && values.every((value, index) => value === latest[index]))
        return Promise.resolve(false)
      hasFailed = false
      latest = values
      pending?.settle(false)
      timer ??= setTimeout(flush, lastWrite + WRITE_PAUSE - performance.now())
      const saved = new Promise<boolean>((settle) => {
        pending = { values, settle }
      })
      // What a page gives away as it goes, such as a text that was not sent.
      if (document.visibilityState === 'hidden') flush()
      return saved
    },
  }
}

export type StateEngine = ReturnType<typeof buildStateEngine>
