/*
 * Saves a club and then a player linked to it through an app on a test server, and expects the
 * player's field to give back that same club instance.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { startClubApp, startClubServer } from './test-club'

let server: Awaited<ReturnType<typeof startClubServer>>

beforeAll(async () => {
  server = await startClubServer()
  // Vitest runs the returned function as teardown after the tests.
  return () => server.stop()
})

describe('a record', () => {
  it('smoke', async () => {
    const app = await startClubApp(server)
    const Players = app.get('PlayerDomain')
    const Clubs = app.get('ClubDomain')
    const club = Clubs.$factory.create({ name: 'Roofers' })
    await club.$save()
    const player = Players.$factory.create({ name: 'Ada', club })
    await player.$save()
    console.log(
      server.read('clubs'),
      server.read('players'),
      JSON.stringify(server.read('clubs-meta')),
      app.reports,
    )
    expect(player.club).toBe(club)
  })
})
