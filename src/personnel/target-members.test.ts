/*
 * Follows the members of one private project in a sample app while relations are written to its
 * server, and checks the names that come out.
 */
import { beforeAll, expect, it } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { eventually } from '~/domain/realtime/test-client'
import { observeTargetMembers } from './target-members'

let app: SampleApp

beforeAll(async () => {
  app = await startSampleApp()
  return app.stop
})

it('offers the teams and the users of a private project, whoever of them cannot be read', async () => {
  const id = app.idOf('projects', 'Near miss at Morecambe pier')
  const members = `projects-meta/${id}/links/members`
  // Its alias leads to no profile. A rejection inside `Promise.all` would end the whole list
  // instead of leaving out one member.
  const lost = { isActive: true, aliasId: 'nobody', role: { id: 'user', collection: '_roles' } }
  app.server.write({ [`${members}/lost`]: lost })
  let names: unknown[] = []
  const following = observeTargetMembers({ id, collection: 'projects' }).subscribe((people) => {
    names = people.map(({ name }) => name)
  })
  const [teams, own] = [['Coast crew', 'Height safety'], 'Ines Okafor']
  await eventually(() => {
    expect(names.slice(0, 2)).toEqual(teams)
    expect(names).toEqual(expect.arrayContaining([own, 'Jonah Whitfield', 'Mateo Silva']))
  })
  // Absence proves something only after the wait above, as `names` starts out empty.
  for (const other of ['Aiko Tanabe', 'Chen Yu']) expect(names).not.toContain(other)
  // Null removes the relation, which the open subscription has to notice.
  app.server.write({ [`${members}/${app.userId}`]: null })
  await eventually(() => expect(names).not.toContain(own))
  expect(names).toContain('Jonah Whitfield')
  following.unsubscribe()
})
