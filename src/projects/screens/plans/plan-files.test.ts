/*
 * Runs the export and import dialogs and the asset snapshot against a sample app, with the modal,
 * toast, download and notifications mocked. Commands pass through the addTask mock, which by
 * default forwards them to the sample app's queue, so a test can look at real replies or put its
 * own in their place. The helpers build the controllers by hand, with arguments in constructor
 * order. The sample app and its project are shared by all tests, while the mocks are set up anew
 * before each one.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { assignProjectToModel } from '~/app/model/actions'
import { type SampleApp, startSampleApp } from '~/app/model/test-app'
import { CsvImportService } from '~/core-utilities/csv-import'
import { ProjectImportExportService } from './import-export-service'
import type { PlanTarget } from './plan-target'
import { ProjectExportController } from './project-export-controller'
import { ProjectImportController } from './project-import-controller'

let app: SampleApp
let project: string
const modal = { hide: vi.fn(), cancel: vi.fn() }
const showI18nMessage = vi.fn()
const downloadAsTextFile = vi.fn()
const addNotification = vi.fn()
const addTask = vi.fn()

// The project is put into the store because the code under test reads the current project from
// there. Vitest runs the returned function as the teardown once the tests are done.
beforeAll(async () => {
  app = await startSampleApp('owner')
  project = app.idOf('projects', 'Mast strengthening 2026')
  const record = await app.get('ProjectDomain').$get(project)
  app.get('$ngRedux').dispatch(assignProjectToModel(record))
  return app.stop
})
// Clearing the mocks removes their recorded calls. Setting the implementation again matters as
// well, since an answer that one test gave to addTask would otherwise still be there in the next.
beforeEach(() => {
  vi.clearAllMocks()
  const queue = app.get('FirebaseQueueService')
  addTask.mockImplementation((...task: Parameters<typeof queue.addTask>) => queue.addTask(...task))
})

/**
 * The first argument of addTask is the command, which is what the tests compare.
 */
const sent = () => addTask.mock.calls.map(([command]) => command)
/**
 * The casts to never let these partial mocks stand in for any parameter type, so the compiler will
 * not notice a wrong order here.
 */
const services = () =>
  [{ showI18nMessage }, { downloadAsTextFile }, app.get('$ngRedux')] as unknown as [
    never,
    never,
    never,
  ]
const queue = () => [{ addNotification }, { addTask }] as unknown as [never, never]

const openExport = ({ project: id, assetLevel, type }: PlanTarget, name = 'North') =>
  new ProjectExportController(
    app.get('$rootScope').$new(true),
    modal as never,
    ...services(),
    ...queue(),
    id,
    name,
    assetLevel,
    type,
  )

/**
 * The empty object takes the place of $help, which these tests do not call.
 */
function openImport({ project: id, assetLevel, type }: PlanTarget) {
  const [toast, download, store] = services()
  return new ProjectImportController(
    app.get('$rootScope').$new(true),
    modal as never,
    toast,
    {} as never,
    download,
    store,
    CsvImportService,
    ...queue(),
    id,
    assetLevel,
    type,
  )
}

const own = (): PlanTarget => ({ project, assetLevel: false, type: 'project' })
/**
 * Reads the three collections as one string, so that any difference between two moments shows in a
 * plain comparison.
 */
const plan = () => JSON.stringify(['milestones', 'tasks', 'asset-tasks'].map(app.server.read))

/**
 * Each name holds something that a CSV round trip could damage: a formula sign, a leading
 * apostrophe, commas and quotes, a line break with a semicolon, letters outside Latin, or leading
 * zeros.
 */
const NAMES = [
  '=HYPERLINK("http://x")',
  "'=quoted",
  '-5 °C, "cold"',
  'two\nlines; one, task',
  'Ελευθερία ✓ 基礎',
  '007',
]

