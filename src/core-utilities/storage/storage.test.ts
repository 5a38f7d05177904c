/*
 * Tests the JSON store over local storage: values come back as they were stored, damaged text
 * reads as null, and a value outlives a failed write.
 */
import { expect, it } from 'vitest'
import { pageStorage, storage, storageProvider } from '.'

// Falsy values are included because 0 and false must not be taken for a missing entry.
it.each([{ list: [1, null] }, 'text', 0, false, null])(
  'reads %j back as it was stored',
  (value) => {
    storage.set('key', value)
    expect(storage.get('key')).toEqual(value)
  },
)

it('counts a damaged entry as absent', () => {
  localStorage.setItem('key', '{"cut off')
  expect(storage.get('key')).toBeNull()
})

it('keeps what the device has no room for as long as the page lives', () => {
  // Read on each write, so the device can fill up and empty again under the same store.
  let isFull = false
  const texts = {
    ...(pageStorage as NonNullable<typeof pageStorage>),
    setItem(key: string, text: string) {
      if (isFull) throw new DOMException('full', 'QuotaExceededError')
      localStorage.setItem(key, text)
    },
  }
  const store = storageProvider.createStore(texts)
  store.set('wizard', 'step 1')
  isFull = true
  store.set('wizard', 'step 2')
  expect(store.get('wizard')).toBe('step 2')
  isFull = false
  store.set('wizard', 'step 3')
  // A new store shares no memory with the first, so 'step 3' must have reached localStorage.
  expect(storageProvider.createStore(texts).get('wizard')).toBe('step 3')

  const withoutDevice = storageProvider.createStore(null)
  withoutDevice.set('wizard', 'step 1')
  expect(withoutDevice.get('wizard')).toBe('step 1')
})
