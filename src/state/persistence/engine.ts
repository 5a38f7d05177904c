import { buildQueueIdGenerator } from '~/core-utilities/queue-id'
import { asyncStorage } from '~/core-utilities/storage'
import { mergeStored } from './merge-stored'

export type StoredState = Record<string, unknown>

/** What one tab has made of a record that others write too. */
export interface StoredChange {
  before: StoredState
  after: StoredState
}

export const applyChange = (state: StoredState, { before, after }: StoredChange) =>
  mergeStored(state, before, after) as StoredState

type Replacer = (this: unknown, key: string, value: unknown) => unknown
type Group = [key: string, text: string][]

const messageOf = (error: unknown) => {
  throw (error as Error)?.message ?? String(error)
}

const isReadable = ([, text]: Group[number]) => {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

/** Keeps a record as one JSON text under the given key; a failure rejects with its message text. */
export const createEngine = (
  key: string,
  _config?: object | null,
  replacer?: Replacer,
  reviver?: Replacer,
) => {
  const nextChangeKey = buildQueueIdGenerator(`${key}/`)
  const write = async (at: string, record: object) => {
    await asyncStorage.setItem(at, JSON.stringify(record, replacer))
  }

  /** The record first, then the changes that are not in it yet. */
  const join = (group: Group) =>
    group.reduce<StoredState>((state, [at, text]) => {
      const value = JSON.parse(text, reviver) ?? {}
      return at === key ? value : applyChange(state, value)
    }, {})

  return {
    load: (): Promise<StoredState> =>
      asyncStorage.getGroup<string>(key).then(join).catch(messageOf),

    save: (state: object): Promise<void> => write(key, state).catch(messageOf),

    /**
     * Changes the record, of which other tabs write their own parts. The change stands by itself first:
     * a page that goes has no time left to read what is stored. Fails as the device does.
     */
    async change(change: StoredChange) {
      await write(nextChangeKey(), change)
      asyncStorage
        .joinGroup<string>(key, (group) => JSON.stringify(join(group.filter(isReadable)), replacer))
        // The next load or change takes it in.
        .catch(() => {})
    },
  }
}
