/*
 * Runs both epics of choose-first on one test store whose router stands on a fixed page,
 * dispatches the steps of a case in turn and compares the ways back that result. The order of the
 * steps is part of each case, since a page can open before or after it is known that nothing is
 * chosen.
 */
import { expect, it } from 'vitest'
import {
  assignOrganizationToModel,
  assignProjectToModel,
  projectDeleted,
  selectedAsset,
  selectedOrganization,
  selectedProject,
} from '~/app/model/actions'
import { at } from '~/app/model/test-model'
import { stateGoBack } from '~/app/navigation/router-actions'
import { assetsStates, navStates, projectStates } from '~/app/navigation/state-names'
import { stateChangeSuccess } from '~/platform/router-store'
import { buildTestStore } from '~/state/epics/test-store'
import { onNoOrganization, onNothingChosen } from './choose-first'

const { tasks } = projectStates
const opened = { type: stateChangeSuccess.TYPE, payload: {} }
const toOrganizations = [stateGoBack({ state: navStates.orgsList })]
const toProjects = [stateGoBack({ state: navStates.projectsList })]

// The first case stays still because no selection has been reported yet for the page change to be
// paired with. In the fourth, deleting p0 marks the project as missing, but assigning p1 takes
// that back before the page opens.
it.each([
  ['before the last project is known', tasks, [opened], []],
  ['when there is none', tasks, [opened, selectedProject(null)], toProjects],
  ['back on it after its deletion', tasks, [projectDeleted('p1'), opened], toProjects],
  ['once one is chosen', tasks, [projectDeleted('p0'), assignProjectToModel(at('p1')), opened], []],
  ['that needs none', navStates.projectsList, [selectedProject(null), opened], []],
  [
    'of an asset without one',
    assetsStates.assetsHome,
    [opened, selectedAsset(null)],
    [stateGoBack({ state: navStates.assetsList })],
  ],
  [
    'of an organization that cannot be had',
    navStates.projectsList,
    [opened, selectedOrganization('o1'), assignOrganizationToModel(null)],
    toOrganizations,
  ],
  [
    'of a new member',
    navStates.projectsList,
    [selectedOrganization(null), assignOrganizationToModel(null), opened],
    toOrganizations,
  ],
])('a page %s', (_when, name, steps, ways) => {
  const router = { currentState: { name } }
  const { dispatch, actions } = buildTestStore(
    () => ({ router }),
    [onNothingChosen, onNoOrganization],
  )
  for (const step of steps) dispatch(step)
  // The recorded actions include the steps themselves, so they are narrowed to the type of
  // stateGoBack, which toOrganizations shares.
  expect(actions.filter(({ type }) => type === toProjects[0]?.type)).toEqual(ways)
})
