/*
 * Checks where a deletion leads, with the listeners for projects and the asset controller on one
 * bus. Each case sets the page and the model, broadcasts one deletion and compares all that was
 * dispatched.
 */
import { expect, it, vi } from 'vitest'
import { AssetController } from '~/assets/screens/asset-controller'
import { buildEventBus } from '~/core-utilities/misc/event-bus'
import { leaveWhenDeleted } from './leave-deleted'
import { stateGo, stateGoExit } from './router-actions'
import { navStates } from './state-names'

const toProjects = stateGoExit({ state: navStates.projectsList })
const toOrganizations = stateGo(navStates.orgsList)

const organization = {}

// On "app.assets.tasks" the root "app.projects" does not match, so that way out comes from the
// asset controller. It stays silent on "app.assets.home", where the model has no asset-project.
it.each([
  ['project', 'app.projects.tasks', { organization }, [toProjects]],
  ['project', 'app.projects.tasks', {}, [toOrganizations]],
  ['organization', 'app.projects.tasks', { organization }, [toOrganizations]],
  ['project', 'app.settings', { organization }, []],
  ['project', 'app.assets.tasks', { organization, assetProject: {} }, [toProjects]],
  ['project', 'app.assets.home', { organization }, []],
])('a deleted %s leads away from %s', (field, name, model, ways) => {
  const dispatch = vi.fn()
  const bus = buildEventBus(vi.fn())
  const getState = () => ({
    router: { currentState: { name } },
    model,
  })
  const surroundings = {
    scope: { $on: vi.fn() } as never,
    store: { getState, dispatch } as never,
    bus,
  }
  leaveWhenDeleted(
    { root: 'app.projects', lists: { project: navStates.projectsList } },
    surroundings,
  )
  new AssetController(surroundings.scope, surroundings.store, bus)
  bus.broadcast(`event:deleting:${field}`)
  // Each dispatch has one argument, so flattening the calls gives the plain list of actions, and a
  // second answer to the same event would show.
  expect(dispatch.mock.calls.flat()).toEqual(ways)
})
