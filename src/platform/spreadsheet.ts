import type { CellObject, WorkBook } from '@e965/xlsx'

/** A date as it stood on the wall: that of a clock with its time, or that of a calendar. */
export class WallTime {
  constructor(
    private readonly moment: Date,
    readonly hasTime = true,
  ) {}

  /** Days as spreadsheets count them, without any time zone. */
  get serial() {
    const { moment } = this
    const asUtc = Date.UTC(
      moment.getFullYear(),
      moment.getMonth(),
      moment.getDate(),
      moment.getHours(),
      moment.getMinutes(),
      moment.getSeconds(),
    )
    return asUtc / A_DAY + DAYS_UNTIL_1970
  }
}

const A_DAY = 24 * 3600 * 1000
const DAYS_UNTIL_1970 = 25_569

const DAY_FORMAT = 'm/d/yyyy'
const DATE_FORMAT = `${DAY_FORMAT} h:mm:ss`

/** Of a text, a cell holds no more signs; a longer one would stop the whole report. */
const LONGEST_TEXT = 32_767

/** Texts stay texts, also those that a spreadsheet would run as a formula. */
function toCell(value: unknown): CellObject | undefined {
  if (value === null || value === undefined) return undefined
  if (value instanceof WallTime)
    return { t: 'n', v: value.serial, z: value.hasTime ? DATE_FORMAT : DAY_FORMAT }
  if (typeof value === 'number') return { t: 'n', v: value }
  if (typeof value === 'boolean') return { t: 'b', v: value }
  const text = typeof value === 'string' ? value : JSON.stringify(value)
  return { t: 's', v: text.slice(0, LONGEST_TEXT).toWellFormed() }
}

type Row = Record<string, unknown>

const toCells = (row: Row) =>
  Object.fromEntries(Object.entries(row).map(([column, value]) => [column, toCell(value)]))

/** A workbook of one sheet. Columns that only rows name come after those of the headers. */
export async function writeWorkbook(headers: readonly string[], rows: readonly Row[]) {
  const { utils, write } = await import('@e965/xlsx/dist/xlsx.mini.min.js')
  const sheet = utils.json_to_sheet(rows.map(toCells), { header: [...headers] })
  const book: WorkBook = utils.book_new()
  utils.book_append_sheet(book, sheet, 'report')
  const bytes: ArrayBuffer = write(book, { bookType: 'xlsx', type: 'array' })
  return new Blob([bytes], { type: 'application/octet-stream' })
}
