import { expect, it, vi } from 'vitest'
import { buildEventBus } from '~/core-utilities/misc/event-bus'
import { leaveWhenDeleted } from './leave-deleted'
import { stateGo, stateGoExit } from './router-actions'
import { navStates } from './state-names'

const toProjects = stateGoExit({ state: navStates.projectsList })
const toOrganizations = stateGo(navStates.orgsList)

it.each([
  ['project', 'app.projects.tasks', {}, [toProjects]],
  ['project', 'app.projects.tasks', null, [toOrganizations]],
  ['organization', 'app.projects.tasks', {}, [toOrganizations]],
  ['project', 'app.settings', {}, []],
])('a deleted %s leads away from %s', (field, name, organization, ways) => {
  const dispatch = vi.fn()
  const bus = buildEventBus(vi.fn())
  const getState = () => ({ router: { currentState: { name } }, model: { organization } })
  leaveWhenDeleted(
    { root: 'app.projects', lists: { project: navStates.projectsList } },
    { scope: { $on: vi.fn() } as never, store: { getState, dispatch } as never, bus },
  )
  bus.broadcast(`event:deleting:${field}`)
  expect(dispatch.mock.calls.flat()).toEqual(ways)
})
