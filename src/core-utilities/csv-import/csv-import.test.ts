/*
 * Runs CSV rows through `CsvImportService` and compares the records, or the complaints, that come
 * out. Headers become column names, each name is looked up in `COLUMNS`, and each cell is then
 * read by the type found there. Number and date parsing are also tried alone. Expected dates are
 * built from local parts, so the results hold in whatever zone the tests run.
 */
import { expect, it } from 'vitest'
import { type CsvColumn, CsvImportService } from '.'

const COLUMNS: Record<string, CsvColumn> = {
  task_name: { type: 'string' },
  due: { type: 'date' },
  count: { type: 'number' },
  start: { type: 'date', timeFlag: 'is_on' },
  is_on: { type: 'boolean' },
  status: { excluded: true },
  unit: { inList: ['hours', 'days'] },
  mail: { type: 'email' },
}
/**
 * `mapWithHeaders` puts a new array into `parsed.errors`, so the errors must be read from `parsed`
 * after the await, as the order of these two properties ensures.
 */
const read = async (...data: string[][]) => {
  const parsed = { data, errors: [] }
  return { records: await CsvImportService.mapWithHeaders(parsed, COLUMNS), errors: parsed.errors }
}

it('gives each row by the names and types of its columns', async () => {
  // A cell beyond the headers is ignored, while a missing one leaves its key out of the record:
  // "Rest" has no `count`, not a null one.
  const { records, errors } = await read(
    ['Task Name', 'count', 'IS_ON', 'status', 'unit'],
    [' Dig ', '12.5 kg', 'TRUE', 'done', 'HOURS', 'beyond'],
    ['', 'abc', 'yes', '', 'days'],
    ['Rest'],
  )
  expect(errors).toEqual([])
  expect(records).toEqual([
    { num: 2, task_name: 'Dig', count: 12.5, is_on: true, unit: 'hours' },
    { num: 3, task_name: '', count: null, is_on: false, unit: 'days' },
    { num: 4, task_name: 'Rest' },
  ])
})

it('takes a written time for one that counts, unless the file says otherwise', async () => {
  // Without a flag, 2:30 PM turns `is_on` true. At 00:00 the untimed reading is noon and the timed
  // one midnight; as they differ, the flag stays empty.
  const starts = ['03/15/2024 2:30 PM', '03/15/2024 00:00', '03/15/2024']
  const { records } = await read(['start', 'is_on'], ...starts.map((start) => [start, '']), [
    '03/15/2024 2:30 PM',
    'false',
  ])
  expect(records?.map(({ is_on }) => is_on)).toEqual([true, '', '', false])
})

// Unknown headers are all listed, but of faulty cells just the first is told: the mail "a" goes
// unmentioned after "moons".
it.each([
  [[['task_name']], [expect.stringContaining('Found less than 2 rows')]],
  [
    [
      ['constructor', 'task_name', 'Due '],
      ['a', 'b', 'c'],
    ],
    ['constructor', 'Due '].map(
      (header) => `Found invalid header "${header}". Please correct or remove it.`,
    ),
  ],
  [
    [
      ['mail', 'unit'],
      ['a@b', 'moons'],
      ['a', ''],
    ],
    ['unit must be one of hours,days'],
  ],
  [[['mail'], ['']], ['mail must be a valid email address']],
])('finds what is wrong with %j', async (rows, errors) => {
  expect(await read(...rows)).toEqual({ records: undefined, errors })
})

it.each([
  ['1,5', 1.5],
  ['1,500', 1500],
  ['-1,234,567 kg', -1_234_567],
  ['1,500.5', 1500.5],
  ['0,125', 0.125],
  ['1,2345', 1.2345],
  ['\u22125', -5],
  ['five', null],
])('reads %s as %d', (text, number) => expect(CsvImportService.parseNumber(text)).toBe(number))

it('takes a day for its noon where the time is not to count, and midnight only where it is', async () => {
  const days = [
    '12/31/2017',
    '12/31/2017 0:00',
    '12/31/2017 12:00 AM',
    '12/31/2017 8:00 PM',
    '-',
    '',
  ]
  const { records } = await read(
    ['start', 'is_on'],
    ...days.flatMap((day) => [
      [day, 'TRUE'],
      [day, 'false'],
    ]),
  )
  const [midnight, noon] = [new Date(2017, 11, 31), new Date(2017, 11, 31, 12)].map(Number)
  const evening = Number(new Date(2017, 11, 31, 20))
  // Two results for each day, first with the flag TRUE, then false.
  expect(records?.map(({ start }) => start)).toEqual([
    ...[noon, noon, midnight, noon, midnight, noon, evening, noon],
    ...['-', '-', '', ''],
  ])
})

it.each([
  ['12/31/2017', new Date(2017, 11, 31, 12)],
  ['12/31/2017 12:00 AM', new Date(2017, 11, 31, 12)],
  ['12-31-2017', new Date(2017, 11, 31, 12)],
  ['12/31/2017 3:30 PM', new Date(2017, 11, 31, 15, 30)],
  ['12/31/2017 12:05 am', new Date(2017, 11, 31, 0, 5)],
  ['3/5/24 14:30:00', new Date(2024, 2, 5, 14, 30)],
  ['2024-03-05T07:00', new Date(2024, 2, 5, 7)],
])('reads %s as a moment on this device', (text, date) => {
  expect(CsvImportService.parseDate(text)).toBe(date.getTime())
})

// `Date` would roll 02/30 over to March 1, so the parts are compared with what was written.
it.each(['', '15/03/2024', '02/30/2024', '03.04.2024', '03/15/2024 25:00', 'soon'])(
  'reads no date in "%s"',
  (text) => expect(CsvImportService.parseDate(text)).toBeNull(),
)
