import { getCollection } from '~/core-utilities/links'
import { naturalCompare } from '~/core-utilities/lists'
import type { ListItem } from '~/state/lists/list-state'
import { PERSONNEL_COLLECTION, TEAM_COLLECTION } from './names'
import type { PeopleRecord } from './people-record'

/** A person or a team, as the lists of the server or an entity class give it. */
interface Listed {
  name?: string | null
  type?: { namePlural?: string } | null
}

const isTeam = (record: Listed) => getCollection(record) === TEAM_COLLECTION
const typeOf = ({ type }: Listed) => type?.namePlural ?? null

const compare = (a: unknown, b: unknown) => naturalCompare(a, b, true, true)

/** Types that differ only in small and capital letters stay apart. */
function compareTypes(a: Listed, b: Listed) {
  const [type, otherType] = [typeOf(a), typeOf(b)]
  return compare(type, otherType) || naturalCompare(type, otherType, true)
}

/** Teams come first, type by type, then everybody else; each by name. */
export function peopleComparator(a: Listed, b: Listed) {
  const isFirst = isTeam(a)
  if (isFirst !== isTeam(b)) return isFirst ? -1 : 1
  return (isFirst && compareTypes(a, b)) || compare(a.name, b.name)
}

export const SUB_HEADER = 'SUB_HEADER'

/** Stands above the rows of one kind. */
export interface SubHeader {
  type: typeof SUB_HEADER
  id: string
  name: string
}

export type PeopleRow = ListItem<PeopleRecord> | SubHeader

export const isSubHeader = (row: PeopleRow): row is SubHeader => row.type === SUB_HEADER

const makeSubHeader = (name: string, counter: number): SubHeader => ({
  type: SUB_HEADER,
  id: `${SUB_HEADER}${counter}`,
  name,
})

const labelOf = (record: PeopleRecord) => {
  if (isTeam(record)) return record.type?.namePlural || 'TEAMS'
  return record.collection === PERSONNEL_COLLECTION ? 'PERSONNEL' : null
}

/** Puts headers between the records of a sorted list. */
export function groupByType(records: readonly PeopleRecord[]) {
  const rows: PeopleRow[] = []
  let current: string | null = null
  let count = 0
  for (const record of records) {
    const label = labelOf(record)
    if (label !== current && label) {
      rows.push(makeSubHeader(label, count))
      count += 1
    }
    current = label
    rows.push(record)
  }
  return rows
}
