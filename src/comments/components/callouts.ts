import type { Callout } from '~/comments/chat-records'

type PickedPerson = Omit<Callout, 'idx'>

/**
 * Where the picked people stand in a text. A longer name is looked for first, as a shorter one may be
 * its beginning; what has been deleted from the text is no mention any more.
 */
export function getValidCallouts(message: string, picked: readonly PickedPerson[]): Callout[] {
  const found: Callout[] = []
  const isFree = (start: number, { length }: string) =>
    found.every(({ idx, token }) => start + length <= idx || start >= idx + token.length)
  for (const person of [...picked].sort((a, b) => b.token.length - a.token.length)) {
    let idx = message.indexOf(person.token)
    while (idx >= 0 && !isFree(idx, person.token)) idx = message.indexOf(person.token, idx + 1)
    if (idx >= 0) found.push({ ...person, idx })
  }
  return found.sort((a, b) => a.idx - b.idx)
}

/** The mentions that can be set apart in a text: in their order, each where it says that it is. */
export function getShownCallouts(message: string, callouts: readonly Callout[]) {
  let end = 0
  return [...callouts]
    .sort((a, b) => a.idx - b.idx)
    .filter(({ idx, token }) => {
      if (idx < end || !message.startsWith(token, idx)) return false
      end = idx + token.length
      return true
    })
}
