/*
 * Checks `readCsv` for line numbers, errors and long input, and then `writeCsv` by reading its
 * output back.
 */
import { expect, it } from 'vitest'
import { readCsv, writeCsv } from './csv'

it('tells on which line each row begins, whatever its cells hold', async () => {
  const text = '\uFEFFname;note\r\n\r\nAda;"two\r\nlines; one cell"\r\nBob;\r\n'
  expect(await readCsv(text)).toEqual({
    data: [
      ['name', 'note'],
      ['Ada', 'two\r\nlines; one cell'],
      ['Bob', ''],
    ],
    lines: [1, 3, 5],
    errors: [],
  })
  expect(await readCsv('')).toEqual({ data: [], lines: [], errors: [] })
  // A single column offers no separator to detect, which is no error of the text.
  expect((await readCsv('name\nAda')).errors).toEqual([])
})

it.each([
  ['name,note\nAda,x\nBob,"y\nEve,z', 'Line 3: Quoted field unterminated'],
  ['name\nR\uFFFDmi', 'Line 2: Some letters can not be read.'],
])('names the line of what is wrong with %j itself', async (text, error) => {
  expect((await readCsv(text)).errors).toEqual([expect.stringContaining(error)])
})

it('reads long files whole, and lets the page do something else meanwhile', async () => {
  const rows = Array.from(
    { length: 5000 },
    (_, index) => `"Person ${index}","a ""b""\r\nc",${index}`,
  )
  let turns = 0
  const counting = setInterval(() => void turns++)
  const { data, lines, errors } = await readCsv(['name,note,n', ...rows].join('\r\n'))
  clearInterval(counting)
  // Each record takes two lines after the header, so the last begins on 2 + 2 × 4999 = 10000.
  expect([data.length, lines.at(-1), errors]).toEqual([5001, 10000, []])
  expect(data.at(-1)).toEqual(['Person 4999', 'a "b"\r\nc', '4999'])
  // The interval ticks only if reading pauses between slices.
  expect(turns).toBeGreaterThan(1)
})

it('writes texts that no spreadsheet runs or rewrites, and reads them back as they were', async () => {
  const kept = [
    '=1+1',
    '+1-555',
    "'=x",
    "''@y",
    '007',
    '1.10',
    '1,5',
    '+44123',
    '2E3',
    '3/4',
    '1-2',
  ]
  // None of these gets an apostrophe: `''-5` already has two, but -5 is a plain number.
  const plain = ['+44 20 7946 0000', '-', '-5', "''-5", '12.5', '03/15/2027 2:30 PM', 'IP 0-1', 7]
  const text = await writeCsv([{ ...kept }, { ...plain }])
  const [, first = '', second = ''] = text.split('\r\n')
  expect(first.match(/"'/g)).toHaveLength(kept.length)
  // The header has the eleven keys of the first record, so this one of eight values ends in three
  // empty cells.
  expect(second).toBe(plain.slice(0, kept.length).concat(['', '', '']).join())
  expect((await readCsv(text)).data.slice(1)).toEqual([kept, [...plain, '', '', ''].map(String)])
  expect(await writeCsv([])).toBe('')
})
