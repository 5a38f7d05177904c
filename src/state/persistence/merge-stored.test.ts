/*
 * Runs `mergeStored` through a table of cases, a row being its name, what is stored, this tab's
 * state before and after, and the expected result. The first rows are about records, the last ones
 * about lists.
 */
import { expect, it } from 'vitest'
import { mergeStored } from './merge-stored'

const message = (requestId: string, text = 'Hi') => ({ requestId, text })
const [one, two, three] = ['1', '2', '3'].map((id) => message(id))

// In "keeps sent", `one` is the same before and after, so its absence from the stored list stands;
// `three` is new here and is added: `[two, three]`.
it.each([
  ['adds what is new here', { a: 1 }, {}, { b: { c: 1 } }, { a: 1, b: { c: 1 } }],
  ['keeps what another tab has added', { a: 1, b: 2 }, { a: 1 }, { a: 3 }, { a: 3, b: 2 }],
  ['leaves alone what only another tab has changed', { a: 2, b: 1 }, { a: 1 }, { a: 1 }, 'stored'],
  ['removes what was removed here', { a: 2, b: 1 }, { a: 1 }, {}, { b: 1 }],
  ['keeps removed what another tab removed', { b: 1 }, { a: 1, b: 1 }, { a: 1, b: 2 }, { b: 2 }],
  [
    'brings back whole what was changed here since',
    {},
    { a: { b: 1 } },
    { a: { b: 2, c: 1 } },
    'after',
  ],
  [
    'joins what two tabs begin with',
    { a: { b: {} } },
    {},
    { a: { c: null } },
    { a: { b: {}, c: null } },
  ],
  ['merges lists by the ids of their entries', [one, two], [one], [one, three], [one, two, three]],
  ['keeps sent what another tab has sent', [two], [one, two], [one, two, three], [two, three]],
  ['takes out what was sent here', [one, two, three], [one, two], [two], [two, three]],
  ['fills a list that another tab has emptied', [], [one], [one, two], [two]],
  ['replaces other lists as a whole', ['a', 'b'], ['a'], ['c'], ['c']],
])('%s', (_name, stored, before, after, expected) => {
  // An expected text names the argument that must come back: `stored` or `after`.
  const results: Record<string, unknown> = { stored, after }
  const merged = mergeStored(stored, before, after)
  expect(merged).toEqual(typeof expected === 'string' ? results[expected] : expected)
})
