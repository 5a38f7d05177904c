import { buildLogger } from '~/core-utilities/logger'
import { type PageStorage, pageStorage } from './page-storage'

const logger = buildLogger('storage')

/** A synchronous store of values that have a JSON form. */
export interface JsonStore {
  get<Value>(key: string): Value | null
  set(key: string, value: unknown): void
}

export const storageProvider = {
  /** Values that the device has no room for live as long as the page. */
  createStore(texts: PageStorage | null): JsonStore {
    const unsaved = new Map<string, string>()
    return {
      get(key) {
        try {
          return JSON.parse(unsaved.get(key) ?? texts?.getItem(key) ?? 'null')
        } catch (err) {
          logger.warn({ err }, `The stored value of "${key}" is damaged and counts as absent`)
          return null
        }
      },
      set(key, value) {
        const text = JSON.stringify(value ?? null)
        unsaved.delete(key)
        try {
          if (texts) return texts.setItem(key, text)
        } catch (err) {
          logger.warn({ err }, `The value of "${key}" could not be stored`)
        }
        unsaved.set(key, text)
      },
    }
  },
}

export const storage = storageProvider.createStore(pageStorage)
