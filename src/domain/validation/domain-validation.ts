import type { Constraint } from '~/domain/entities/fields/declaration'
import { FieldError } from './field-error'
import { type BrokenRule, brokenRules, hasType } from './rules'

/** An instance whose link fields are read as links. */
interface LinkHolder {
  $getLink?(name: string): unknown
}

/** Whose value it is, for the message keys and the texts behind them. */
type Place = [className?: string, fieldName?: string]

function toError({ rule, ...compared }: BrokenRule, value: unknown, [className, field]: Place) {
  const prefix = className && field ? `${className}.${field}` : 'default'
  return new FieldError({
    field,
    code: `${prefix}.${rule}.message`,
    rejectedValue: value,
    arguments: { property: field, className, rejectedValue: value, ...compared },
    defaultCode: `default.${rule}.message`,
  })
}

function toTypeError(value: unknown, type: string, [className, field]: Place) {
  const code = `typeMismatch.${type}`
  const values = { property: field, className, rejectedValue: value }
  return new FieldError({
    field,
    code,
    rejectedValue: value,
    arguments: values,
    defaultCode: code,
  })
}

/** A link without an id leads nowhere, in whichever form the field stores it. */
function isMissing(value: unknown, constraint: Constraint) {
  const { type } = constraint
  const isWholeLink = type === 'Domain' || (type === 'DomainLink' && !constraint.simpleLink)
  if (!isWholeLink) return value === null || value === undefined
  const { id, collection } = (value ?? {}) as { id?: unknown; collection?: unknown }
  return (id ?? null) === null || (collection ?? null) === null
}

/** Tests whether a value is there and of its type. */
export function validateType(
  value: unknown,
  constraint: Constraint,
  errors: FieldError[] = [],
  ...place: Place
) {
  if (isMissing(value, constraint)) {
    const { nullable } = constraint as { nullable?: boolean }
    if (!nullable) errors.push(toError({ rule: 'null' }, value, place))
  } else if (!hasType(value, constraint.type))
    errors.push(toTypeError(value, constraint.type, place))
  return errors
}

/** Tests a present value by the rules of its constraint. */
export function validateValue(
  value: unknown,
  constraint: Constraint,
  errors: FieldError[] = [],
  ...place: Place
) {
  errors.push(...brokenRules(value, constraint).map((broken) => toError(broken, value, place)))
  return errors
}

/** A feature's own validator says what is wrong in whichever form suits it. */
function readVerdict(verdict: unknown, value: unknown, [className, field]: Place): FieldError[] {
  if (verdict === true) return []
  if (verdict instanceof FieldError) return [verdict]
  if (Array.isArray(verdict) && verdict[0] instanceof FieldError) return verdict
  const { code } = (verdict ?? {}) as { code?: unknown }
  const key = [verdict, code].find((text) => typeof text === 'string' && text !== '')
  return [
    new FieldError({
      field,
      code: (key as string) ?? `${className}.${field}.invalid.validator.message`,
      rejectedValue: value,
      arguments: [field, className, value],
      defaultCode: 'default.invalid.validator.message',
    }),
  ]
}

/** Checks one value against one constraint; serves instances and any other data alike. */
export function validateConstraint(
  given: unknown,
  constraint: Constraint | null | undefined,
  errors: FieldError[] = [],
  className?: string,
  fieldName?: string,
  instance?: LinkHolder | null,
) {
  if (!constraint) return errors
  const place: Place = [className, fieldName]
  const value =
    constraint.type === 'Domain' && instance?.$getLink && fieldName
      ? instance.$getLink(fieldName)
      : given
  if (typeof constraint.type === 'string') {
    validateType(value, constraint, errors, ...place)
    if (value === null || value === undefined) return errors
    validateValue(value, constraint, errors, ...place)
  }
  const { validator } = constraint as { validator?(value: unknown, instance?: unknown): unknown }
  if (typeof validator === 'function')
    errors.push(...readVerdict(validator(value, instance), value, place))
  return errors
}

export const domainValidation = { FieldError, validateConstraint, validateType, validateValue }

declare module '~/platform/services' {
  interface Services {
    $domainValidation: typeof domainValidation
  }
}
