import type { IndexedStore } from '~/platform/indexed-store'
import { asyncStorage } from './indexed-stores'
import { type PageStorage, pageStorage } from './page-storage'

declare module '~/platform/services' {
  interface Services {
    authCacheService: AuthCacheService
  }
}

interface LocalOutcome {
  value?: unknown
  error?: unknown
}

/**
 * Keeps each value twice, in local storage and in the indexed store, so that one of them may fail.
 * Local storage wins whenever it holds something; it is written before the call returns.
 */
export class AuthCacheService {
  static readonly SERVICE_NAME = 'authCacheService'

  constructor(
    private readonly local: PageStorage | null,
    private readonly indexed: IndexedStore,
  ) {}

  async getItem<Value>(key: string): Promise<Value | null> {
    const { value = null, error } = this.readLocal(key)
    if (value !== null && !error) return value as Value
    try {
      const indexed = await this.indexed.getItem<Value>(key)
      return value === null ? indexed : (value as Value)
    } catch (indexedError) {
      if (error) throw error
      if (value === null) throw indexedError
      return value as Value
    }
  }

  /**
   * The two copies apart. A browser takes its time to write local storage to the disk: once a device
   * has gone down, that copy may be older than the other one.
   */
  getCopies<Value>(key: string): { local: Value | null; indexed: Promise<Value | null> } {
    const { value = null, error } = this.readLocal(key)
    return { local: error ? null : (value as Value), indexed: this.indexed.getItem<Value>(key) }
  }

  setItem(key: string, value: unknown) {
    return this.setItems({ [key]: value })
  }

  /**
   * In their order: where one finds no room in the indexed store, none after it gets there. Gives the
   * failure of the indexed store where only local storage has them: until that reaches the disk, a phone
   * that goes down loses them.
   */
  async setItems(values: Readonly<Record<string, unknown>>): Promise<unknown> {
    const entries = Object.entries(values)
    const outcome = this.changeLocal((local) => {
      for (const [key, value] of entries) local.setItem(key, JSON.stringify(value ?? null))
    })
    const former: (readonly [key: string, text: string | null])[] = []
    if (outcome.error)
      this.changeLocal((local) => {
        for (const [key] of entries) former.push([key, local.getItem(key)])
      })
    const storeAll = async () => {
      for (const [key, value] of entries) await this.indexed.setItem(key, value)
    }
    const failure = await this.settle(storeAll(), outcome)
    // What local storage had no room for must not be outlived there by the value before it.
    this.changeLocal((local) => {
      // There may have been room for a later one.
      for (const [key, text] of former) if (local.getItem(key) === text) local.removeItem(key)
    })
    return failure
  }

  async removeItem(key: string) {
    const outcome = this.changeLocal((local) => local.removeItem(key))
    await this.settle(this.indexed.removeItem(key), outcome)
  }

  private readLocal(key: string): LocalOutcome {
    let value: unknown
    try {
      value = this.local?.getItem(key)
      return { value: JSON.parse((value as string | null | undefined) ?? 'null') }
    } catch (error) {
      return { value, error }
    }
  }

  private changeLocal(change: (local: PageStorage) => void): LocalOutcome {
    try {
      if (this.local) change(this.local)
      return {}
    } catch (error) {
      return { error }
    }
  }

  /** One good copy is enough. Gives why the indexed store has none. */
  private async settle(change: Promise<unknown>, { error }: LocalOutcome): Promise<unknown> {
    try {
      await change
      return null
    } catch (indexedError) {
      if (error) throw error
      if (!this.local) throw indexedError
      return indexedError
    }
  }
}

export const authCacheService = new AuthCacheService(pageStorage, asyncStorage)
