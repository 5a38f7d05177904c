/*
 * Pins the order that `naturalCompare` gives to pairs of texts, and one sort of records by a date
 * property through `sortByProperty`. A table covers ascending order, one rule per row; single
 * tests cover the descending default, ignored case, and a very long name.
 */
import { describe, expect, it } from 'vitest'
import { naturalCompare, sortByProperty } from '.'

const BEFORE = -1
const EQUAL = 0

describe('naturalCompare', () => {
  // Zeros explain two rows: "007" stays text, so it is compared with "7" as text, while the "0" of
  // "a0" equals the 0 that stands in for the chunk "a" lacks.
  it.each([
    ['numbers by value', 'file9', 'file10', BEFORE],
    ['a missing part like 0', 'file', 'file2', BEFORE],
    ['a missing part like 0', 'a', 'a0', EQUAL],
    ['numbers before words', '10file', 'file', BEFORE],
    ['numbers before words', 'item 5', 'item x', BEFORE],
    ['leading zeros as text', '007', '7', BEFORE],
    ['a whole decimal number at once', '1.5', '1.25', 1],
    ['a whole negative number at once', -12, -3, BEFORE],
    ['texts without the blanks around them', ' a', 'a ', EQUAL],
    ['capital letters first', 'Zebra', 'apple', BEFORE],
    ['null as a word', null, 'zero', BEFORE],
    ['words against a hexadecimal number as 0', 'abc', '0x10', BEFORE],
    ['a hexadecimal number before words', '0x10', 'abc', BEFORE],
    ['hexadecimal numbers by value', '0x9', '0x10', BEFORE],
    ['dates by time', '12/31/2019', '01/02/2020', BEFORE],
    ['dates in words by time', 'Tue, December 31, 2019', 'Fri, May 1, 2020', BEFORE],
    ['dates with a time by time', '2 May 2020 10:30', '1 June 2020 9:15', BEFORE],
    ['dates that cannot be read by their parts', '99/99/2020', '99/98/2021', 1],
  ])('ranks %s: %j and %j', (_, a, b, expected) => {
    expect(naturalCompare(a, b, true)).toBe(expected)
  })

  it('sorts descending unless asked otherwise, and ignores case when asked to', () => {
    // Ascending this pair gives 1; the default turns the sign round.
    expect(naturalCompare('file10', 'file9')).toBe(-1)
    expect(naturalCompare('file10', 'file9', false)).toBe(-1)
    expect(naturalCompare('Alpha', 'alpha', true, true)).toBe(0)
  })

  it('answers at once for a long name that only looks like the begin of a date', () => {
    // One that grows faster than the name would never end.
    const name = 'roof inspection of block '.repeat(40_000)
    // A million characters fit the date pattern's `[\w ]`, so a pattern that backtracks badly
    // would hang here.
    expect(naturalCompare(`${name}1`, `${name}2`, true)).toBe(BEFORE)
  })

  it('orders records by their dates', () => {
    // June 1969 lies before the epoch: its negative time must still rank first.
    const records = [2020, 1969, 2001].map((year) => ({ due: new Date(year, 5) }))
    const years = records.sort(sortByProperty('due', true)).map(({ due }) => due.getFullYear())
    expect(years).toEqual([1969, 2001, 2020])
  })
})
