import type { FieldType } from './declaration'

const stored = { enumerable: true }
const computed = { enumerable: false }

/** Enumerable fields are stored, tracked and validated; the others are worked out when read. */
export const DOMAIN_FIELD_TYPES: Record<FieldType, { enumerable: boolean }> = {
  boolean: stored,
  number: stored,
  string: stored,
  email: stored,
  URL: stored,
  creditCard: stored,
  Date: stored,
  JSON: stored,
  GeoJSON: stored,
  Domain: stored,
  DomainLink: stored,
  NestedDocument: stored,
  DomainCollection: computed,
  LinkedDocument: computed,
}
