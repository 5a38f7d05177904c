import { onPageHide } from '~/core-utilities/page-life'
import { areDeviceWritesStopped, asyncStorage } from '~/core-utilities/storage'
import { createEngine, type StoredState } from './engine'
import { stateVersionProp, toPresentState } from './state-version'

/** The names that lead from the root state to one of its parts. */
export type StatePath = readonly string[]

const STORAGE_KEY = 'persisted-state'
const QUIET_PERIOD = 300
/** In a burst that does not end, the state is saved all the same. */
const LONGEST_DELAY = 2000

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
  due: number
  settle(isSaved: boolean | Promise<boolean>): void
}

/** Keeps the given parts of the root state on the device, together with the state's version. */
export function buildStateEngine(whitelist: readonly StatePath[]) {
  const engine = createEngine(STORAGE_KEY)
  const paths = [...whitelist, [stateVersionProp]]
  let latest: unknown[] = []
  let pending: PendingSave | null = null
  let timer: ReturnType<typeof setTimeout> | undefined

  const write = async (values: unknown[]) => {
    try {
      if (areDeviceWritesStopped()) throw new Error('The device is being wiped')
      await engine.save(buildRecord(paths, values))
      return true
    } catch (error) {
      // So that the next save writes again, even when nothing has changed by then.
      latest = []
      throw error
    }
  }

  const flush = () => {
    clearTimeout(timer)
    const save = pending
    pending = null
    save?.settle(write(save.values))
  }
  onPageHide(flush)

  return {
    /** Tries twice: what cannot be read now is written over by the first save. */
    load: () =>
      engine
        .load()
        .catch(() => engine.load())
        .then(toPresentState),

    canRead: () =>
      asyncStorage.getItem(STORAGE_KEY).then(
        () => true,
        () => false,
      ),

    /** Resolves with whether the state was written: a later save takes the place of this one. */
    save(state: object) {
      const values = paths.map((path) => readPath(state, path))
      if (values.every((value, index) => value === latest[index])) return Promise.resolve(false)
      latest = values
      const due = pending?.due ?? Date.now() + LONGEST_DELAY
      pending?.settle(false)
      clearTimeout(timer)
      timer = setTimeout(flush, Math.min(QUIET_PERIOD, due - Date.now()))
      return new Promise<boolean>((settle) => {
        pending = { values, due, settle }
      })
    },
  }
}

export type StateEngine = ReturnType<typeof buildStateEngine>
