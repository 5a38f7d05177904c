export interface DomainLink {
  id: string
  collection: string
  value?: string
}
export const isLink = (object: unknown): object is DomainLink => {
  const { id, collection } = (object ?? {}) as Partial<DomainLink>
  return [id, collection].every((text) => typeof text === 'string' && text !== '')
}
export function asLink(instance: unknown, includeValue = false): DomainLink | null {
  if (isLink(instance)) return { ...instance }
  const { $id, $class } = (instance ?? {}) as { $id?: string; $class?: { COLLECTION: string } }
  if (!$id || !$class) return null
  const link = { id: $id, collection: $class.COLLECTION }
  return includeValue ? { ...link, value: String(instance) } : link
}
