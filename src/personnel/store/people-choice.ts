import type { RecordLink } from '~/core-utilities/links'
import type { MessageKey } from '~/i18n/en'
import type { PeopleRecord } from '~/personnel/people-record'

/** Whom the server puts into a list. */
export interface PeopleFilterOptions {
  includeTeams: boolean
  /** The members of a team in place of the team. */
  expandTeams: boolean
  includeUsers: boolean
  includeNonUsers: boolean
}

export const defaultFilterOptions: PeopleFilterOptions = {
  includeTeams: true,
  expandTeams: false,
  includeUsers: true,
  includeNonUsers: true,
}

/** What a screen says of the choice that it offers. */
export interface PeopleChoice {
  /** The organization whose people are offered. */
  parentId: string
  /** A private record, whose people alone are offered. */
  target?: Partial<RecordLink> | null
  filter?: string
  filterOptions?: PeopleFilterOptions
  /** The present choice; null for nobody. */
  selected?: Pick<PeopleRecord, 'id'> | null
  /** Nobody can be chosen too. */
  nullable?: boolean
  /** What nobody is called. */
  nullLabel?: MessageKey
  useSimple?: boolean
  className?: string
}
