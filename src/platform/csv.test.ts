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
  expect([data.length, lines.at(-1), errors]).toEqual([5001, 10000, []])
  expect(data.at(-1)).toEqual(['Person 4999', 'a "b"\r\nc', '4999'])
  expect(turns).toBeGreaterThan(1)
})

it('writes no formulas, and reads its own texts back as they were', async () => {
  const record = {
    name: '=1+1',
    phone: '+44 20 7946 0000',
    tel: '+1-555',
    day: '-',
    note: '"a", b',
    quoted: "'=x",
    twice: "''-5",
  }
  const text = await writeCsv([record])
  expect(text).toContain(`"'=1+1",+44 20 7946 0000,"'+1-555",-,`)
  expect((await readCsv(text)).data).toEqual([Object.keys(record), Object.values(record)])
  expect(await writeCsv([])).toBe('')
})
