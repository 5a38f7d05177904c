/*
 * Checks which single action a row's state and wanted ids give, from none at all to a full change
 * of organization. A row holds the start, the ids asked for and the action expected.
 */
import { expect, it } from 'vitest'
import { provideSignedInUserId } from '~/core-utilities/signed-in-user'
import type { RootState } from '~/state/root-state'
import { hydrateOrganization, hydrateProject, selectedAsset, selectedProject } from './actions'
import { syncModel } from './sync-model'
import { stateWith } from './test-state'

/**
 * Null and missing ids stay as they are; others become records with that `$id`.
 */
const stateOf = (...ids: (string | null)[]) => {
  const [organization, project, asset, assetProject] = ids.map((id) => id && { $id: id })
  return stateWith({ organization, project, asset, assetProject }) as unknown as RootState
}
const inAll = stateOf('o1', 'p1', 'a1', 'a1p1')
const context = (nextPrjId: string | null, nextAstId: string | null, id: string | null) => ({
  nextPrjId,
  nextAstId,
  nextAssetProjectId: id,
})

it.each([
  ['nothing', inAll, ['o1', 'p1'], null],
  ['the project', stateOf('o1', 'p1', null, null), ['o1', 'p2'], selectedProject('p2')],
  ['the asset', stateOf('o1', null, null, null), ['o1', null, 'a2'], selectedAsset('a2')],
  ['the project under its asset', inAll, ['o1', 'p2'], hydrateProject(context('p2', 'a1', 'a1p2'))],
  [
    'the asset in its project',
    inAll,
    ['o1', 'p1', 'a2'],
    hydrateProject(context('p1', 'a2', 'a2p1')),
  ],
  [
    'everything, without an asset',
    inAll,
    ['o2', 'p9'],
    hydrateOrganization({ userId: 'u1', nextOrgId: 'o2', ...context('p9', null, null) }),
  ],
  [
    'everything',
    inAll,
    ['o2', 'p9', 'a9'],
    hydrateOrganization({ userId: 'u1', nextOrgId: 'o2', ...context('p9', 'a9', 'a9p9') }),
  ],
])('changes %s', (_what, state, [orgId, projectId, assetId], action) => {
  provideSignedInUserId(() => 'u1')
  // A row with a third id asks for an asset, one with two does not. So `inAll` with `o1` and `p1`
  // expects null: `a1` stays, though nobody asked for it.
  expect(syncModel(state, orgId, projectId, assetId !== undefined, assetId)).toEqual(action)
})
