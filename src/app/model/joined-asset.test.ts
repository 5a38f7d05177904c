import { Subject } from 'rxjs'
import { expect, it } from 'vitest'
import { assignAssetToModel, assignProjectToModel } from './actions'
import { onPrjOrAstChanged } from './joined-asset'
import { at, startTestModel } from './test-model'

const settle = () => new Promise((resolve) => setTimeout(resolve))

it('an asset is joined to the current project for as long as it takes part in it', async () => {
  const record = new Subject<{ exists(): boolean }>()
  const isStored = (stored: boolean) => record.next({ exists: () => stored })
  const instances: Record<string, object> = { a1p1: at('a1p1') }
  const app = startTestModel({
    epics: [onPrjOrAstChanged],
    services: {
      FirebaseUtil: { firebaseRef: () => ({ observe: () => record }) },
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
  isStored(true)
  expect(await joined()).toBe('a1p1')
  app.dispatch(assignAssetToModel(null))
  expect(await joined()).toBeUndefined()
})
