import { findMeantDay } from '../../../src/core-utilities/dates/days'
import { type Input, invalid } from '../../model'

/** What a row can speak of. Each kind has its own columns, the name among them. */
export type Kind = 'milestone' | 'task' | 'requirement'

/** Members of a record that travel; null takes one away. */
export type Fields = Record<string, unknown>

const COLUMNS: Record<Kind, Record<string, string>> = {
  milestone: { description: 'milestone_description' },
  task: {
    description: 'task_description',
    scheduled: 'task_scheduled',
    useTime: 'task_use_time',
    duration: 'task_duration',
  },
  requirement: {
    description: 'requirement_description',
    sort: 'requirement_type',
    maximumFileCount: 'file_requirement_max',
    minimumFileCount: 'file_requirement_min',
    countIsEnforced: 'file_requirement_enforced',
  },
}

const DATE = 'task_scheduled'
/** Stands for no date. An empty cell leaves what there is. */
const NO_DATE = '-'

const UNITS = { weeks: 7 * 24 * 60, days: 24 * 60, hours: 60, minutes: 1 }

/** Minutes in the largest unit that takes them whole. */
function writeDuration(minutes: unknown) {
  if (typeof minutes !== 'number') return {}
  const [unit, size] =
    Object.entries(UNITS).find(([, length]) => minutes && minutes % length === 0) ??
    (['minutes', 1] as const)
  return { task_duration: minutes / size, task_duration_unit: unit }
}

function readDuration(number: unknown, unit: unknown) {
  const size = new Map(Object.entries(UNITS)).get(String(unit || 'minutes').toLowerCase())
  if (!size) throw invalid(`"${unit}" is not one of ${Object.keys(UNITS).join(', ')}.`)
  if (typeof number !== 'number' || number < 0) throw invalid('A task lasts 0 minutes or more.')
  return Math.round(number * size)
}

const SORTS: unknown[] = ['file', 'form']

function readSort(cell: unknown) {
  const sort = String(cell).toLowerCase()
  if (!SORTS.includes(sort))
    throw invalid(`"${cell}" is no kind of requirement: write file or form.`)
  return sort
}

/** A record's members as cells, by column. */
export const writeCells = (kind: Kind, fields: Fields) => ({
  ...Object.fromEntries(
    Object.entries(COLUMNS[kind]).map(([field, column]) => [column, fields[field] ?? '']),
  ),
  ...(kind === 'task' && writeDuration(fields.duration)),
})

/** What a row says of one thing. The app sends null for what it could not read. */
export function readCells(kind: Kind, row: Input): Fields {
  const fields: Fields = {}
  for (const [field, column] of Object.entries(COLUMNS[kind])) {
    const cell = row[column]
    if (cell === undefined || cell === '') continue
    if (cell === null && column === DATE)
      throw invalid(`"${column}" has no date such as 03/15/2024 or 03/15/2024 2:30 PM.`)
    if (cell === null) throw invalid(`"${column}" has no number.`)
    fields[field] = column === DATE && cell === NO_DATE ? null : cell
  }
  if (fields.sort) fields.sort = readSort(fields.sort)
  if (fields.duration !== undefined)
    fields.duration = readDuration(fields.duration, row.task_duration_unit)
  return fields
}

const MINUTE = 60_000

/** Spreadsheets write line breaks in their own way, and the app drops blanks around a cell. */
export const plain = (text: unknown) =>
  String(text ?? '')
    .replace(/\r\n?/g, '\n')
    .trim()

/** Files have no seconds, and a day without a time comes back as its noon, wherever that is. */
function isSameDate(held: number, said: number, useTime: boolean) {
  if (useTime) return Math.floor(held / MINUTE) === Math.floor(said / MINUTE)
  return findMeantDay(held, 0) === findMeantDay(said, 0)
}

/** What a row says of a thing that is not so yet. */
export function findChanges(held: Fields, said: Fields): Fields {
  const useTime = held.useTime === true
  const isRetimed = (said.useTime ?? useTime) !== useTime
  const isHeld = ([field, value]: [string, unknown]) => {
    const now = held[field] ?? null
    if (field === 'scheduled' && typeof now === 'number' && typeof value === 'number')
      return !isRetimed && isSameDate(now, value, useTime)
    if (typeof value === 'string') return plain(now) === plain(value)
    return now === value || (now === null && value === false)
  }
  return Object.fromEntries(Object.entries(said).filter((entry) => !isHeld(entry)))
}

export const isNothing = (fields: Fields) => Object.keys(fields).length === 0
