// @vitest-environment node
import { expect, test } from 'vitest'
import { findMeantDay } from '../../../src/core-utilities/dates/days'
import { enterCompany } from '../../test-company'
import { enterAs } from '../../test-member'

type Row = Record<string, unknown>

const COLUMNS = [
  ...['milestone_name', 'milestone_description', 'task_name', 'task_description'],
  ...['task_scheduled', 'task_use_time', 'task_duration', 'task_duration_unit', 'task_status'],
  ...['requirement_name', 'requirement_description', 'requirement_type', 'requirement_status'],
  ...['file_requirement_max', 'file_requirement_min', 'file_requirement_enforced'],
]

/**
 * All tests below share this server and project, so what one stores is there for the next: the two
 * tasks named Same from the first test make a row fail in the third.
 */
const { server, owner } = await enterCompany('owner')
const project = server.idOf('projects', 'Mast strengthening 2026')

const assetProject = () => server.idOf('assets', 'Scar Top mast') + project
/**
 * One target for each kind of plan that demandPlan tells apart: the project's own, the template
 * (type asset in projects) and a single asset.
 */
const PLANS = [
  ['projects', () => ({ project, type: 'project' })],
  ['projects', () => ({ project, type: 'asset' })],
  ['asset-projects', () => ({ project: assetProject() })],
] as const

const exportRows = async (collection: string, target: object): Promise<Row[]> => {
  const headers = JSON.stringify(COLUMNS)
  return JSON.parse(
    (await owner.command(`${collection}/export`, { ...target, headers })).data ?? '',
  )
}
/**
 * Rows count from 2, as in a sheet whose first row holds the headers, so errors call the row at
 * index 0 "Row 2". Unless told otherwise, rows go to the project's own plan.
 */
const importRows = (rows: Row[], collection = 'projects', more: object = { project }) => {
  const data = JSON.stringify(rows.map((row, index) => ({ num: index + 2, ...row })))
  return owner.command(`${collection}/import`, { ...more, data })
}
const errorsOf = async (rows: Row[], ...more: [string?, object?]) =>
  JSON.parse((await importRows(rows, ...more)).errors ?? '[]')

/**
 * Three names and a pair each for files and forms make 3 + 2 × 2 = 7 collections, enough for all
 * three kinds of plan.
 */
const COLLECTIONS = ['milestones', 'tasks', 'asset-tasks'].concat(
  ['file-requirements', 'form-requirements'].flatMap((name) => [name, `asset-${name}`]),
)
const plan = () => JSON.stringify(COLLECTIONS.map(server.read))
const stored = (collection: string, name: string) =>
  Object.values(server.read(collection) as Record<string, Row>).filter((one) => one.name === name)

const photo = { requirement_name: 'Photo', file_requirement_max: 3, file_requirement_min: 2 }

/**
 * 17:00 UTC is noon in New York in winter (UTC-5) and 13:00 in summer, so the calendar day there
 * is the same all year.
 */
const toNewYorkNoon = (noon: number) => findMeantDay(noon, 0) + 17 * 3_600_000

test('a plan that comes back as it left changes nothing', async () => {
  const orgId = server.idOf('organizations', 'Calder Valley Field Services')
  // These two tasks share a name and differ in their description, so Shelf.find has to compare
  // fields to tell which one a row repeats, and throws if none fits.
  for (const description of ['first', 'second']) {
    const task = { projectId: project, orgId, name: 'Same', description }
    const { taskId } = await owner.command('tasks/create', task)
    await owner.command('requirements/create', { taskId, name: 'Photo' })
    const [formId] = Object.keys(server.read('forms') as object)
    await owner.call('POST', '/form-requirements', { taskId, formId, name: 'Checklist' })
  }
  // The leading space and the CRLF have to survive both ways, since trimmed text would count as a
  // change. Both rows below repeat them, as a task with two requirements takes two rows.
  const odd = { milestone_name: 'Twice', task_name: 'Odd', task_description: ' two\r\nlines' }
  const templateOptions = { addToExisting: true }
  for (const type of ['project', 'asset'])
    await importRows(
      [
        { ...odd, ...photo },
        { ...odd, requirement_name: 'Sketch', requirement_type: 'File' },
      ],
      'projects',
      { project, type, templateOptions },
    )
  expect(stored('file-requirements', 'Photo').at(-1)).toMatchObject({ maximumFileCount: 3 })
  // One Sketch row in the template becomes three stored requirements, because addToExisting also
  // hands the new task to the assets.
  expect(stored('asset-file-requirements', 'Sketch')).toHaveLength(3)
  expect(stored('form-requirements', 'Checklist')).toHaveLength(2)
  const before = plan()
  for (const [collection, target] of PLANS) {
    const rows = await exportRows(collection, target())
    // An empty export would come back without a change and prove nothing.
    expect(rows.length).toBeGreaterThan(5)
    // A day without a time comes back as its noon elsewhere, and a date without its seconds.
    const returned = rows.map(({ task_scheduled: date, ...row }) => ({
      ...row,
      task_scheduled:
        date && (row.task_use_time ? Number(date) + 30_000 : toNewYorkNoon(Number(date))),
    }))
    expect(await importRows(returned, collection, target())).toEqual({ statusCode: 200 })
  }
  expect(plan()).toBe(before)
})

