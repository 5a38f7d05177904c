import { RecordAvatar } from '~/core-components/marks/avatars'
import { withAvailableWidth } from '~/core-components/page/layout'
import { I18nComponent } from '~/core-utilities/i18n'
import type { PeopleRecord } from '~/personnel/people-record'

/** What a face with its name under it takes, in pixels. */
const PERSON_WIDTH = 130
const [LEAST_SLOTS, MOST_SLOTS] = [2, 3]

interface ChosenMembersProps {
  members: readonly PeopleRecord[]
  /** In pixels; absent until it is known. */
  availableWidth?: number
}

/** How many of them show; a tile for the rest takes a slot of its own. */
export function countShown(length: number, availableWidth = 0) {
  const fitting = Math.floor(availableWidth / PERSON_WIDTH)
  const slots = Math.min(Math.max(fitting, LEAST_SLOTS), MOST_SLOTS)
  return length <= slots ? length : slots - 1
}

const MoreMembers = I18nComponent(
  ({ count, others }: { count: number; others: string }) => (
    <li className="ChosenMembers__person">
      <span className="ChosenMembers__count">{count}</span>
      {others}
    </li>
  ),
  [
    {
      prop: 'others',
      code: 'teams.details.edit.members.expected.more.label',
      params: ({ count }: { count: number }) => ({ moreCount: count }),
    },
  ],
)

/** The first few of a team's future members, and how many more there are. */
export const ChosenMembers = withAvailableWidth(
  ({ members, availableWidth }: ChosenMembersProps) => {
    const shown = members.slice(0, countShown(members.length, availableWidth))
    return (
      <ul className="ChosenMembers">
        {shown.map((member) => (
          <li key={member.id} className="ChosenMembers__person">
            <RecordAvatar model={member} size={44} />
            {member.name}
          </li>
        ))}
        {members.length > shown.length && <MoreMembers count={members.length - shown.length} />}
      </ul>
    )
  },
)
