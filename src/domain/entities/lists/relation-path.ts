import { buildLogger } from '~/domain/logger'
import { isRecordKey } from '~/domain/realtime/keys'

const logger = buildLogger('entities/relation-path')

const PARTS = ['collection name', 'collection id', 'link collection name'] as const

/** The path of one link of a list, or of the whole list (ending in "/") without a link id. */
export function relationPath(
  collectionName: string,
  collectionId: string,
  linkCollectionName: string,
  linkId?: string,
) {
  for (const [index, part] of [collectionName, collectionId, linkCollectionName].entries())
    if (typeof part !== 'string')
      logger.warn(`$domain.relationPath received invalid ${PARTS[index]} ${part}`)
  const entry = typeof linkId === 'string' ? linkId : ''
  return `${collectionName}-meta/${collectionId}/links/${linkCollectionName}/${entry}`
}

/**
 * The path of one link, for whatever touches that link alone. An id that is missing or a path itself
 * would name the whole list or another place, and is refused.
 */
export function entryPath(...parts: [string, string, string, string]) {
  if (!parts.every(isRecordKey))
    throw new Error(`$domain Error: ${JSON.stringify(parts)} does not name one link`)
  return relationPath(...parts)
}

/** The id of the record that owns the link at the reference. */
export function idFromRelationRef(reference: { toString(): string }) {
  const segments = reference.toString().split('/')
  return segments[segments.lastIndexOf('links') - 1] ?? null
}