it('a plan changes nothing when its file comes back as it was or as spreadsheets write it', async () => {
  const rows = [
    ...NAMES.map((name) => ({ milestone_name: '+1 group', task_name: name })),
    { task_name: 'At midnight', task_scheduled: +new Date(2027, 2, 15), task_use_time: true },
    // As the noon of a day in Auckland, and in Los Angeles.
    { task_name: 'Far in the east', task_scheduled: Date.UTC(2027, 2, 14, 23) },
    { task_name: 'Far in the west', task_scheduled: Date.UTC(2027, 2, 15, 19) },
  ]
  // This goes straight to the app's queue and not through the mock, so it fills the plan without
  // being counted as sent.
  const command = { method: 'projects/import', ...own(), data: JSON.stringify(rows) }
  await app
    .get('FirebaseQueueService')
    .addTask(command, app.userId, '_root-api-queue', 'default_api')
  const before = plan()
  // The id of an asset's own plan is the asset's id followed directly by the project's id.
  const asset = { project: app.idOf('assets', 'Scar Top mast') + project, assetLevel: true }
  for (const target of [own(), { ...own(), type: 'asset' } as const, asset]) {
    await openExport(target).exportProject()
    const [text, name] = downloadAsTextFile.mock.lastCall ?? []
    expect(name).toBe('North.csv')
    // The second variant has upper-case booleans and bare line feeds, as a spreadsheet may save
    // them. Both must import without errors.
    for (const file of [text, text.replaceAll('false', 'FALSE').replaceAll('\r\n', '\n')]) {
      const dialog = openImport(target)
      await dialog.readCsvData(file)
      expect([dialog.errors, dialog.data?.length]).toEqual([null, expect.any(Number)])
      await dialog.save()
    }
  }
  // Three targets with one export and two imports each close the modal 3 × (1 + 2) = 9 times.
  expect(modal.hide).toHaveBeenCalledTimes(9)
  expect(plan()).toBe(before)
})

it('asks only for the columns that are wanted, and shows dates as they are meant', async () => {
  const dialog = openExport(own())
  // Of the 24 columns, the 6 update and delete commands are left out of exports, which leaves 18.
  expect(dialog.headers).toHaveLength(18)
  dialog.includeRequirements = false
  dialog.toggleIncludeRequirements()
  const row = { task_name: 'Dig', task_scheduled: new Date(2024, 2, 15, 14, 30).getTime() }
  const rows = [true, false].map((task_use_time) => ({ ...row, task_use_time }))
  addTask.mockResolvedValue({ data: JSON.stringify(rows) })
  await dialog.exportProject()
  // Seven of the 18 labels contain "requirement", counting the three that begin with
  // "file_requirement", so 11 remain.
  expect(JSON.parse(String(sent()[0]?.headers))).toHaveLength(11)
  expect(addNotification.mock.lastCall?.[0].name).toBe('Export Mast strengthening 2026 data')
  // The header line is cut off. The same moment is written with its time when task_use_time is
  // true and as a bare day when it is false.
  expect(downloadAsTextFile.mock.lastCall?.[0].split('\r\n').slice(1)).toEqual([
    ',,Dig,,03/15/2024 2:30 PM,true,,,,,',
    ',,Dig,,03/15/2024,false,,,,,',
  ])
})

// The last value is how often the modal closes. A reply that cannot be parsed still closes it,
// while a refused command leaves it open for another try; both show exactly one toast.
it.each([
  ['no rows', () => addTask.mockResolvedValue({ data: 'nonsense' }), 1],
  ['a refusal', () => addTask.mockRejectedValue({ statusCode: 400 }), 0],
])('tells when an export ends with %s', async (_, answer, closed) => {
  answer()
  await openExport(own()).exportProject()
  expect(modal.hide).toHaveBeenCalledTimes(closed)
  expect(downloadAsTextFile).not.toHaveBeenCalled()
  expect(showI18nMessage.mock.calls).toEqual([
    [{ messageId: 'projects.export.failure.message', type: 'error' }],
  ])
})

