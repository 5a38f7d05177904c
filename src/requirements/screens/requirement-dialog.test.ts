/*
 * Checks the dialog for a file requirement in a sample app, from what the opener passes on to what
 * the app's server holds afterwards. `open` builds the controller by hand from the arguments that
 * the mocked `$modal.show` recorded, so no dialog is drawn. The last cases call the in-place
 * editor alone, on a plain object.
 */
import type angular from 'angular'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { provideCurrentOrganization } from '~/core-utilities/current-organization'
import { TaskType } from '~/tasks/task-type'
import { FileRequirementEditor } from './file-requirement-editor'
import { buildRequirementCreateModals } from './requirement-create-modals'
import type { RequirementsFilesCreateController } from './requirements-files-create-controller'

let app: SampleApp
const $modal = { show: vi.fn(), hide: vi.fn(), cancel: vi.fn() }
const showI18nMessage = vi.fn()

beforeAll(async () => {
  app = await startSampleApp('admin')
  const organization = app.idOf('organizations', 'Calder Valley Field Services')
  provideCurrentOrganization(() => ({ id: organization, collection: 'organizations' }))
  const project = app.idOf('projects', 'Mast strengthening 2026')
  app.get('$ngRedux').dispatch(assignProjectToModel(await app.get('ProjectDomain').$get(project)))
  return app.stop
})
// Recorded calls have to go between tests, since the assertions count the calls to `hide` exactly.
beforeEach(() => void vi.clearAllMocks())

let scope: angular.IScope

/** As the dialog service does with what it is given to show. */
function open(taskType: TaskType, task: object, requirement: object | null = null) {
  const { openCreateFileRequirement } = buildRequirementCreateModals($modal as never)
  openCreateFileRequirement(requirement, task, { taskType })
  const [{ controller: Controller, locals }] = $modal.show.mock.lastCall as [
    { controller: typeof RequirementsFilesCreateController; locals: Record<string, never> },
  ]
  scope = app.get('$rootScope').$new()
  // The arguments follow the order of the controller's `$inject`, because no injector matches them
  // by name here.
  return new Controller(
    scope,
    $modal as never,
    { showI18nMessage } as never,
    app.get('$ngRedux'),
    { get: app.get } as never,
    task,
    locals.requirement as never,
    locals.ctrlConfig as never,
  )
}

it('gives a new requirement of the template to its assets, and closes with it', async () => {
  const id = app.idOf('tasks', 'Measure the lean with the theodolite')
  const task = (await app.get('TaskDomain').$get(id)) as object
  const dialog = open(TaskType.TEMPLATE, task)
  // The failed validation logs its errors with `console.warn`; this swallows that one call.
  vi.spyOn(console, 'warn').mockReturnValueOnce()
  await expect(dialog.save()).rejects.toBeTruthy()
  expect($modal.hide).not.toHaveBeenCalled()

  Object.assign(dialog.model, { name: 'Reading', maximumFileCount: 2 })
  // Two saves at once must act as one: both promises resolve, yet `hide` is expected a single
  // time.
  await Promise.all([dialog.save(), dialog.save()])
  expect($modal.hide).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ name: 'Reading' }))
  const created = app.idOf('file-requirements', 'Reading')
  expect(app.server.read(`file-requirements/${created}`)).toMatchObject({
    task: { id },
    maximumFileCount: 2,
  })
  expect(app.idOf('asset-file-requirements', 'Reading')).toBeTruthy()
})

it('changes what there is, or leaves it as it was', async () => {
  const id = app.idOf('file-requirements', 'Ground before')
  const requirement = await app.get('FileRequirementDomain').$get(id)
  if (!requirement) throw new Error('There is no such requirement')
  // An empty object will do for the task, because only a new requirement is built from it.
  const dialog = open(TaskType.PROJECT, {}, requirement)
  expect([dialog.header, dialog.options]).toEqual([
    'requirements.file.edit.subheader.label',
    undefined,
  ])
  requirement.description = 'From the gate.'
  // Leaving without saving must undo the edit on the instance, since the dialog works on the
  // requirement itself and not on a copy.
  scope.$destroy()
  expect(requirement.description).not.toBe('From the gate.')
  const next = open(TaskType.PROJECT, {}, requirement)
  requirement.description = 'From the road.'
  await next.save()
  // An edit closes the dialog without a value, whereas a new requirement is handed to `hide`.
  expect($modal.hide).toHaveBeenCalledExactlyOnceWith()
  expect(app.server.read(`file-requirements/${id}/description`)).toBe('From the road.')
})

it.each([
  ['onBlurMax', 3, 2, [2, 2]],
  ['onBlurMin', 5, 2, [5, 5]],
  ['onBlurMin', null, 2, [null, 2]],
] as const)('keeps the counts in order: %s with %s and %s', (leave, least, most, expected) => {
  // With 3 and 2 in `onBlurMax` the maximum was left last, so the minimum drops to 2. A null count
  // is not a number, so that pair stays as it is.
  const model = { minimumFileCount: least, maximumFileCount: most }
  new FileRequirementEditor({ getModel: () => model as never })[leave]()
  expect([model.minimumFileCount, model.maximumFileCount]).toEqual(expected)
})
