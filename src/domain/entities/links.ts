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

/** The link to an instance, or a copy of a link; null for anything else. */
export function asLink(instance: unknown, includeValue = false): DomainLink | null {
  if (isLink(instance)) return { ...instance }
  const { $id, $class } = (instance ?? {}) as { $id?: string; $class?: { COLLECTION: string } }
  if (!$id || !$class) return null
  const link = { id: $id, collection: $class.COLLECTION }
  return includeValue ? { ...link, value: String(instance) } : link
}
