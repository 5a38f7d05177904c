/*
 * Plays the part of a browser's translator against keepTexts: texts are swapped for nested FONT
 * elements in several ways, then changed, removed, moved or preceded through the original Text
 * nodes, as a renderer that still holds them would do. The observer on the body serves the whole
 * file, so it is set up once and each case begins by replacing the body's children. Mutation
 * observers report in a microtask, which is why the steps are separated by awaited promises.
 */
import { beforeAll, expect, it } from 'vitest'
import { keepTexts } from './keep-texts'

beforeAll(keepTexts)

/** With the words left as they are. */
function buildStandIn(words: string) {
  const [outer, inner] = [document.createElement('font'), document.createElement('font')]
  inner.append(words)
  outer.append(inner)
  return outer
}

const TRANSLATIONS: Record<string, (count: Text, noun: Text) => void> = {
  'one by one': (...texts) => {
    for (const text of texts) text.replaceWith(buildStandIn(text.data))
  },
  'and then taken out': (...texts) => {
    for (const text of texts) {
      text.before(buildStandIn(text.data))
      text.remove()
    }
  },
  'as one': (count, noun) => {
    count.replaceWith(buildStandIn(count.data + noun.data))
    noun.remove()
  },
  'and back': (count, noun) => {
    const standIn = buildStandIn(noun.data)
    noun.replaceWith(standIn)
    standIn.replaceWith(noun)
    count.replaceWith(buildStandIn(count.data))
  },
  'into one language after another': (count) => {
    const first = buildStandIn(count.data)
    count.replaceWith(first)
    first.replaceWith(buildStandIn(count.data))
  },
}

/** In the ways of what draws the pages. */
const CHANGES: [string, (count: Text, host: Node) => void][] = [
  ['6 tasks', (count) => Object.assign(count, { nodeValue: '6' })],
  [' tasks', (count, host) => host.removeChild(count)],
  [' tasks5', (count, host) => host.appendChild(count)],
  ['some 5 tasks', (count, host) => host.insertBefore(new Text('some '), count)],
]

it.each(Object.entries(TRANSLATIONS))(
  'texts translated %s still change, move and go',
  async (_how, translate) => {
    for (const [result, change] of CHANGES) {
      const [count, noun] = [new Text('5'), new Text(' tasks')]
      document.body.replaceChildren(count, noun)
      translate(count, noun)
      await Promise.resolve()
      // Writing the same value still queues a characterData record, and that alone brings the text
      // back.
      count.nodeValue = '5'
      await Promise.resolve()
      // The browser goes on with what has come back.
      translate(count, noun)
      await Promise.resolve()
      change(count, document.body)
      await expect.poll(() => document.body.textContent).toBe(result)
    }
  },
)

it('what goes while a translated text moves comes back as it was', async () => {
  const [text, row] = [new Text('Tasks'), document.createElement('li')]
  document.body.replaceChildren(text, row)
  const standIn = buildStandIn(text.data)
  text.replaceWith(standIn)
  await Promise.resolve()
  document.body.append(standIn)
  row.remove()
  await Promise.resolve()
  document.body.appendChild(row)
  expect([...document.body.childNodes]).toEqual([standIn, row])
})
