/*
 * Checks that the deletion of a project leads from the list of its assets to the projects, and
 * leads nowhere for a member who is already there.
 */
import { expect, it } from 'vitest'
import { projectDeleted } from '~/app/model/actions'
import { stateGoBack } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { buildTestStore } from '~/state/epics/test-store'
import { onProjectDeleted } from './leave-deleted'

const { projectsList, assetProjectsList } = navStates

it.each([
  [assetProjectsList, [stateGoBack({ state: projectsList })]],
  [projectsList, []],
])('when a project is deleted, %s leads to %j', (name, ways) => {
  const router = { currentState: { name } }
  const { dispatch, actions } = buildTestStore(() => ({ router }), [onProjectDeleted])
  dispatch(projectDeleted('1'))
  // The first recorded action is the deletion itself.
  expect(actions.slice(1)).toEqual(ways)
})
