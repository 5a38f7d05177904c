/*
 * Checks requirements for files and the files handed in for them against a sample app with its own
 * server data. The first group covers storage paths, creation, refused status changes and missing
 * arguments; the second follows one file through its naming and review. The tests share one
 * running app, so what one of them creates or changes is there for those after it.
 */
import { afterAll, beforeAll, describe, expect, it, vi } from 'vitest'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'

let app: SampleApp
// Started once for the whole run; idOf then turns the sample names used below into ids.
beforeAll(async () => {
  app = await startSampleApp('power_user')
})
afterAll(() => app.stop())

const firstOf = async (name: string) => {
  const requirement = await app
    .get('FileRequirementDomain')
    .$get(app.idOf('file-requirements', name))
  // Fails with the name, so that missing sample data is not mistaken for a fault in the code under
  // test.
  if (!requirement) throw new Error(`There is no ${name}.`)
  return requirement
}

describe('a requirement for files', () => {
  it('says where a new file goes: into a place of its own or into that of a fulfilment', async () => {
    const requirement = await firstOf('Ground before')
    const taskId = requirement.$getLink('task').id
    // A requirement of a project's task has four parts above its files: organization, project,
    // task and its own id.
    const folder = [requirement.org, requirement.prj, taskId, requirement.$id].join('/')
    const [one, other] = [requirement.$generateFileRequest(), requirement.$generateFileRequest()]
    expect(one).toMatchObject({
      filename: 'Ground before',
      firebasePath: 'organizations/projects/tasks/file-requirements/file-fulfillments/file-assets',
    })
    // Two more parts must follow the folder: the fulfilment's place and the file's own.
    expect(one.path).toMatch(new RegExp(`^${folder}/[^/]+/[^/]+$`))
    // The last part but one is the place. Two requests without a fulfilment must differ there, or
    // two new files would share a place.
    expect(other.path?.split('/').at(-2)).not.toBe(one.path?.split('/').at(-2))
    expect(requirement.$generateFileRequest({ id: 'slot' }).path).toContain(`${folder}/slot/`)
  })

  it('names the place of an asset’s files, and none while it does not know all above it', () => {
    const Asset = app.get('AssetFileRequirementDomain')
    // The asset's part joins two ids, so 'A1' and 'P1' give 'A1P1' between the project and the
    // task.
    const record = { id: 'R1', org: 'O1', prj: 'P1', ast: 'A1', assetTask: { id: 'T1' } }
    expect(Asset.$getPath(record)).toBe('O1/P1/A1P1/T1/R1')
    const warn = vi.spyOn(console, 'warn').mockReturnValue()
    expect(Asset.$getPath({ ...record, prj: undefined })).toBeNull()
    expect(Asset.$generateFileRequest({ ...record, prj: undefined }).path).toBeNull()
    // One warning from each of the two calls without a project.
    expect(warn).toHaveBeenCalledTimes(2)
    warn.mockRestore()
  })

  it('is made by the server, for a task and with what it asks', async () => {
    const task = await app
      .get('TaskDomain')
      .$get(app.idOf('tasks', 'Order 400 m of guy wire, 16 mm'))
    const draft = app.get('FileRequirementDomain').$factory.create({ name: 'Invoice', task })
    const created = await draft.create()
    expect(created).toMatchObject({ name: 'Invoice', status: 'pending', maximumFileCount: 1 })
    // The draft was given only a name and a task, so the project must have come by way of the
    // task.
    expect(created?.prj).toBe(task?.$getLink('project').id)
  })

  it.each([
    ['in_progress', 'samestatus'],
    ['has_rejection', 'invalid'],
  ])('refuses to become %s by itself', async (status, reason) => {
    // The record is in progress already: asking for that again is 'samestatus', while
    // 'has_rejection' is another status and counts as invalid.
    const record = { id: 'x', collection: 'file-requirements', status: 'in_progress' }
    await expect(app.get('FileRequirementDomain').updateStatus(record, status)).rejects.toEqual({
      code: `requirements.status.change.error.${reason}.message`,
      rejectedValue: status,
    })
  })

  it('needs a file to add', async () => {
    // Taken off the class and called bare, so these two must work without a this.
    const { $addFileDomain, $replaceAsset } = app.get('AssetFileRequirementDomain')
    await expect($addFileDomain('r', null)).rejects.toBe(
      'AssetFileRequirementDomain.$addFileDomain missing required argument fileDomain',
    )
    await expect($replaceAsset('r', '', 'f')).rejects.toMatch('fileDomain or fulfillmentId')
    // An object of the wrong shape throws at once instead of rejecting, which is why the call is
    // wrapped in a function.
    expect(() => $addFileDomain('r', { id: 'only' })).toThrow('passed an invalid object')
  })
})

describe('a file that was handed in', () => {
  it('is called by its requirement once that is known', async () => {
    const requirement = await firstOf('Bundle labels')
    const [slot] = Object.keys(
      app.server.read(`file-requirements-meta/${requirement.$id}/links/files`) as object,
    )
    const { id } = app.server.read(`file-fulfillments/${slot}/currentFileAsset`) as { id: string }
    const file = await app.get('FileAssetDomain').$get(id)
    // The first call can only give the date, hence just a digit; it also starts the load that the
    // next line waits for.
    expect(file?.toString()).toMatch(/\d/)
    await vi.waitFor(() => expect(file?.toString()).toBe('Bundle labe… 1'))
    await file?.updateStatus('approved')
    // The next choice is compared with the status on the record, so the test waits until the
    // record shows this one.
    await vi.waitFor(() => expect(file?.status).toBe('approved'))
    // The same choice again takes the approval back, and choosing 'submitted' after that leaves
    // nothing to change.
    await file?.updateStatus('approved')
    await vi.waitFor(() => expect(file?.status).toBe('submitted'))
    await expect(file?.updateStatus('submitted')).rejects.toMatchObject({
      rejectedValue: 'submitted',
    })
  })
})
