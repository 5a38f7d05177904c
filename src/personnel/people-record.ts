import type { AvatarRecord } from '~/core-components/marks/avatars'
import type { PresenceTimes } from './presence'

interface Link {
  id: string
  collection: string
}

/** A person or a team as the lists of the server give it. */
export interface PeopleRecord extends AvatarRecord, PresenceTimes {
  id: string
  /** Tells people and teams apart. */
  collection: string
  /** Of a person: the job title. */
  role?: string | null
  /** Of a team. */
  type?: { id: string; name: string; namePlural: string } | null
  /** With either of the next two a person is a user. */
  aliasFor?: Link | null
  user?: Link | null
  organization?: Link | null
}