test('rows make, change, rename and delete what they name', async () => {
  // Date.UTC counts months from 0, so 2 is March: 15 March 2027, 14:30 UTC.
  const scheduled = Date.UTC(2027, 2, 15, 14, 30)
  const group = { milestone_name: 'Фундамент' }
  expect(
    await importRows([
      { ...group, milestone_description: 'By May' },
      { ...group, task_name: 'Dig', task_duration: 1.5, task_duration_unit: 'hours' },
      { ...group, task_name: 'Dig', task_scheduled: scheduled, task_use_time: true },
      { task_name: 'Dig', task_description: 'Elsewhere' },
      { ...group, task_name: 'Pour' },
    ]),
  ).toEqual({ statusCode: 200 })
  // The two Dig rows of the group describe one task between them, and the third, without a
  // milestone, makes another. 1.5 hours are stored as 90 minutes.
  expect(stored('tasks', 'Dig')).toMatchObject([
    { duration: 90, scheduled, useTime: true, milestone: { collection: 'milestones' } },
    { description: 'Elsewhere' },
  ])
  // A dash empties a field, while a column left out keeps its value: the schedule goes, the 90
  // minutes stay.
  const rename = { ...group, task_name: 'Dig', task_name_update: 'Dig deep', task_scheduled: '-' }
  const rows = [rename, { ...group, task_name: 'Pour', task_name_delete: 'TRUE' }]
  // Whoever sends the same file again has what they want already.
  for (const _ of [1, 2]) expect(await importRows(rows)).toEqual({ statusCode: 200 })
  expect(stored('tasks', 'Dig deep')).toMatchObject([{ duration: 90 }])
  expect(stored('tasks', 'Dig deep')[0]).not.toHaveProperty('scheduled')
  expect([stored('tasks', 'Dig').length, stored('tasks', 'Pour')]).toEqual([1, []])
})

test('names every wrong row, and takes in none', async () => {
  const before = plan()
  // These are rows 2 to 14. Three pass: 2, the first to speak of Fine, 11, the first Photo of G,
  // and 14, which names nothing. The other ten fail, such as 7, which gives Fine a second
  // description.
  const errors = await errorsOf([
    { task_name: 'Fine', task_description: 'one' },
    { requirement_name: 'Photo' },
    { task_name: 'A', task_scheduled: null },
    { task_name: 'B', task_duration: 2, task_duration_unit: 'moons' },
    { milestone_name: 'C', task_description: 'of nothing', task_use_time: false },
    { task_name: 'Fine', task_description: 'two' },
    { task_name: 'Same', task_description: 'third' },
    { task_name: 'D', requirement_name: 'Photo', requirement_type: 'smell' },
    { task_name: 'E', task_name_update: 'F' },
    { task_name: 'G', ...photo },
    { task_name: 'G', requirement_name: 'Photo' },
    { task_name: 'G', requirement_name: 'Check', requirement_type: 'form' },
    { milestone_name: '', task_name: '' },
  ])
  expect(errors.map((error: string) => error.split(':')[0])).toEqual(
    [3, 4, 5, 6, 7, 8, 9, 10, 12, 13].map((row) => `Row ${row}`),
  )
  // Rows 2 and 11 were right, yet nothing of them is stored: one wrong row holds back the whole
  // import.
  expect(plan()).toBe(before)
})

test('the template gives new tasks to its assets if asked to, and keeps names alike', async () => {
  const copies = () => stored('asset-tasks', 'Paint').length
  const template = { project, type: 'asset' }
  // Without addToExisting a new task stays in the template and no asset gets a copy.
  await importRows([{ task_name: 'Paint' }], 'projects', template)
  expect(copies()).toBe(0)
  const templateOptions = { addToExisting: true }
  await importRows([{ task_name: 'Paint it' }], 'projects', { ...template, templateOptions })
  expect(stored('asset-tasks', 'Paint it')).toHaveLength(3)
  const asset = ['asset-projects', { project: assetProject() }] as const
  // Paint is in the template but not yet in this asset, where a row may add it: one copy, not
  // three.
  expect(await importRows([{ task_name: 'Paint' }], ...asset)).toEqual({ statusCode: 200 })
  expect(copies()).toBe(1)
  const renamed = [{ task_name: 'Paint it', task_name_update: 'Leave it' }]
  expect(await errorsOf(renamed, ...asset)).toEqual([
    'Row 2: The template says the "name" of this task.',
  ])
})

test('shows how far every asset is, to those who may take that along', async () => {
  const target = { projectId: project, timezoneOffset: 840, dateFormat: 'dd.MM.yyyy' }
  const command = ['projects/assets/export', { data: JSON.stringify(target) }] as const
  const orgId = server.idOf('organizations', 'Calder Valley Field Services')
  // A spreadsheet would take this name for a formula. The export puts an apostrophe in front to
  // keep it text, and the check looks for that right after a line break, where a row begins.
  const { assetId } = await owner.command('assets/create', { orgId, name: '=1+1' })
  await owner.command('projects/assets/add', { assetId, projectId: project })
  const { file = '' } = await owner.command(...command)
  expect(file).toContain("\r\n'=1+1,")
  const [header, row] = file.split('\r\n')
  expect(header).toMatch(/^\uFEFFName,ID Code,Address,/)
  expect(row).toMatch(
    /^Scar Top mast,CV-014,"Scar Top Lane, Malham",54.063,-2.158,.+,\d\d\.\d\d\.20\d\d$/,
  )
  const rigger = await enterAs(server, 'user')
  expect(await rigger.command(...command)).toMatchObject({ statusCode: 401 })
  await rigger.close()
})
