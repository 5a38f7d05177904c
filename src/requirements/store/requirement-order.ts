/*
 * Puts the entries of a requirement list in display order. The sort works on the caller's own
 * array and returns that same array, while the grouping builds a new one that keeps the given
 * order within each kind. So sort first and group afterwards: the sub-headers have an id but no
 * name or date to sort by.
 */
import { naturalCompare, sortByProperty } from '~/core-utilities/lists'
import {
  isFileCollection,
  isFormCollection,
  type RequirementRecord,
} from '~/requirements/requirement-record'
import type { ReduxListSortOptions } from '~/state/lists/list-state'
import { SortMethod } from '~/state/sort-method'

/** Stand between the requirements where a task asks for both forms and files. */
export const SUB_HEADER_FORMS = 'SUB_HEADER_FORMS'
export const SUB_HEADER_FILES = 'SUB_HEADER_FILES'

export interface SubHeader {
  id: typeof SUB_HEADER_FORMS | typeof SUB_HEADER_FILES
}

export const isSubHeader = (entry: RequirementRecord | SubHeader): entry is SubHeader =>
  entry.id === SUB_HEADER_FORMS || entry.id === SUB_HEADER_FILES

export function applySortOptions<Entry extends Pick<RequirementRecord, 'id' | 'lastUpdated'>>(
  list: Entry[],
  { currentMethod, property = 'name' }: ReduxListSortOptions,
) {
  const method = SortMethod.valueOf(currentMethod) ?? SortMethod.ASCENDING
  // Without a method the ids decide, so the order does not depend on how the entries arrived.
  if (method === SortMethod.NONE) return list.sort((a, b) => naturalCompare(a.id, b.id, true))
  // The option 'date' reads lastUpdated; other properties are used under their own name.
  const field = property === 'date' ? 'lastUpdated' : property
  return list.sort(sortByProperty(field as keyof Entry & string, method.val ?? true, true))
}

/** The forms first, then the files. */
export function groupByType<Entry extends RequirementRecord>(list: readonly Entry[]) {
  const forms = list.filter(({ collection }) => isFormCollection(collection))
  const files = list.filter(({ collection }) => isFileCollection(collection))
  // Two forms alone stay two entries; one form and two files become five, with both headers.
  if (forms.length === 0 || files.length === 0) return [...forms, ...files]
  const header = (id: SubHeader['id']): SubHeader => ({ id })
  return [header(SUB_HEADER_FORMS), ...forms, header(SUB_HEADER_FILES), ...files]
}
