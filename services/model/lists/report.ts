import { isBranch } from '../../data/value'
import { notFound } from '../service-error'
import type { ListCall } from './list-pages'
import { readListQuery } from './list-query'

interface Report {
  headers: string[]
  /** A row for each record, by column name. */
  list: Record<string, unknown>[]
}

/** All that a list's filter lets through, in the columns of its export. */
export function makeReport({ context, selector, list, parent, input }: ListCall): Report {
  const { row } = list
  if (!row) throw notFound('This list has no report.')
  const { entries } = selector.select(context, list, parent, readListQuery(input))
  const rows = entries.map(({ record }) => row(context, record, input))
  return { headers: [...new Set(rows.flatMap((cells) => Object.keys(cells)))], list: rows }
}

/** What a spreadsheet would run as a formula; an apostrophe keeps it a text. */
const FORMULA = /^(?:[=@\t\r]|[+-](?![\d\s.,]*$))/

const cell = (value: unknown) => {
  const text = (isBranch(value) ? '' : String(value ?? '')).replace(FORMULA, "'$&")
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text
}

/** Without it, spreadsheets misread all but the plainest letters. */
const UTF_8_MARK = '\uFEFF'

export const toCsv = ({ headers, list }: Report) =>
  UTF_8_MARK +
  [headers, ...list.map((row) => headers.map((header) => row[header]))]
    .map((cells) => `${cells.map(cell).join(',')}\r\n`)
    .join('')