// The cases are a good file, unknown columns in a file with semicolons, a requirement column
// without a task column, and a quote that is never closed. The third yields no rows and no error
// text either.
it.each([
  ['task_name\nA', null, 1],
  ['Task Name;foo;Bar\nA;;', ['foo', 'Bar'].map((name) => expect.stringContaining(`"${name}"`)), 0],
  ['milestone_name,requirement_name\nA,B', null, 0],
  ['task_name\n"A', [expect.stringContaining('Line 2')], 0],
])('reads %j', async (text, errors, count) => {
  const dialog = openImport(own())
  // This first read yields rows, so the second one also proves that earlier rows do not outlive a
  // new text.
  await dialog.readCsvData('task_name\nSomething\nelse')
  await dialog.readCsvData(text)
  expect([dialog.errors, dialog.data?.length ?? 0]).toEqual([errors, count])
  if (count) return
  await expect(dialog.save()).rejects.toMatchObject([{ field: 'csvData' }])
  expect([sent().length, showI18nMessage.mock.lastCall?.[0].messageId]).toEqual([
    0,
    'projects.import.no.data.message',
  ])
})

it('lists what the server says of each row, and stays open', async () => {
  const dialog = openImport({ ...own(), type: 'asset' })
  // Row numbers count the header as row 1: "soon" is no date in row 2, and row 3 has a requirement
  // without a task. Row 4 is fine and is not listed.
  dialog.csvData = 'task_name,task_scheduled,requirement_name\nA,soon,\n,,Photo\nB,,'
  await expect(dialog.save()).rejects.toMatchObject({ statusCode: 400 })
  expect(dialog.errors).toEqual([
    expect.stringMatching(/^Row 2: "task_scheduled"/),
    expect.stringMatching(/^Row 3: /),
  ])
  expect(modal.hide).not.toHaveBeenCalled()
  expect(sent()[0]).toMatchObject({ type: 'asset', templateOptions: { addToExisting: true } })
  // This rejection has no errors member, so the dialog falls back to its one general line.
  addTask.mockRejectedValue({ message: 'No connection' })
  await expect(dialog.save()).rejects.toBeTruthy()
  expect(dialog.errors).toEqual(['An error occurred processing your request'])
})

/**
 * Texts come back as their own keys, and the modal is an empty object because the snapshot does
 * not use it.
 */
const snapshots = (confirm = async () => true) => {
  const [toast, download, store] = services()
  const locale = { DATETIME_FORMATS: { shortDate: 'M/d/yy' } }
  const texts = { text: (key: string) => key }
  return new ProjectImportExportService(
    ...([locale, {}, { confirm }, toast, texts] as unknown as [never, never, never, never, never]),
    download,
    store,
    ...queue(),
  )
}

// The two calls overlap, so they share one command. The declined popup afterwards sends nothing,
// which keeps the count at 1.
it('gives the state of all assets as a file once, however often it is asked for', async () => {
  const service = snapshots()
  await Promise.all([service.openProjectAssetsExport(), service.openProjectAssetsExport()])
  expect(downloadAsTextFile).toHaveBeenCalledExactlyOnceWith(
    expect.stringContaining('Scar Top mast'),
    'Mast_strengthening_2026_Assets_Snapshot.csv',
  )
  await snapshots(async () => false).openProjectAssetsExport()
  expect(sent()).toHaveLength(1)
})

it.each([
  [{ statusCode: 204, messageId: 'project.export.no.assets.message' }, 'info'],
  [{ statusCode: 500 }, 'error'],
  [null, 'error'],
])('says why there is no file of the assets: %j', async (reply, type) => {
  addTask.mockResolvedValue(reply)
  await snapshots().exportProjectAssets({ id: project, name: 'North' })
  expect(showI18nMessage.mock.calls).toEqual([[expect.objectContaining({ type })]])
})
