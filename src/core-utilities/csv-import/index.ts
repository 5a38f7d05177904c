import angular from 'angular'
import { mapInSlices } from '~/core-utilities/map-in-slices'
import { readNumber } from '~/core-utilities/read-number'
import { toColumnName } from '~/platform/csv'
import { readDate } from './read-date'

/** What is known of a column. Whatever has no type is a text. */
export interface CsvColumn {
  type?: 'string' | 'email' | 'number' | 'boolean' | 'date'
  /** The texts that it may have. */
  inList?: readonly string[]
  /** Names the column that says whether the time of a date counts. */
  timeFlag?: string
  /** Its header is accepted, and its cells are dropped. */
  excluded?: boolean
}

/** The rows of a file, the first with its headers, and what is wrong with them. */
interface CsvRows {
  data: string[][]
  errors: string[]
}

type CsvValue = string | number | boolean | null

/** A row by column name; `num` counts the rows from the headers on. */
export type CsvRecord = { num: number } & Record<string, CsvValue>

const NO_DATE = '-'
const TOO_FEW_ROWS =
  'Found less than 2 rows of data. Please include the headers and at least one item to create.'

const parseNumber = (text?: string | null) => readNumber(text ?? '')

const parseDate = (text?: string | null, isTimed?: boolean) =>
  text === NO_DATE ? text : readDate(text ?? '', isTimed)

/** Whoever writes a time means it. Midnight may be what a spreadsheet has added to a day. */
const hasTime = (text: string) => text.includes(':') && parseDate(text) === parseDate(text, true)

const parseBoolean = (value: unknown) => value === true || String(value).toLowerCase() === 'true'

const readAs = { number: parseNumber, boolean: parseBoolean }

const isEqual = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

function readCell(
  text: string,
  { type = 'string', inList }: CsvColumn,
  isTimed?: boolean,
): CsvValue {
  if (type === 'string') return inList?.find((allowed) => isEqual(allowed, text)) ?? text
  if (type === 'email' || text === '') return text
  return type === 'date' ? parseDate(text, isTimed) : readAs[type](text)
}

function findFault(name: string, text: string, { type = 'string', inList }: CsvColumn) {
  if (type === 'email' && !text.includes('@')) return `${name} must be a valid email address`
  if (type !== 'string' || !inList || inList.some((allowed) => isEqual(allowed, text))) return
  return `${name} must be one of ${inList.join()}`
}

export const CsvImportService = {
  parseNumber,
  parseDate,
  parseBoolean,

  /**
   * Turns rows into records, by a table of the columns that they may have. Gives none when something is
   * wrong; `errors` says what.
   */
  async mapWithHeaders(
    parsed: CsvRows,
    columns: Record<string, CsvColumn>,
  ): Promise<CsvRecord[] | undefined> {
    if (parsed.errors.length) return
    const [headers = [], ...rows] = parsed.data
    const known = headers.map(toColumnName)
    parsed.errors = rows.length
      ? headers
          .filter((_, index) => !Object.hasOwn(columns, known[index] ?? ''))
          .map((header) => `Found invalid header "${header}". Please correct or remove it.`)
      : [TOO_FEW_ROWS]
    if (parsed.errors.length) return

    const records = await mapInSlices(rows, (cells, index) => {
      const record: CsvRecord = { num: index + 2 }
      const impliedFlags: Record<string, true> = {}
      for (const [place, name] of known.entries()) {
        const [column = {}, text] = [columns[name], cells[place]?.trim()]
        if (text === undefined || column.excluded) continue
        const fault = findFault(name, text, column)
        if (fault) parsed.errors.push(fault)
        const flag = cells[known.indexOf(column.timeFlag ?? '')]?.trim()
        record[name] = readCell(text, column, flag ? parseBoolean(flag) : undefined)
        if (column.timeFlag && !flag && hasTime(text)) impliedFlags[column.timeFlag] = true
      }
      return Object.assign(record, impliedFlags)
    })
    parsed.errors.splice(1)
    return parsed.errors.length ? undefined : records
  },
}

declare module '~/platform/services' {
  interface Services {
    CsvImportService: typeof CsvImportService
  }
}

export const csvImportModule = angular
  .module('app.core-utilities.csv-imports-exports', [])
  .constant('CsvImportService', CsvImportService).name
