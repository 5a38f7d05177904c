import { getLink } from '~/core-utilities/links'
import { PERSONNEL_COLLECTION } from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { Services } from '~/platform/services'

/** A person as the lists of the server give it, with the name and the face of its user. */
export const toPeopleRecord = (person: InstanceType<Services['PersonDomain']>): PeopleRecord => ({
  id: person.$id,
  collection: PERSONNEL_COLLECTION,
  name: person.toString(),
  avc: person.getAvatarIndex(),
  role: person.role,
  aliasFor: getLink(person, 'aliasFor'),
  lastOnline: person.lastOnline,
  lastSeen: person.lastSeen,
})
