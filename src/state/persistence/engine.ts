import { asyncStorage } from '~/core-utilities/storage'

export type StoredState = Record<string, unknown>

type Replacer = (this: unknown, key: string, value: unknown) => unknown

const messageOf = (error: unknown) => {
  throw (error as Error)?.message ?? String(error)
}

/** Keeps a record as one JSON text under the given key; a failure rejects with its message text. */
export const createEngine = (
  key: string,
  _config?: object | null,
  replacer?: Replacer,
  reviver?: Replacer,
) => ({
  load: (): Promise<StoredState> =>
    asyncStorage
      .getItem<string>(key)
      .then((text) => (text ? JSON.parse(text, reviver) : null) ?? {})
      .catch(messageOf),

  save: (state: object): Promise<void> =>
    Promise.resolve()
      .then(() => asyncStorage.setItem(key, JSON.stringify(state, replacer)))
      .then(() => {}, messageOf),
})
