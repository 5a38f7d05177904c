import type angular from 'angular'
import { whenConnected } from '~/domain/realtime'
import { injectable, type Services } from '~/platform/services'
import { PERSONNEL_COLLECTION, TEAM_COLLECTION } from './names'

export type PersonOrTeam = InstanceType<Services['PersonDomain'] | Services['TeamDomain']>

/** By the id of a person; of a team where another collection than that of people is given. */
type LookUp<Result> = (id?: string | null, collection?: string) => Result

/**
 * The direct look-ups are for bindings that are read until they show something: they never wait, and
 * ask for a missing record again only after a while.
 */
export interface PersonnelService {
  getPerson: LookUp<PersonOrTeam | null>
  /** Null where there is no such record. What the device does not hold waits for a connection. */
  getPersonAsync: LookUp<angular.IPromise<PersonOrTeam | null>>
  getName: LookUp<string | undefined>
  /** Empty where there is no such record. */
  getNameAsync: LookUp<angular.IPromise<string>>
  getCasualName: LookUp<string | null | undefined>
  getCasualNameAsync: LookUp<angular.IPromise<string>>
}

declare module '~/platform/services' {
  interface Services {
    PersonnelService: PersonnelService
  }
}

export const buildPersonnelService = injectable(
  ['$q', '$$entityServices'],
  ($q, { $domain, linked, database, connection }): PersonnelService => {
    const toLink = (id: string, collection = PERSONNEL_COLLECTION) => ({
      id,
      collection: collection === PERSONNEL_COLLECTION ? PERSONNEL_COLLECTION : TEAM_COLLECTION,
    })

    const getPerson: PersonnelService['getPerson'] = (id, collection) =>
      id ? (linked.peek(toLink(id, collection)) as PersonOrTeam | null) : null

    const getPersonAsync: PersonnelService['getPersonAsync'] = (id, given) => {
      if (!id) return $q.resolve(null)
      const Class = $domain.getDomain(toLink(id, given).collection)
      const found = Class.$get(id).catch((error) =>
        connection.online
          ? $q.reject(error)
          : $q.resolve(whenConnected(database)).then(() => Class.$get(id, true)),
      )
      return found as angular.IPromise<PersonOrTeam | null>
    }

    /** A profile has the name of its user, once that person has loaded. */
    const describe =
      (
        toText: (record: PersonOrTeam) => string | null | undefined,
      ): LookUp<angular.IPromise<string>> =>
      (id, collection) =>
        getPersonAsync(id, collection).then((record) => {
          if (!record) return ''
          const read = () => toText(record) ?? ''
          return read() || record.$loaded().then(read, read)
        })

    return {
      getPerson,
      getPersonAsync,
      getName: (id, collection) => getPerson(id, collection)?.toString(),
      getNameAsync: describe(String),
      getCasualName: (id, collection) => getPerson(id, collection)?.getCasualName(),
      getCasualNameAsync: describe((record) => record.getCasualName()),
    }
  },
)
