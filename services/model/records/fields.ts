import { type Branch, isBranch, isKey, isSame, type Value } from '../../data/value'
import type { Collection, Field, Input } from '../feature'
import { isData } from '../input'
import { firstOf, linkIn, linkTo } from '../links'
import { isAmount, isLine, isPlace, isTime, LARGEST, LONGEST_LINE } from '../ranges'
import { type FieldFault, invalid } from '../service-error'

interface FieldType {
  /** Whether a value has the form in which it is stored. */
  isStored: (value: Value, field: Field) => boolean
  /** That form of what a request gives; what can't be brought into it stays as it is. */
  fromRequest?: (value: unknown, field: Field) => unknown
  /** Its form in the answers to requests. */
  toAnswer?: (value: Value) => unknown
}

function parse(text: Value): object | null {
  try {
    const data: unknown = JSON.parse(String(text))
    return typeof data === 'object' && isData(data) ? data : null
  } catch {
    return null
  }
}

/** Some requests send data as text. */
const toData = (value: unknown) => (typeof value === 'string' ? (parse(value) ?? value) : value)

const leadsTo = ({ to }: Field, collection: string) =>
  to === undefined || [to].flat().includes(collection)

/** A file's link says where its picture can be had. */
export function showPicture(value: Value) {
  const link = linkIn({ value }, 'value')
  return link?.collection === 'file-metadata'
    ? { ...link, url: `/api/files/${link.id}/picture` }
    : value
}

const JSON_TEXT: FieldType = {
  isStored: (value) => typeof value === 'string' && parse(value) !== null,
  fromRequest: (value) => (typeof value === 'string' ? value : JSON.stringify(value)),
  toAnswer: (value) => parse(value) ?? value,
}

const TYPES: Record<Field['type'], FieldType> = {
  text: { isStored: (value, { among }) => isLine(value) && (among?.includes(value) ?? true) },
  prose: { isStored: (value) => typeof value === 'string' },
  number: { isStored: (value, { among }) => isAmount(value) && (among?.includes(value) ?? true) },
  time: { isStored: isTime },
  boolean: { isStored: (value) => typeof value === 'boolean' },
  id: { isStored: (value) => typeof value === 'string' && isKey(value) },
  link: {
    isStored(value, field) {
      const link = linkIn({ value }, 'value')
      return link !== null && leadsTo(field, link.collection) && isSame(value, { ...link })
    },
    fromRequest(value, { to }) {
      if (typeof value === 'string' && to) return linkTo(firstOf(to) ?? '', value)
      return linkIn({ value: value as Value }, 'value') ?? value
    },
    toAnswer: showPicture,
  },
  json: JSON_TEXT,
  place: { ...JSON_TEXT, isStored: (value) => typeof value === 'string' && isPlace(parse(value)) },
  list: {
    isStored: (value) => isBranch(value) && Object.keys(value).every((key) => /^\d+$/.test(key)),
    fromRequest: toData,
    toAnswer: (value) => (isBranch(value) ? Object.values(value) : value),
  },
  record: { isStored: isBranch, fromRequest: toData },
}

/** The members of a request that a caller may set, in their stored form; others are passed over. */
export function readFields({ fields }: Collection, input: Input, isNew: boolean) {
  const given: Record<string, unknown> = {}
  for (const [key, field] of Object.entries(fields)) {
    const name = key in input || !field.from ? key : field.from
    if (field.isFixed || (field.isLasting && !isNew) || !(name in input)) continue
    const value = input[name]
    const isCleared = value === null || value === undefined || value === ''
    given[key] = isCleared ? null : (TYPES[field.type].fromRequest?.(value, field) ?? value)
  }
  return given
}

/** What a new record holds before anything is set. */
export function startValues({ fields }: Collection) {
  const starting = Object.entries(fields).map(([key, { start }]) => [
    key,
    typeof start === 'function' ? start() : start,
  ])
  return Object.fromEntries(starting.filter(([, value]) => value !== undefined))
}

const isBlank = (value: Value | null) =>
  value === null || (typeof value === 'string' && value.trim() === '')

/** A text that is too long for its line, and a number that nothing counts. */
function findExcess(value: Value): FieldFault | undefined {
  if (typeof value === 'number' && value > LARGEST)
    return { code: 'default.invalid.max.message', arguments: { max: LARGEST } }
  if (typeof value === 'string' && !isLine(value))
    return { code: 'default.invalid.max.string.message', arguments: { max: LONGEST_LINE } }
}

/** Who writes into what, and whether they had heard no answer when they made it. */
export interface Writing {
  collection: Collection
  /** For the caller: whether they may was asked before, in whichever way. */
  isByServer?: boolean
  isAgain?: boolean
}

/**
 * Refuses a change that a collection's fields don't allow. What stays as it was passes, also in records
 * from before a rule; a new record is compared with the values that it starts with.
 */
export function assertFields(
  { collection: { name, fields }, isByServer, isAgain }: Writing,
  after: Branch,
  before: Branch,
  isNew: boolean,
) {
  for (const key of new Set([...Object.keys(fields), ...Object.keys(after)])) {
    const [value, former] = [after[key] ?? null, before[key] ?? null]
    const field = fields[key]
    const isUnchanged = isSame(value, former)
    if (field?.required && isBlank(value) && (isNew || !isUnchanged))
      throw invalid(`${name} need "${key}".`, key, { code: 'default.blank.message' })
    if (isUnchanged) continue
    if (!field) throw invalid(`${name} have no "${key}".`)
    const isSettled = !isNew && !(isAgain && field.isLasting === 'once known')
    if (!isByServer && (field.isFixed || (field.isLasting && isSettled)))
      throw invalid(`"${key}" of ${name} is not for you to set.`)
    if (value !== null && !TYPES[field.type].isStored(value, field))
      throw invalid(
        `"${key}" of ${name} can't be ${JSON.stringify(value).slice(0, 100)}.`,
        key,
        findExcess(value),
      )
  }
}

/** A stored record in its REST form, where texts of JSON are data again. */
export function showFields({ fields }: Collection, record: Branch) {
  const shown: Record<string, unknown> = { ...record }
  for (const [key, { type }] of Object.entries(fields)) {
    const value = record[key]
    const { toAnswer } = TYPES[type]
    if (toAnswer && value !== undefined) shown[key] = toAnswer(value)
  }
  return shown
}
