import { type DomainLink, isLink } from '~/domain/entities/links'
import type { HeldConstraint } from './constraints'

/** The linked class, once the bootstrapper has found it. */
export const linkedClass = ({ domainClass }: HeldConstraint) =>
  typeof domainClass === 'function' ? domainClass : null

/** A simple link is held as the bare id, as the field names the class. */
export const isSimpleLink = ({ domainClass, simpleLink }: HeldConstraint) =>
  Boolean(domainClass && simpleLink)

/** The link that a link field holds, in whichever form; null when it leads nowhere. */
export function toLink(held: unknown, constraint: HeldConstraint): DomainLink | null {
  const link = isSimpleLink(constraint)
    ? { id: held, collection: linkedClass(constraint)?.COLLECTION }
    : held
  return isLink(link) ? { id: link.id, collection: link.collection } : null
}

/** The form in which a link field holds a link. */
export const holdLink = (link: DomainLink | null, constraint: HeldConstraint) =>
  link && (isSimpleLink(constraint) ? link.id : { id: link.id, collection: link.collection })

/** Two empty forms are the same, and so are two links to one record. */
export function linkDiffers(edit: unknown, stored: unknown) {
  if (!edit || !stored || typeof edit !== 'object' || typeof stored !== 'object')
    return (edit || null) !== (stored || null)
  const [now, before] = [edit, stored] as DomainLink[]
  return now?.id !== before?.id || now?.collection !== before?.collection
}
