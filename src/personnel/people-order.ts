import { getCollection } from '~/core-utilities/links'
import { naturalCompare } from '~/core-utilities/lists'
import { TEAM_COLLECTION } from './names'

/** A person or a team, as a list of the server or as an entity instance. */
export interface Listed {
  name?: string | null
  type?: { namePlural?: string } | null
}

const typeOf = ({ type }: Listed) => type?.namePlural ?? null

const compareText = (a: unknown, b: unknown) => naturalCompare(a, b, true, true)
/** Types that differ only in their letters' case stay apart. */
const compareExactly = (a: unknown, b: unknown) => naturalCompare(a, b, true)

/** Teams come first, by what their type is called, then everybody else; each by name. */
export function peopleComparator(a: Listed, b: Listed) {
  const [isTeam, isOtherTeam] = [a, b].map((it) => getCollection(it) === TEAM_COLLECTION)
  if (isTeam !== isOtherTeam) return isTeam ? -1 : 1
  const byType =
    isTeam && (compareText(typeOf(a), typeOf(b)) || compareExactly(typeOf(a), typeOf(b)))
  return byType || compareText(a.name, b.name)
}
