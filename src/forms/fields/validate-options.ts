/*
 * Checks the options of a field against the constraints for its type, one name at a time, and
 * stops at the first that fails.
 */
import { isRecord } from '~/core-utilities/is-record'
import type { Constraint } from '~/domain/entities'
import { domainValidation } from '~/domain/validation/domain-validation'
import { OPTIONS_CONSTRAINTS } from './field-options'
import type { FormField } from './form-field'

/** True, a message key, or the errors of the first option that has any. */
export function validateOptions(options: unknown, field?: Pick<FormField, 'type'> | null) {
  // Missing options count as null only beside a field. Without one, even undefined options fall
  // through to the type mismatch below.
  if (field && (!options || !field.type)) return 'FormFieldOptions.validation.null.message'
  if (!isRecord(options) || !field) return 'typeMismatch.JSON'
  const values = options as Record<string, unknown>
  // The constraints lead the loop, not the options, so an option without a constraint is ignored
  // and a type without constraints passes.
  for (const [name, constraint] of Object.entries(OPTIONS_CONSTRAINTS[field.type] ?? {})) {
    const errors = domainValidation.validateConstraint(
      values[name],
      constraint as Constraint,
      [],
      'FormFieldOptions',
      name,
    )
    if (errors.length) return errors
  }
  return true
}
