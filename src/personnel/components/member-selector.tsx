/*
 * Follows the members a target is open to and offers them in the selector list, narrowed in
 * memory. Each set that arrives replaces the last one, and the typed text and the team option are
 * applied anew at every render. What passes is grouped by type and goes to `PeopleSelectorView`,
 * which reports new text back.
 */
import { useEffect, useState } from 'react'
import { catchError } from 'rxjs'
import { ViewMode } from '~/core-components/enums'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { buildLogger } from '~/personnel/logger'
import { TEAM_COLLECTION } from '~/personnel/names'
import { groupByType } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import type { PeopleFilterOptions } from '~/personnel/store/people-choice'
import { observeTargetMembers } from '~/personnel/target-members'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { PeopleSelectorView, type PeopleSelectorViewProps } from './people-selector-list'

const logger = buildLogger('components')
const matches = applyAutoFilter(['name', 'role'], 1)

interface MemberSelectorProps
  extends Omit<PeopleSelectorViewProps, 'list' | 'mode' | 'onFilterChange'> {
  /** The link to a private record. */
  target: object
  filterOptions?: PeopleFilterOptions
}

/** Offers only the people and teams that a private record is open to. */
export function MemberSelector({
  target,
  filter = '',
  filterOptions,
  ...selector
}: MemberSelectorProps) {
  const [members, setMembers] = useState<PeopleRecord[]>()
  // `filter` only seeds this state; from then on the search box sets the text, and a later change
  // of the prop does not reach it.
  const [text, setText] = useState(filter)
  useEffect(() => {
    const following = observeTargetMembers(target)
      .pipe(catchError(errorHandler(logger, 'members$')))
      .subscribe(setMembers)
    return () => following.unsubscribe()
  }, [target])
  // Teams drop out only on an explicit `false`; without options, or with `includeTeams` undefined,
  // they stay.
  const shown = members?.filter(
    (member) =>
      matches(member, text) &&
      (filterOptions?.includeTeams !== false || member.collection !== TEAM_COLLECTION),
  )
  // Undefined members mean that nothing has arrived yet. With three members and a text that fits
  // none, `shown.length` is 0 but `members` is set, which gives NO_DATA and not LOADING.
  const mode = shown?.length ? ViewMode.SUCCESS : members ? ViewMode.NO_DATA : ViewMode.LOADING
  return (
    <PeopleSelectorView
      {...selector}
      list={groupByType(shown ?? [])}
      mode={mode}
      filter={filter}
      onFilterChange={setText}
    />
  )
}
