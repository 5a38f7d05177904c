/*
 * Tries out the archivable trait on two small classes: a trophy has one current cup, and each cup
 * links back to its trophy. The tests follow a cup from its creation along with a new trophy,
 * through its replacement and move into the history, to a refused write. They share one server,
 * but each makes a trophy of its own, so their records do not collide.
 */
import angular from 'angular'
import { beforeAll, expect, it } from 'vitest'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { type ClubServer, startClubApp, startClubServer } from '~/domain/entities/test-club'
import { domainMixinsModule } from '.'

/**
 * The linked class has to declare the `trophy` link and the `isArchived` flag, since the tests
 * find both in the stored cups.
 */
const CupDomainProvider = domainClass({
  className: 'CupDomain',
  collection: 'cups',
  fields: {
    name: { type: 'string', defaultValue: 'Empty' },
    trophy: { type: 'Domain', domainClass: 'TrophyDomain', nullable: true },
    isArchived: { type: 'boolean', defaultValue: false },
  },
})

const TrophyDomainProvider = domainClass(
  { className: 'TrophyDomain', collection: 'trophies', fields: { name: { type: 'string' } } },
  ['ArchivableMixin'],
  (Base, { ArchivableMixin }) =>
    class TrophyDomain extends ArchivableMixin(Base, 'CupDomain', 'cup', 'trophy') {},
)

const trophies = angular
  .module('test.trophies', [domainMixinsModule])
  .provider('CupDomain', CupDomainProvider)
  .provider('TrophyDomain', TrophyDomainProvider).name

declare module '~/platform/services' {
  interface Services {
    CupDomain: ServiceOf<typeof CupDomainProvider>
    TrophyDomain: ServiceOf<typeof TrophyDomainProvider>
  }
}

let server: ClubServer
let app: Awaited<ReturnType<typeof startClubApp>>

beforeAll(async () => {
  server = await startClubServer()
  app = await startClubApp(server, [trophies])
  return () => server.stop()
})

const makeTrophy = async () => {
  const trophy = app.get('TrophyDomain').$factory.create({ name: 'Speed' })
  // Reading the cup before the save gives the test the instance whose id it later looks up on the
  // server.
  const first = trophy.currentCup
  await trophy.$save()
  return { trophy, first }
}

it('a new owner is saved with its first value', async () => {
  const { trophy, first } = await makeTrophy()
  // The name and the flag equal the declared defaults, as nothing has set them.
  expect(server.read(`cups/${first?.$id}`)).toEqual({
    name: 'Empty',
    isArchived: false,
    trophy: { id: trophy.$id, collection: 'trophies' },
  })
})

it('a new value takes the place of the old one, which goes into the history', async () => {
  const { trophy, first } = await makeTrophy()
  const next = app.get('CupDomain').$factory.create({ name: 'Gold' })
  await trophy.updateCup(next)
  expect(trophy.currentCup).toBe(next)
  expect(server.read(`cups/${first?.$id}/isArchived`)).toBe(true)
  expect(server.read(`trophies-meta/${trophy.$id}/links/cup-history`)).toHaveProperty(
    first?.$id as string,
  )
  // The missing cup is reported by a direct throw, not by a rejected promise.
  expect(() => trophy.updateCup(undefined as never)).toThrow('You called updateCup without a cup!')
})

it('fails when the owner cannot be saved', async () => {
  const { trophy } = await makeTrophy()
  // The trophy is already stored by now, so the refusal hits only the write made by archiving.
  server.refuse(`trophies/${trophy.$id}`)
  await expect(trophy.archiveCup()).rejects.toThrow(/permission/i)
  server.clearFaults()
})
