import { abbreviate } from '~/core-utilities/lists'
import { ORGANIZATION_COLLECTION } from '~/organizations/names'
import { PERSONNEL_COLLECTION, TEAM_COLLECTION } from '~/personnel/names'

const NAMED = [ORGANIZATION_COLLECTION, PERSONNEL_COLLECTION, TEAM_COLLECTION]

/** What stands in the place of a picture. Records of other kinds have none. */
export function getInitials(collection?: string | null, name?: string | null) {
  if (!name) return '-'
  return collection && NAMED.includes(collection) ? abbreviate(name) : undefined
}
