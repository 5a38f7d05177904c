/*
 * Runs the join of asset and project together with the deletion watchers against a fake database
 * record that the test switches on and off. It follows one record through its life: loaded, gone,
 * back again, and left when the asset is deselected.
 */
import { NEVER, Subject } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { assignAssetToModel, assignProjectToModel } from './actions'
import { deletionEpics } from './deletion-watch'
import { onPrjOrAstChanged } from './joined-asset'
import { at, startTestModel } from './test-model'

/**
 * The timer fires after the pending promise callbacks, so the lookups and the asap step for a
 * missing record are done by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve))

it('an asset is joined to the current project for as long as it takes part in it', async () => {
  const record = new Subject<object>()
  const isStored = (stored: boolean) =>
    record.next({ exists: () => stored, child: () => ({ val: () => null }) })
  const instances: Record<string, object> = { a1p1: at('a1p1') }
  const broadcast = vi.fn()
  const app = startTestModel({
    epics: [onPrjOrAstChanged, ...deletionEpics],
    services: {
      EventBus: { broadcast },
      FirebaseUtil: {
        // Other records never report a value, so only a1p1 can be seen to go.
        firebaseRef: ([, id]: string[]) => ({ observe: () => (id === 'a1p1' ? record : NEVER) }),
      },
      AssetProjectDomain: { $get: async (id: string) => instances[id] ?? null },
    },
  })
  const joined = async () => {
    await settle()
    return app.ids().assetProject
  }
  app.dispatch(assignProjectToModel(at('p1')))
  app.dispatch(assignAssetToModel(at('a1')))
  // What the device holds is there before the network.
  expect(await joined()).toBe('a1p1')
  isStored(false)
  expect(await joined()).toBeUndefined()
  // Whose page shows it must hear why it has gone.
  expect(broadcast.mock.calls).toEqual([['event:deleting:assetProject']])
  isStored(true)
  expect(await joined()).toBe('a1p1')
  app.dispatch(assignAssetToModel(null))
  expect(await joined()).toBeUndefined()
})
