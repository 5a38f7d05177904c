import { type AnswerEntry, isPlaceholder } from '../../../src/forms/fields/answer'
import type { FormField } from '../../../src/forms/fields/form-field'
import {
  type Branch,
  type Context,
  type Input,
  type Link,
  type List,
  linkIn,
  linksIn,
  linkTo,
  nameOf,
  pathTo,
} from '../../model'
import { writeDate } from '../shared/report-dates'
import { showResponse } from './form-requirements'

const SORTS = ['form-requirements', 'asset-form-requirements']

/** Dates and times, each in the form that was asked for. */
const patternOf = (
  { includeDate = true, includeTime = true }: FormField['options'],
  asked: Input,
) =>
  includeDate && includeTime
    ? asked.dateTimeFormat
    : includeDate
      ? asked.dateOnlyFormat
      : asked.timeOnlyFormat

const isItem = (value: unknown): value is { label: string } => 'label' in Object(value)

/** An answer as one cell; what can't be told in words stays empty. */
function toCell({ type, options }: FormField, entry: AnswerEntry | null, asked: Input) {
  if (!entry || isPlaceholder(entry)) return ''
  const { result } = entry
  const { value, unit, high } = Object(result)
  if (type === 'list')
    return [result]
      .flat()
      .filter(isItem)
      .map(({ label }) => label)
      .join(', ')
  if (value === null || value === undefined) return ''
  if (type === 'date') return writeDate(Number(value), patternOf(options, asked), asked.tz)
  if (type === 'duration') return `${value} ${unit}`
  if (type === 'scale' && high !== undefined) return `${value} - ${high}`
  return typeof value === 'object' ? '' : value
}

function toRow(context: Context, requirement: Branch, asked: Input) {
  const task = linkIn(requirement, 'task') ?? linkIn(requirement, 'assetTask')
  const record = task && context.store.read(pathTo(task))
  const name = (link: Link | null) => (link && nameOf(context, link)) || ''
  const { fields = [], responses = [] } = showResponse(context, requirement) ?? {}
  return {
    Project: name(linkIn(requirement, 'prj', 'projects')),
    Asset: name(linkIn(record, 'ast', 'assets')),
    Task: name(task) || name(linkIn(record, 'task')),
    Requirement: requirement.name,
    Status: requirement.status,
    ...Object.fromEntries(
      fields.map((field, at) => [field.title, toCell(field, responses[at] ?? null, asked)]),
    ),
  }
}

/** What members answered to a form where tasks asked for it, with a column for each question. */
export const formReport: List = {
  path: 'forms/:parent/requirement-responses',
  entries: ({ store }, form) =>
    SORTS.flatMap((sort) => linksIn(store, linkTo('forms', form), sort)),
  isReport: true,
  row: toRow,
}
