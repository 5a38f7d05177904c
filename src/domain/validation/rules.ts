/*
 * Tests one value against the constraint of its field and lists the rules that it breaks. The
 * not-equal and in-list rules are tried on a value of whatever kind. The table of checks by type
 * is consulted once the value has passed the test of its type, which is what makes the casts to a
 * narrower type hold. A check may leave false or undefined in its list for a rule that was kept,
 * and the last step filters these out.
 */
import angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import type { Constraint, FieldType } from '~/domain/entities/fields/declaration'
import { isServerTimestamp } from '~/platform/realtime-database'

/** A rule that a value broke, with the bounds that its message names. */
export interface BrokenRule {
  rule: string
  comparedValue?: unknown
  comparedMin?: number
  comparedMax?: number
}

/** Every rule that a constraint may hold; each type of field reads only its own. */
interface AnyRules {
  nullable?: boolean
  blank?: boolean
  stringify?: boolean
  min?: unknown
  max?: unknown
  size?: readonly [number, number]
  range?: readonly [number, number]
}

/**
 * The value is typed never so that checks with different parameter types fit one table; a caller
 * has to cast, and so has to test the type first.
 */
type Check = (value: never, rules: AnyRules) => readonly (BrokenRule | false | undefined)[]

const ATOM = String.raw`[^<>()[\]\\.,;:\s@"]+`
const EMAIL = new RegExp(
  String.raw`^(${ATOM}(\.${ATOM})*|".+")@(\[\d{1,3}(\.\d{1,3}){3}\]|([a-zA-Z\d-]+\.)+[a-zA-Z]{2,})$`,
)

const isText = (value: unknown) => typeof value === 'string'
/**
 * An invalid Date is still an instance of Date, but its time is NaN.
 */
const isDate = (value: unknown) => value instanceof Date && Number.isFinite(value.getTime())
const TYPE_TESTS: Partial<Record<FieldType, (value: unknown) => boolean>> = {
  boolean: (value) => typeof value === 'boolean',
  // Neither the database nor JSON holds the others.
  number: Number.isFinite,
  string: isText,
  email: isText,
  URL: isText,
  creditCard: isText,
  Date: (value) => isDate(value) || isServerTimestamp(value),
  JSON: isRecord,
  GeoJSON: isRecord,
}

/**
 * A type without a test accepts every value; a test that answers false stays false, as ?? replaces
 * just null and undefined.
 */
export const hasType = (value: unknown, type: FieldType) => TYPE_TESTS[type]?.(value) ?? true

/**
 * Both bounds are allowed values: with [2, 5], 5 passes and 6 is reported. Without a pair the
 * bounds are NaN, with which each comparison is false, so nothing is broken.
 */
const outside = (
  rule: string,
  value: number,
  [comparedMin, comparedMax]: readonly [number, number] = [Number.NaN, Number.NaN],
) => (value < comparedMin || value > comparedMax) && { rule, comparedMin, comparedMax }

/** Both bounds are of the value's own kind, or they are no bounds. */
const beyond = <Value extends number | Date>(
  value: Value,
  { min, max }: AnyRules,
  isBound: (bound: unknown) => boolean,
) => {
  if (isBound(max) && value > (max as Value)) return { rule: 'invalid.max', comparedValue: max }
  if (isBound(min) && value < (min as Value)) return { rule: 'invalid.min', comparedValue: min }
  return undefined
}

/**
 * An explicit blank wins over nullable, so blank false refuses empty text even where nullable is
 * true. Size counts the untrimmed length, and is not tried once a text is refused as blank.
 */
const checkText: Check = (value: string, { blank, nullable, size }) =>
  value.trim() === '' && !(blank ?? nullable)
    ? [{ rule: 'blank' }]
    : [outside('invalid.size', value.length, size)]

/**
 * JSON.stringify throws on a cycle and returns undefined for a function, so both ways of failing
 * must be caught.
 */
const checkSerializable = (value: unknown) => {
  try {
    return typeof JSON.stringify(value) !== 'string' && { rule: 'json.malformed' }
  } catch {
    return { rule: 'json.malformed' }
  }
}

const CHECKS: Partial<Record<FieldType, Check>> = {
  // The first broken bound hides the later ones: 12 with a max of 10 and a range of [0, 5] reports
  // invalid.max alone.
  number: (value: number, rules) => [
    beyond(value, rules, (bound) => typeof bound === 'number') ||
      outside('invalid.size', value, rules.size) ||
      outside('invalid.range', value, rules.range),
  ],
  string: checkText,
  // Empty text skips the pattern, which leaves it to the blank rule.
  email: (value: string, rules) => [
    value !== '' && !EMAIL.test(value) && { rule: 'invalid.email' },
    ...checkText(value as never, rules),
  ],
  // The server's own time is compared with nothing.
  Date: (value: Date, rules) => [isDate(value) ? beyond(value, rules, isDate) : undefined],
  JSON: (value: unknown, { stringify, blank }) => [
    stringify && checkSerializable(value),
    !blank && angular.equals(value, {}) && { rule: 'blank' },
  ],
  GeoJSON: (value: unknown) => [checkSerializable(value)],
}

/** What a present value breaks; the rules of a type say nothing on values of another. */
export function brokenRules(value: unknown, constraint: Constraint): BrokenRule[] {
  const { notEqual, inList } = constraint as { notEqual?: unknown; inList?: readonly unknown[] }
  const check = hasType(value, constraint.type) ? CHECKS[constraint.type] : undefined
  return [
    notEqual !== undefined && notEqual === value && { rule: 'not.equal', comparedValue: notEqual },
    inList && !inList.includes(value) && { rule: 'not.inlist', comparedValue: inList.join(',') },
    ...(check?.(value as never, constraint as AnyRules) ?? []),
  ].filter((broken) => Boolean(broken)) as BrokenRule[]
}
