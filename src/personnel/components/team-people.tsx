import { RetryLoadContext } from '~/state/lists/containers/retry-context'
import { PeopleList, type PeopleListProps } from './people-list'

/** Who is in a team. */
export const TeamPeople = ({
  onRetry,
  ...list
}: Pick<PeopleListProps, 'list' | 'mode'> & { onRetry(): void }) => (
  <RetryLoadContext value={onRetry}>
    <PeopleList {...list} />
  </RetryLoadContext>
)
