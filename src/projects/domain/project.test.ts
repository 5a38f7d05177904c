/*
 * Tests project records against a sample app with a server of its own, which is started once and
 * shared by the tests. Each change is made through the record and then checked on what comes back
 * or on what the server has stored.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { constructAssetProjectId, deconstructAssetId, deconstructProjectId } from './project'

let app: SampleApp

beforeAll(async () => {
  app = await startSampleApp()
  // Vitest runs a function returned from beforeAll as the teardown, so this stops the app after
  // the tests.
  return app.stop
})

it('joins the ids of an asset and a project, and takes them apart', () => {
  // The project goes in first, but the asset's id comes first in the result.
  expect(constructAssetProjectId('p1', 'a10')).toBe('a10p1')
  expect(constructAssetProjectId('p1', null)).toBeNull()
  expect(deconstructAssetId('p1', 'a10p1')).toBe('a10')
  expect(deconstructProjectId('a10', 'a10p1')).toBe('p1')
})

describe('a project', () => {
  it('is created, changed and completed by the server', async () => {
    const projects = app.get('ProjectDomain')
    const organization = app.idOf('organizations', 'Calder Valley Field Services')
    const draft = projects.$factory.create({
      name: 'Mast inspection',
      organization: await app.get('OrganizationDomain').$get(organization),
    })
    const project = await draft.create()
    // Creation can resolve to nothing by its type; throwing here narrows it for the lines below.
    if (!project) throw new Error('No project was created')
    expect([project.name, project.status]).toEqual(['Mast inspection', 'pending'])

    project.name = 'Mast repair'
    await project.update()
    await projects.updateStatus(project, 'complete')
    const stored = app.server.read(`projects/${project.$id}`)
    expect(stored).toMatchObject({ name: 'Mast repair', status: 'complete' })
  })

  it('takes an asset in and lets it go', async () => {
    const project = await app.get('ProjectDomain').$get(app.idOf('projects', 'Site 2 access road'))
    const asset = app.idOf('assets', 'Hawes cabinet 3')
    const [joined] = (await project?.addAssets([asset])) ?? []
    expect(await joined?.getFullName()).toBe('Site 2 access road | Hawes cabinet 3')
    expect(joined?.status).toBe('pending')

    await project?.removeAsset(asset)
    // The joined record is gone from the server, not just from the project's list.
    expect(app.server.read(`asset-projects/${joined?.$id}`)).toBeNull()
  })
})
