import type { ParseResult, Parser } from 'papaparse'

/** What stands in a CSV file. */
export interface CsvTable {
  /** The cells of each row as they are written; the first row holds the headers. Empty lines are left out. */
  data: string[][]
  /** The line of the file on which each row begins. */
  lines: number[]
  /** What is wrong with the file itself, by line. */
  errors: string[]
}

const loadParser = async () => (await import('papaparse')).default

/** In characters: so much is read before the page has its turn again. */
const SLICE = 16 * 1024
const LINE_BREAKS = /\r\n|\r|\n/g

/** Texts that would not outlive a spreadsheet; an apostrophe keeps them as they are. */
const FRAGILE = [
  // Run as formulas; plain numbers and a lone dash are none.
  /[=@\t\r]|[+-](?![\d\s.,]*$)/,
  // Written back as other numbers: 007, 1.10, 1,5, +44, 2E3 and the longest.
  /0\d[\d.,]*$|\d+\.\d*0$|\d+,[\d.,]+$|\+[\d.,]+$|\d+[eE]\d+$|\d{12,}$/,
  // Written back as days: 1/2, 3-4.
  /\d+\/\d+$|\d+(?:-\d+){1,2}$/,
]
  .map(({ source }) => source)
  .join('|')
/** Texts that look like kept ones are kept too, to come back with their own apostrophe. */
const TO_KEEP = new RegExp(`^'*(?:${FRAGILE})`)
const KEPT = new RegExp(`^'(?='*(?:${FRAGILE}))`)

/** Without it, spreadsheets take a file for one in the device's old character set. */
const UTF_8_MARK = '\uFEFF'
/** Stands where the letters of another character set were lost. */
const LOST_LETTER = '\uFFFD'
const LETTERS_LOST =
  'Some letters can not be read. Save the file as "CSV UTF-8" and choose it again.'

/** The name by which a header is known: "Task Name" and "task_name" are one. */
export const toColumnName = (header: string) => header.toLowerCase().replace(/\s/g, '_')

const isEmpty = ([first, ...others]: string[]) => !first && !others.length

/** Reads a CSV text of any length, whatever separates its cells, without holding up the page. */
export async function readCsv(text: string): Promise<CsvTable> {
  const { parse } = await loadParser()
  const table: CsvTable = { data: [], lines: [], errors: [] }
  let line = 1
  return new Promise((resolve) => {
    parse<string[]>(text, {
      // Empty lines would mislead it.
      delimiter: (slice) => parse(slice, { preview: 10, skipEmptyLines: true }).meta.delimiter,
      chunkSize: SLICE,
      chunk({ data, errors }: ParseResult<string[]>, parser: Parser) {
        const lines = data.map((cells) => {
          const start = line
          line += 1 + (cells.join().match(LINE_BREAKS)?.length ?? 0)
          return start
        })
        data.forEach((cells, row) => {
          if (isEmpty(cells)) return
          if (cells.some((cell) => cell.includes(LOST_LETTER)))
            table.errors.push(`Line ${lines[row]}: ${LETTERS_LOST}`)
          table.data.push(cells.map((cell) => cell.replace(KEPT, '')))
          table.lines.push(lines[row] as number)
        })
        // A row that the slice cuts off is whole in the next one.
        for (const { row, message } of errors)
          if (row !== undefined && row in lines) table.errors.push(`Line ${lines[row]}: ${message}`)
        parser.pause()
        setTimeout(parser.resume)
      },
      complete: () => resolve(table),
    })
  })
}

/**
 * Writes records as a CSV text, with the keys of the first one as its header. No text can act as a
 * formula where the file is opened, or become a number; `readCsv` gives it back as it was.
 */
export async function writeCsv(records: readonly object[]) {
  const { unparse } = await loadParser()
  return records.length ? UTF_8_MARK + unparse([...records], { escapeFormulae: TO_KEEP }) : ''
}
