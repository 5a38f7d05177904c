import angular from 'angular'
import { beforeAll, describe, expect, it } from 'vitest'
import { model } from '~/app/model/reducers'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import type { StoreProvider } from '~/state/store/store-service'
import { permissionsModule } from '.'

const configureStore = (provider: StoreProvider) =>
  provider.createStoreWith({ model: 'modelReducer' })
configureStore.$inject = ['$ngReduxProvider']
const store = angular
  .module('test.model-store', ['ngRedux'])
  .config(configureStore)
  .value('modelReducer', model).name

let app: SampleApp
let open: string
let secret: string

beforeAll(async () => {
  app = await startSampleApp('admin', permissionsModule, store)
  open = app.idOf('projects', 'Site 2 access road')
  secret = app.idOf('projects', 'Tender for the southern dales')
  return app.stop
})

const memberIn = (collection: string, id: string) =>
  `${collection}-meta/${id}/links/members/${app.userId}`

describe('a check', () => {
  const mayEdit = (project: string) =>
    app.get('$permissions').checkProjectPermission(project, 'project_data_edit')

  it('asks the organization for a public project, and for a private one only its members', async () => {
    expect([await mayEdit(open), await mayEdit(secret), await mayEdit('none')]).toEqual([
      true,
      false,
      false,
    ])
    app.server.write({
      [memberIn('projects', secret)]: {
        isActive: true,
        role: { id: 'user', collection: '_roles' },
      },
    })
    const { permissions } = await app
      .get('$permissions')
      .getForProject({ canEdit: 'project_data_edit', canView: () => 'project_assets_view' }, secret)
    expect(permissions).toEqual({ canEdit: false, canView: true })
  })
})
