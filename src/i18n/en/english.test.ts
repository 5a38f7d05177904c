/*
 * Checks the merged English texts as data: that they format, that keys are unique, and that
 * families of keys keep to their pattern. Most checks filter the keys down to the offending ones
 * and compare with an empty list, so a failure names the keys to mend. Two checks read the folder
 * or other sources through `import.meta.glob`, so new files that fit the patterns are covered
 * without a change here.
 */
import { expect, test } from 'vitest'
import { formatMessage } from '~/platform/translation/message-format'
import { english } from '.'
import { signInTexts } from './sign-in-texts'

/**
 * Typed by plain strings, so that keys which are put together or cut at run time can be looked up.
 */
const texts: Record<string, string> = english
const keys = Object.keys(texts)

/** Formats a text and tells which parameters it asked for; each gets a number of its own. */
function format(key: string) {
  const asked = new Map<string, number>()
  // The proxy answers to whatever parameter name the formatter reads, so no list of parameters per
  // text is needed.
  const params = new Proxy(
    {},
    {
      get(_, name) {
        // The first name gets 101, the second 102, and a name that is asked for again keeps its
        // number. By English plural rules these numbers take the "other" branch, where `#` prints
        // the number.
        if (!asked.has(String(name))) asked.set(String(name), 101 + asked.size)
        return asked.get(String(name))
      },
    },
  )
  return { text: formatMessage(texts[key] ?? '', params), asked }
}

test('every text compiles and shows each of its parameters', () => {
  const broken = keys.filter((key) => {
    // A text is broken if it comes out empty, still shows a brace, or lacks the number of a
    // parameter it asked for. The last case catches a plural whose "other" branch forgets the `#`.
    const { text, asked } = format(key)
    return (
      text === '' || /[{}]/.test(text) || [...asked.values()].some((n) => !text.includes(`${n}`))
    )
  })
  expect(broken).toEqual([])
})

test('no key stands in two files', () => {
  // The index and the sign-in texts are left out because they only merge other files, which would
  // count those keys twice.
  const files = import.meta.glob<Record<string, object>>(
    ['./*.ts', '!./index.ts', '!./sign-in-texts.ts', '!./*.test.ts'],
    {
      eager: true,
    },
  )
  // A key in two files is listed twice here but once in `keys`, so the sorted lists differ. They
  // also differ when a file is not spread into `english`.
  const all = Object.values(files).flatMap((file) => Object.values(file).flatMap(Object.keys))
  expect(all.toSorted()).toEqual(keys.toSorted())
})

test('the sign-in page finds its texts without those that load later', () => {
  // With `?raw` the sources arrive as strings and are searched, not run.
  const sources = import.meta.glob<string>(
    [
      '/src/auth/{components,store}/*.{ts,tsx}',
      '/src/core-components/{buttons,entry/fields,overlays}/**/*.{ts,tsx}',
      '!**/*.test.*',
    ],
    { eager: true, query: '?raw', import: 'default' },
  )
  // The lookarounds leave the quotes out of the match. Quoted words that are no message keys are
  // picked up too, and drop out below because they are not in `texts`. A source without a match
  // gives null, hence the empty list.
  const used = Object.values(sources).flatMap((text) => text.match(/(?<=')[\w.-]+(?=')/g) ?? [])
  // Proves that the patterns found sources at all; with an empty list the next check would pass
  // without testing anything.
  expect(used).toContain('auth.login.offline.message')
  expect(used.filter((key) => key in texts && !(key in signInTexts))).toEqual([])
})

test("a text for an item's own feed has a text for other feeds, and never names the item", () => {
  const own = keys.filter((key) => key.endsWith('.self'))
  // The exact count has to be changed along with the texts. It keeps the checks below from passing
  // on an empty list.
  expect(own).toHaveLength(49)
  expect(own.filter((key) => !(key.replace(/\.self$/, '') in texts))).toEqual([])
  expect(own.filter((key) => format(key).asked.has('feedTarget'))).toEqual([])
})

test('a feed text with a comment is the plain text with the comment on a second line', () => {
  const commented = keys.filter((key) => key.includes('.comment.message'))
  expect(commented).toHaveLength(30)
  // A key "x.comment.message" is held against "x.message": if that reads "Done", the commented
  // text must be "Done." followed by the comment line.
  for (const key of commented)
    expect(texts[key]).toBe(`${texts[key.replace('.comment', '')]}.\n"comment: {comment}"`)
})

// `as const` keeps the keys literal, so that `english[key]` passes the type check. The last row
// passes its parameters as an array, by position.
test.each([
  ['default.invalid.min.string.message', { min: 1 }, 'This must be at least 1 character'],
  ['default.invalid.min.string.message', { min: 5 }, 'This must be at least 5 characters'],
  ['teams.details.edit.members.expected.more.label', { moreCount: 0 }, 'And no others'],
  ['teams.details.edit.members.expected.more.label', { moreCount: 1 }, 'And 1 other'],
  ['teams.details.edit.members.expected.more.label', { moreCount: 3 }, 'And 3 others'],
  ['default.created.message', ['Task', 'Fix roof'], 'Task Fix roof created'],
] as const)('%s with %o reads "%s"', (key, params, text) => {
  expect(formatMessage(english[key], params)).toBe(text)
})
