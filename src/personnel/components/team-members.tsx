/*
 * Lets somebody put a team together from the people of its organization. The chosen ones come from
 * the caller and stand first, and the rest come from the redux list. A click only calls
 * `onToggle`: the caller changes `chosen` and `sent`, and the rows and their marks follow from
 * those.
 */
import { useState } from 'react'
import { SvgIcon } from '~/core-components/marks/icons'
import { Spinner } from '~/core-components/marks/spinner'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { isSubHeader, type PeopleRow } from '~/personnel/people-order'
import type { PeopleRecord } from '~/personnel/people-record'
import { matchesName } from '~/personnel/store/build-people-list'
import type { PeopleFilterOptions } from '~/personnel/store/people-choice'
import { componentOptions, reduxList } from '~/personnel/store/people-selector-list'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { FilterProps } from '~/state/lists/containers/filtered-redux-list'
import { ChosenMembers } from './chosen-members'
import { PeopleList } from './people-list'
import './team-members.css'

interface TeamMembersProps {
  /** Who will be in the team, by name. */
  chosen: readonly PeopleRecord[]
  /** Whose coming or going is on its way to the server. */
  sent: ReadonlySet<string>
  /** Takes somebody in, or out again. */
  onToggle(person: PeopleRecord): void
}

const TeamMembersView = ({
  chosen,
  sent,
  onToggle,
  list,
  mode,
  onLoadMore,
  onFilterChange,
}: TeamMembersProps &
  ListProps<PeopleRow> &
  Pick<FilterProps<PeopleFilterOptions>, 'onFilterChange'>) => {
  // The redux list does not narrow the chosen people, who come by props, so the text is kept here
  // as well to filter them.
  const [filter, setFilter] = useState('')
  // Made from all the chosen, not just those that fit the text; somebody hidden by the search
  // cannot come back among the others.
  const ids = new Set(chosen.map(({ id }) => id))
  // Drops the headings and whoever is chosen already, who would otherwise stand twice under the
  // same key. With a and b chosen and b and c in the list, the rows are a, b, c.
  const others = list.filter((row) => !isSubHeader(row) && !ids.has(row.id))
  // For the mark `sent` is asked first: a row on its way shows the spinner whether chosen or not.
  // After that a chosen one gets `Close` and the others `Plus`.
  return (
    <div className="TeamMembers">
      <span className="FormField__title">
        <I18nMessage message="teams.details.edit.members.expected.label" />
      </span>
      <ChosenMembers members={chosen} />
      <FilterInput
        searchOnly
        onFilterChange={(text) => {
          // Both calls are needed: the first narrows the chosen people, the second the list of the
          // others.
          setFilter(text)
          onFilterChange(text)
        }}
      />
      <PeopleList
        list={[...chosen.filter(({ name }) => matchesName({ name }, filter)), ...others]}
        mode={mode}
        onLoadMore={onLoadMore}
        useScroll
        isChosen={({ id }) => ids.has(id)}
        markOf={({ id }) =>
          sent.has(id) ? (
            <Spinner name="spiral" />
          ) : (
            <SvgIcon icon={ids.has(id) ? 'Close' : 'Plus'} />
          )
        }
        onClickItem={(_event, person) => person && onToggle(person)}
      />
    </div>
  )
}

/** Chooses the members of a team among the people of its organization: the chosen ones come first. */
export const TeamMembers = ReduxListFilterStreamedContainer(
  ReduxListStreamedContainer(TeamMembersView, reduxList, componentOptions),
  reduxList,
  componentOptions,
)
