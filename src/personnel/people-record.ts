import type { AvatarRecord } from '~/core-components/marks/avatars'
import { getLinkId, type RecordLink } from '~/core-utilities/links'
import type { PresenceTimes } from './presence'

/** A person or a team as the lists of the server give it. */
export interface PeopleRecord extends AvatarRecord, PresenceTimes {
  id: string
  /** Tells people and teams apart. */
  collection: string
  /** Of a person: the job title. */
  role?: string | null
  email?: string | null
  /** Of a team. */
  type?: { name: string; namePlural: string } | null
  /** With either of the next two a person is a user. */
  aliasFor?: RecordLink | null
  user?: RecordLink | null
  organization?: RecordLink | null
}

/** Of an instance, too; anybody else is a mere contact. */
export const isUser = (person?: object | null) =>
  Boolean(getLinkId(person, 'aliasFor') || getLinkId(person, 'user'))
