import type { Store } from '../../data/store'

/** Long lists ask the same of each record, so answers are kept until anything is written. */
export function untilNextWrite<Answer>() {
  const memories = new WeakMap<Store, { version: number; answers: Map<string, Answer> }>()
  return (store: Store, key: string, find: (key: string) => Answer): Answer => {
    let memory = memories.get(store)
    if (memory?.version !== store.version) {
      memory = { version: store.version, answers: new Map() }
      memories.set(store, memory)
    }
    const known = memory.answers.get(key)
    if (known !== undefined) return known
    const answer = find(key)
    memory.answers.set(key, answer)
    return answer
  }
}
