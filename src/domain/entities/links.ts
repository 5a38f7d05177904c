/** The reference from one record to another. */
export interface DomainLink {
  id: string
  collection: string
  /** The linked record's text form, where it was asked for. */
  value?: string
}

export function isLink(object: unknown): object is DomainLink {
  const { id, collection } = (object ?? {}) as Partial<DomainLink>
  return [id, collection].every((text) => typeof text === 'string' && text !== '')
}

/** The link to an instance, also when its record has an `id` and a `collection` of its own. */
export function linkTo(instance: unknown): DomainLink | null {
  const { $id, $class } = (instance ?? {}) as { $id?: string; $class?: { COLLECTION: string } }
  return $id && $class ? { id: $id, collection: $class.COLLECTION } : null
}

/** The link to an instance, or a copy of a link; null for anything else. */
export function asLink(record: unknown, includeValue = false): DomainLink | null {
  const link = linkTo(record)
  if (link) return includeValue ? { ...link, value: String(record) } : link
  return isLink(record) ? { ...record } : null
}
