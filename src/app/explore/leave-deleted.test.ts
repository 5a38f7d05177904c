import { expect, it } from 'vitest'
import { organizationDeleted, projectDeleted } from '~/app/model/actions'
import { stateGoBack } from '~/app/navigation/router-actions'
import { navStates } from '~/app/navigation/state-names'
import { buildTestStore } from '~/state/epics/test-store'
import { onParentDeleted } from './leave-deleted'

const { orgsList, projectsList, assetProjectsList } = navStates

it.each([
  [projectDeleted, assetProjectsList, [stateGoBack({ state: projectsList })]],
  [projectDeleted, projectsList, []],
  [organizationDeleted, projectsList, [stateGoBack({ state: orgsList })]],
  [organizationDeleted, orgsList, []],
])('leaves a list when what it belongs to is deleted, and no other', (deleted, name, ways) => {
  const router = { currentState: { name } }
  const { dispatch, actions } = buildTestStore(() => ({ router }), [onParentDeleted])
  dispatch(deleted('1'))
  expect(actions.slice(1)).toEqual(ways)
})
