/**
 * Turns values into text keys: primitives by type and text, objects and functions by a number
 * given at first sight.
 */
export interface HashMap {
  /** The same text for the same value, and another for every other value. */
  hashKey(value: unknown): string
}

declare module '~/platform/services' {
  interface Services {
    HashMap: HashMap
  }
}

export const buildHashMap = (): HashMap => {
  // Held weakly, so having a number keeps no object in memory.
  const numbers = new WeakMap<object, number>()
  let count = 0

  const numberOf = (value: object) => {
    const number = numbers.get(value) ?? ++count
    numbers.set(value, number)
    return number
  }

  return {
    hashKey(value) {
      const type = value === null ? 'null' : typeof value
      const isReference = type === 'object' || type === 'function'
      return `${type}:${isReference ? numberOf(value as object) : String(value)}`
    },
  }
}
