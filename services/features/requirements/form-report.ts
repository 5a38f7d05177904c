import { type AnswerEntry, isPlaceholder } from '../../../src/forms/fields/answer'
import type { FieldType } from '../../../src/forms/fields/field-type'
import type { FormField } from '../../../src/forms/fields/form-field'
import {
  type Branch,
  type Context,
  type Input,
  isBranch,
  type Link,
  type List,
  linkIn,
  nameOf,
  pathTo,
} from '../../model'
import { requirementsOf } from '../shared/form-versions'
import { writeDate, writeDay } from '../shared/report-dates'
import { isBegun, type Shown, showResponse } from './form-requirements'
import { isForTemplate, kindOf } from './requirement'

/** Dates and times, each in the form that was asked for. */
const patternOf = (
  { includeDate = true, includeTime = false }: FormField['options'],
  asked: Input,
) =>
  includeDate && includeTime
    ? asked.dateTimeFormat
    : includeDate
      ? asked.dateOnlyFormat
      : asked.timeOnlyFormat

const isItem = (value: unknown): value is { label: unknown } => 'label' in Object(value)

/** Answers are stored as they were sent, whatever they hold. */
const isSayable = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'

interface Held {
  value: string | number | boolean
  unit?: unknown
  high?: unknown
}

type Write<Result> = (result: Result, options: FormField['options'], asked: Input) => unknown

/** Without a value there is nothing to write. */
const held =
  (write: Write<Held>): Write<unknown> =>
  (result, ...how) => {
    const answer: Held = Object(result)
    return isSayable(answer.value) ? write(answer, ...how) : ''
  }

const value = held((answer) => answer.value)

/** How the answers to each type of question are written. */
const WRITERS: Record<FieldType, Write<unknown>> = {
  text_short: value,
  text_long: value,
  date: held((answer, options, asked) => {
    const write = options.includeTime ? writeDate : writeDay
    return write(answer.value, patternOf(options, asked), asked.tz)
  }),
  duration: held(({ value, unit }) => (isSayable(unit) ? `${value} ${unit}` : value)),
  scale: held(({ value, high }) => (isSayable(high) ? `${value} - ${high}` : value)),
  list: (result) =>
    [result]
      .flat()
      .filter(isItem)
      .map(({ label }) => label)
      .filter(isSayable)
      .join(', '),
  location: value,
  file: value,
  reference_link: value,
}

/** An answer as one cell; what can't be told in words stays empty. */
const toCell = ({ type, options }: FormField, entry: AnswerEntry | null, asked: Input) =>
  entry && !isPlaceholder(entry) ? WRITERS[type](entry.result, options, asked) : ''

/** By the titles of the questions, which may repeat each other or name another column. */
function toCells({ fields, responses }: Shown, taken: object, asked: Input) {
  const cells = new Map<string, unknown>()
  const counts = new Map<string, number>()
  const isTaken = (title: string) => Object.hasOwn(taken, title) || cells.has(title)
  fields.forEach((field, at) => {
    let { title } = field
    let count = counts.get(title) ?? 1
    while (isTaken(title)) title = `${field.title} (${++count})`
    counts.set(field.title, count)
    cells.set(title, toCell(field, responses[at] ?? null, asked))
  })
  return Object.fromEntries(cells)
}

function toRow(context: Context, requirement: Branch, asked: Input) {
  // That of an asset also names the task of the template that it was made from.
  const task = linkIn(requirement, 'assetTask') ?? linkIn(requirement, 'task')
  const record = task && context.store.read(pathTo(task))
  const name = (link: Link | null) => (link && nameOf(context, link)) || ''
  const place = {
    Project: name(linkIn(requirement, 'prj', 'projects')),
    Asset: name(linkIn(record, 'ast', 'assets')),
    Task: name(task) || name(linkIn(record, 'task')),
    Requirement: requirement.name,
    Status: requirement.status,
  }
  const response = showResponse(context, requirement)
  if (response && !isBegun(requirement)) response.responses = []
  return { ...place, ...(response && toCells(response, place, asked)) }
}

/** What members answered to a form where tasks asked for it, with a column for each question. */
export const formReport: List = {
  path: 'forms/:parent/requirement-responses',
  entries: (context, form) =>
    requirementsOf(context.store, form).filter((link) => {
      const requirement = context.store.read(pathTo(link))
      return isBranch(requirement) && !isForTemplate(context, requirement, kindOf(link.collection))
    }),
  isReport: true,
  row: toRow,
}
