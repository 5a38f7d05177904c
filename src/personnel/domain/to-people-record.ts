import { getCollection, getLink } from '~/core-utilities/links'
import { TEAM_COLLECTION } from '~/personnel/names'
import type { PeopleRecord } from '~/personnel/people-record'
import type { PersonOrTeam } from '~/personnel/personnel-service'

/** A person or a team as the lists of the server give it; a profile has the name and face of its user. */
export function toPeopleRecord(entity: PersonOrTeam): PeopleRecord {
  const isPerson = 'aliasFor' in entity
  const shared = {
    id: entity.$id,
    name: entity.toString(),
    avc: entity.getAvatarIndex(),
    avatar: getLink((isPerson && entity.getDelegatePerson()) || entity, 'avatar'),
  }
  if (!isPerson) return { ...shared, collection: TEAM_COLLECTION, type: entity.type }
  const { role, lastOnline, lastSeen } = entity
  return {
    ...shared,
    collection: getCollection(entity) as string,
    role,
    aliasFor: getLink(entity, 'aliasFor'),
    user: getLink(entity, 'user'),
    lastOnline,
    lastSeen,
  }
}
