/** A field error has a text of its own, or falls back to the "default" text of the broken rule. */
export const validation = {
  'default.blank.message': 'This cannot be blank',
  'default.doesnt.match.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] does not match the required pattern [{comparedValue}]',
  'default.not.equal.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] cannot equal [{comparedValue}]',
  'default.not.inlist.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is not contained within the list [{comparedValue}]',
  'default.not.unique.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] must be unique',
  'default.null.message': 'Property [{property}] of type [{className}] cannot be null',

  'default.invalid.creditCard.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is not a valid credit card number',
  'default.invalid.email.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is not a valid email address',
  'default.invalid.latitude.message': 'This cannot be read as a latitude',
  'default.invalid.longitude.message': 'This cannot be read as a longitude',
  'default.invalid.max.message': 'This cannot exceed {max}',
  'default.invalid.max.size.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] exceeds the maximum size of [{comparedValue}]',
  'default.invalid.max.string.message':
    'This cannot exceed {max , plural, one{1 character} other{# characters}}',
  'default.invalid.min.message': 'This must be at least {min}',
  'default.invalid.min.size.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is less than the minimum size of [{comparedValue}]',
  'default.invalid.min.string.message':
    'This must be at least {min , plural, one{1 character} other{# characters}}',
  'default.invalid.range.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] does not fall within the valid range from [{comparedMin}] to [{comparedMax}]',
  'default.invalid.size.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] does not fall within the valid size range from [{comparedMin}] to [{comparedMax}]',
  'default.invalid.url.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is not a valid URL',
  'default.invalid.validator.message':
    'Property [{property}] of type [{className}] with value [{rejectedValue}] is not valid',

  'default.json.malformed.message': 'Property [{property}] of type [{className}] is not valid JSON',

  'typeMismatch.Array': 'Property {property} must be a valid list',
  'typeMismatch.Date': 'Property {property} must be a valid date',
  'typeMismatch.Object': 'Property {property} must be a valid object',
  'typeMismatch.URI': 'Property {property} must be a valid URI',
  'typeMismatch.URL': 'Property {property} must be a valid URL',
  'typeMismatch.boolean': 'Property {property} must be a valid boolean',
  'typeMismatch.creditCard': 'Property {property} must be a valid credit card number',
  'typeMismatch.email': 'Property {property} must be a valid email address',
  'typeMismatch.number': 'Property {property} must be a valid number',
  'typeMismatch.string': 'Property {property} must be a valid string',

  'Project.name.null.message': 'The project needs a name',

  'default.save.validation.message': 'Please correct errors and try again.',
  'default.select.none.message': 'You must select something',
  'popup.confirm.input.invalid.message': 'Invalid input "{rejectedValue}". Enter "{expectedValue}"',
}
