/*
 * Runs followTeam on the sample app with a store whose list stays empty and loading, so the names
 * can come only from reading the members one by one.
 */
import { of } from 'rxjs'
import { beforeAll, expect, it } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { eventually } from '~/domain/realtime/test-client'
import { ViewMode } from '~/state/enums'
import { followTeam } from './follow-team'

let app: SampleApp

beforeAll(async () => {
  app = await startSampleApp()
  return app.stop
})

it('shows a small team while the people of its organization are still on their way', async () => {
  const team = await app.get('TeamDomain').$get(app.idOf('teams', 'Height safety'))
  const parentId = team?.$getLink('organization').id
  // With an empty `list` all five members count as missing, which is within the limit of 30 for
  // reading them singly.
  const awaited = { init: true, parentId, mode: ViewMode.LOADING, hasMore: true, list: {} }
  const store = { state$: of({ personnel: { organizationPeople: awaited } }), dispatch() {} }
  let shown: unknown
  const following = followTeam(store as never, team as never).subscribe(({ people, mode }) => {
    shown = { names: people.map(({ name }) => name), mode }
  })
  const names = ['Amara Diallo', 'Beatriz Moreno', 'Jonah Whitfield', 'Priya Nair', 'Tomas Berg']
  // SUCCESS although the store says LOADING: five people stand for five ids.
  await eventually(() => expect(shown).toEqual({ names, mode: ViewMode.SUCCESS }))
  following.unsubscribe()
})
