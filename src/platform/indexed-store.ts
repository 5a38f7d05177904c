import { type IDBPDatabase, type IDBPTransaction, type OpenDBCallbacks, openDB } from 'idb'

/** A store of values by key on the device. It takes whatever can be cloned, not only texts. */
export interface IndexedStore {
  getItem<Value>(key: string): Promise<Value | null>
  setItem<Value>(key: string, value: Value): Promise<Value>
  removeItem(key: string): Promise<void>
  clear(): Promise<void>
  keys(): Promise<string[]>
  entries<Value>(): Promise<Entry<Value>[]>
}

type Entry<Value> = [key: string, value: Value]

/** A store whose keys may have others below them, such as "notes" and "notes/7": together they are a group. */
export interface GroupedStore extends IndexedStore {
  /** In the order of their keys. */
  getGroup<Value>(key: string): Promise<Entry<Value>[]>
  /** Puts one value in the place of the group. Whatever other tabs do meanwhile comes before or after it. */
  joinGroup<Value>(key: string, join: (group: Entry<Value>[]) => Value): Promise<void>
  /** Gives the values of the group to one tab alone, and removes them. */
  takeGroup<Value>(key: string): Promise<Value[]>
}

/** In ms. A database that a sleeping tab blocks, or that is stuck in the browser, never answers. */
const LONGEST_OPENING = 5000

/** Databases that owe an answer. Nobody waits for them again until it has come. */
const silent = new Set<string>()

async function openInTime(name: string, version?: number, callbacks?: OpenDBCallbacks<unknown>) {
  const failure = new Error(`The database "${name}" does not answer`)
  if (silent.has(name)) throw failure
  const opening = openDB(name, version, callbacks)
  let timer: ReturnType<typeof setTimeout> | undefined
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => {
      silent.add(name)
      opening
        .then((late) => late.close())
        .catch(() => {})
        .finally(() => silent.delete(name))
      reject(failure)
    }, LONGEST_OPENING)
  })
  return Promise.race([opening, limit]).finally(() => clearTimeout(timer))
}

/**
 * One database with all its stores. These are asked for at different times: the database counts its
 * version up whenever it gains one, and reopens, also when another tab does so.
 */
class Database {
  readonly storeNames = new Set<string>()
  private connection: Promise<IDBPDatabase | null> = Promise.resolve(null)

  constructor(private readonly name: string) {}

  /** A connection that has the given store. */
  connect(storeName: string): Promise<IDBPDatabase> {
    this.storeNames.add(storeName)
    const connection = this.connection.then(async (current) => {
      if (current?.objectStoreNames.contains(storeName)) return current
      current?.close()
      return this.open()
    })
    this.connection = connection.catch(() => null)
    return connection
  }

  private async open(version?: number): Promise<IDBPDatabase> {
    const missingIn = (database: IDBPDatabase) =>
      [...this.storeNames].filter((name) => !database.objectStoreNames.contains(name))
    const forget = () => {
      this.connection = Promise.resolve(null)
    }
    const opening = openInTime(this.name, version, {
      upgrade(upgraded) {
        for (const name of missingIn(upgraded)) upgraded.createObjectStore(name)
      },
      blocking(_current, _next, event) {
        forget()
        ;(event.target as IDBDatabase).close()
      },
      terminated: forget,
    })
    const database = await opening.catch((error) => {
      // Another tab was quicker to add a store of its own.
      if (error.name === 'VersionError') return this.open()
      throw error
    })
    if (!missingIn(database).length) return database
    database.close()
    return this.open(database.version + 1)
  }
}

const databases = new Map<string, Database>()

function findDatabase(name: string) {
  const database = databases.get(name) ?? new Database(name)
  databases.set(name, database)
  return database
}

async function readGroup<Value>(
  { store }: IDBPTransaction<unknown, [string], IDBTransactionMode>,
  key: string,
): Promise<Entry<Value>[]> {
  const below = IDBKeyRange.bound(`${key}/`, `${key}/\uffff`)
  const [own, keys, values] = await Promise.all([
    store.get(key),
    store.getAllKeys(below),
    store.getAll(below),
  ])
  const entries = keys.map((name, index): Entry<Value> => [String(name), values[index]])
  return own === undefined ? entries : [[key, own], ...entries]
}

export function openIndexedStore(databaseName: string, storeName: string): GroupedStore {
  const connect = () => findDatabase(databaseName).connect(storeName)
  return {
    getItem: async (key) => (await (await connect()).get(storeName, key)) ?? null,
    async setItem(key, value) {
      const transaction = (await connect()).transaction(storeName, 'readwrite')
      const put = transaction.store.put(value, key)
      // Without the explicit commit, a write that begins while the page goes would be undone.
      transaction.commit()
      await Promise.all([put, transaction.done])
      return value
    },
    removeItem: async (key) => (await connect()).delete(storeName, key),
    clear: async () => (await connect()).clear(storeName),
    keys: async () => (await (await connect()).getAllKeys(storeName)).map(String),
    async entries<Value>() {
      const { store } = (await connect()).transaction(storeName)
      const [keys, values] = await Promise.all([store.getAllKeys(), store.getAll()])
      return keys.map((key, index): Entry<Value> => [String(key), values[index]])
    },
    getGroup: async (key) => readGroup((await connect()).transaction(storeName), key),
    async joinGroup<Value>(key: string, join: (group: Entry<Value>[]) => Value) {
      const transaction = (await connect()).transaction(storeName, 'readwrite')
      const group = await readGroup<Value>(transaction, key)
      // What was removed meanwhile must not come back as something empty.
      if (!group.length) return
      // First: what is refused at once would not undo the removals.
      transaction.store.put(join(group), key)
      for (const [name] of group) if (name !== key) transaction.store.delete(name)
      await transaction.done
    },
    async takeGroup<Value>(key: string) {
      const transaction = (await connect()).transaction(storeName, 'readwrite')
      const group = await readGroup<Value>(transaction, key)
      for (const [name] of group) transaction.store.delete(name)
      await transaction.done
      return group.map(([, value]) => value)
    },
  }
}

type KeyTest = (key: string) => boolean

async function emptyDatabase(name: string, isKept: KeyTest) {
  const database = await openInTime(name, undefined, { blocking: () => database.close() })
  try {
    const storeNames = [...database.objectStoreNames]
    if (!storeNames.length) return
    const transaction = database.transaction(storeNames, 'readwrite')
    for (const storeName of storeNames) {
      const store = transaction.objectStore(storeName)
      for (const key of await store.getAllKeys()) if (!isKept(String(key))) store.delete(key)
    }
    await transaction.done
  } finally {
    database.close()
  }
}

/** Empties every store of this origin, also those that only an earlier page has opened. */
export async function emptyAllIndexedStores(isKept: KeyTest) {
  if (typeof indexedDB === 'undefined') return
  const stored = (await indexedDB.databases?.()) ?? []
  const names = new Set([...databases.keys(), ...stored.flatMap(({ name }) => name ?? [])])
  await Promise.all([...names].map((name) => emptyDatabase(name, isKept)))
}
