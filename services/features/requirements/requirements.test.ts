// @vitest-environment node
import { expect, test } from 'vitest'
import { findWrongCount } from '../../../src/requirements/file-count'
import type { FileRequirement } from '../../../src/requirements/requirement-record'
import { pushId } from '../../data/push-id'
import { enterCompany } from '../../test-company'
import { type TestMember, upload } from '../../test-member'

/**
 * One company serves the whole run, so what one test leaves behind is there for the next. Tests
 * therefore make their own requirements and compare counts on shared tasks with what they find
 * there.
 */
const {
  server,
  org,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('power_user', 'user')
const project = server.idOf('projects', 'Mast strengthening 2026')

/**
 * Members typed as never can be passed on without a cast, whatever a test expects them to be.
 */
const stored = (path: string) => server.read(path) as Record<string, never>
const listed = async (path: string) =>
  ((await rigger.call('GET', path)).body as { list: Record<string, never>[] }).list

/**
 * A new task for each call keeps the figures of one test apart from those of another. Both ids are
 * returned, because the storage path of an upload needs the task as well as the requirement.
 */
async function ask(fields: object = {}) {
  const created = await supervisor.call('POST', '/tasks', {
    name: 'Paint',
    projectId: project,
    orgId: org,
  })
  const taskId = (created.body as { id: string }).id
  const body = { name: 'Roof', taskId, projectId: project, ...fields }
  const { id } = (await supervisor.call('POST', '/file-requirements', body)).body as { id: string }
  return { taskId, id }
}

/** As the app does: into storage first, then into the requirement. */
async function add(
  { taskId, id }: { taskId: string; id: string },
  slot = pushId(),
  asset = pushId(),
) {
  // The command below sends only the requirement and the file, so the slot and the version reach
  // the server through this path. Its order is organization, project, task, requirement, slot,
  // version.
  const file = await upload(rigger, [org, project, taskId, id, slot, asset].join('/'))
  const attach = (member = rigger) =>
    member.command('requirements/files/add-file', { requirementId: id, fileId: file })
  // The file is attached once here and the answer kept; attach stays available for telling the
  // server again, also as another member.
  return { slot, asset, file, attach, reply: await attach() }
}

test('an uploaded file takes one place in its requirement, however often it is told', async () => {
  const asked = await ask()
  const { slot, asset, attach, reply } = await add(asked)
  expect(reply.statusCode).toBe(200)
  // Telling the same file again is answered like the first time and, as the count further down
  // shows, takes no second place. The supervisor is refused, since the rigger uploaded the file.
  expect((await attach()).statusCode).toBe(200)
  expect((await attach(supervisor)).statusCode).toBe(401)
  // After a lost answer the same file comes once more.
  const again = await add(asked, slot, asset)
  // The second upload has metadata of its own under a new id. The slot and version are already
  // taken by the first, so the answer is a success and the surplus metadata is gone.
  expect([again.reply.statusCode, stored(`file-metadata/${again.file}`)]).toEqual([200, null])
  // The first file moved the requirement from pending to in_progress; org and prj were copied from
  // the task.
  expect(stored(`file-requirements/${asked.id}`)).toMatchObject({
    status: 'in_progress',
    org,
    prj: project,
  })
  expect(await listed(`/file-requirements/${asked.id}/files`)).toMatchObject([
    {
      id: slot,
      ord: 1,
      tsk: asked.taskId,
      currentFileAsset: { id: asset, status: 'submitted', file: { name: 'a.txt' } },
    },
  ])
  // Three accepted calls, but one uploaded file in the figures.
  expect(await listed(`/project-tasks/${asked.taskId}/requirements`)).toMatchObject([
    { id: asked.id, collection: 'file-requirements', metrics: { fileUploadedCount: 1 } },
  ])
  expect(stored(`tasks-metrics/${asked.taskId}/data`)).toMatchObject({
    reqCount: 1,
    reqInProgress: 1,
  })

  // Another version takes the same place.
  const second = await add(asked, slot)
  // The number of places stays at one. The former version is archived, not deleted, and the place
  // now links to the new one.
  expect((await listed(`/file-requirements/${asked.id}/files`)).length).toBe(1)
  expect(stored(`file-assets/${asset}`).isArchived).toBe(true)
  expect(stored(`file-fulfillments/${slot}/currentFileAsset`)).toMatchObject({ id: second.asset })
})

test('a file that was uploaded for another place, or for one that has gone, is refused', async () => {
  const [one, other] = [await ask(), await ask()]
  const { file } = await add(one)
  // The path of the file names the first requirement while the command names the second, and the
  // two have to agree.
  const input = { requirementId: other.id, fileId: file }
  expect((await rigger.command('requirements/files/add-file', input)).statusCode).toBe(400)
  // The id was made up and has no record. The upload into storage still goes through; the refusal
  // comes with the command.
  const gone = { ...one, id: pushId() }
  expect((await add(gone)).reply.statusCode).toBe(404)
})

test('no file takes a place that belongs to another requirement', async () => {
  const [one, other] = [await ask(), await ask()]
  const { slot, asset } = await add(one)
  // Here path and command agree on the second requirement, so the refusal comes from the slot,
  // which already belongs to the first.
  expect((await add(other, slot)).reply.statusCode).toBe(401)
  expect(stored(`file-fulfillments/${slot}/currentFileAsset`)).toMatchObject({ id: asset })
})

test('no upload brings ids that the server makes of two others', async () => {
  const asked = await ask()
  const assetId = server.idOf('assets', 'Kirkby Lonsdale')
  const other = (await supervisor.call('POST', '/projects', { name: 'Goods yard', orgId: org }))
    .body as { id: string }
  // This is the id that the server will give the asset once it joins the other project. A file
  // brought in under it, as version or as slot, would occupy the id beforehand.
  const joined = assetId + other.id
  expect((await add(asked, pushId(), joined)).reply.statusCode).toBe(400)
  expect((await add(asked, joined)).reply.statusCode).toBe(400)
  const joining = { projectId: other.id, assetId }
  // The asset can still join, which shows that neither refused upload left anything in the way.
  expect((await supervisor.command('projects/assets/add', joining)).statusCode).toBe(200)
})

test('who may accept files reviews them, and can take that back', async () => {
  const asked = await ask()
  const { asset, slot, file } = await add(asked)
  const set = async (member: TestMember, status: string) =>
    (await member.call('PATCH', `/file-assets/status/${asset}`, { status })).status
  // The awaits in the array run one after the other, so the rigger's refusal comes before the
  // supervisor's approval.
  expect([await set(rigger, 'approved'), await set(supervisor, 'approved')]).toEqual([401, 200])
  // Giving the same status twice is no error, and approved can go back to submitted.
  expect([await set(supervisor, 'approved'), await set(supervisor, 'submitted')]).toEqual([
    200, 200,
  ])
  // Approved once more, so that the rigger's deletion meets an accepted file and needs the
  // stronger right.
  await set(supervisor, 'approved')
  const remove = (member: TestMember) =>
    member.command('delete', { collection: 'file-fulfillments', id: slot })
  expect((await remove(rigger)).statusCode).toBe(401)
  await set(supervisor, 'rejected')
  // The requirement itself is not approved, so after the rejection neither status asks for the
  // approval right and the rigger may delete.
  expect(stored(`file-requirements/${asked.id}`).status).toBe('in_progress')
  expect((await remove(rigger)).statusCode).toBe(200)
  // Deleting the place takes its version along, and the version in turn its metadata.
  expect([server.read(`file-assets/${asset}`), server.read(`file-metadata/${file}`)]).toEqual([
    null,
    null,
  ])
})

test('another version of a file begins anew, and takes the place of no approved one', async () => {
  const asked = await ask()
  const { asset, slot } = await add(asked)
  const review = (status: string) =>
    supervisor.call('PATCH', `/file-assets/status/${asset}`, { status })
  const statusOf = (path: string) => server.read(`${path}/status`)
  await review('approved')
  // An approved version has to lose its approval before another can follow. The next check shows
  // that the refused upload did not archive it.
  expect((await add(asked, slot)).reply.statusCode).toBe(401)
  expect(stored(`file-assets/${asset}`)).toMatchObject({ status: 'approved', isArchived: false })
  await review('rejected')
  const next = await add(asked, slot)
  expect(next.reply.statusCode).toBe(200)
  // The place and the new version begin at submitted, whereas the replaced version keeps the
  // decision that was made on it.
  expect([
    statusOf(`file-fulfillments/${slot}`),
    statusOf(`file-assets/${next.asset}`),
    statusOf(`file-assets/${asset}`),
  ]).toEqual(['submitted', 'submitted', 'rejected'])
  // The count goes by the status of the place. That went from rejected to submitted with the new
  // version, so 1 fell back to 0.
  expect(server.read(`file-requirements-metrics/${asked.id}/data/fileRejectedCount`)).toBe(0)
})

test('an enforced number of files is there before the work is handed in', async () => {
  // Minimum and maximum are both 2, so one file too many is refused just as one too few.
  const asked = await ask({ minimumFileCount: 2, maximumFileCount: 2, countIsEnforced: true })
  const submit = () =>
    rigger.call('PATCH', `/file-requirements/status/${asked.id}`, { status: 'submitted' })
  // One file of two, which is incomplete.
  await add(asked)
  expect(await submit()).toMatchObject({
    status: 400,
    body: { code: 'requirements.status.change.error.incomplete.message' },
  })
  const { asset } = await add(asked)
  const review = (status: string) =>
    supervisor.call('PATCH', `/file-assets/status/${asset}`, { status })
  // Two files are uploaded and one is rejected, which leaves one that counts.
  await review('rejected')
  expect((await submit()).status).toBe(400)
  await add(asked)
  const { item } = (await rigger.call('GET', `/file-requirements/${asked.id}`)).body as {
    item: FileRequirement
  }
  // Three uploaded less one rejected makes two, which fits. The app's own findWrongCount has to
  // reach the same result from the metrics as the server does.
  expect([item.metrics?.fileUploadedCount, findWrongCount(item)]).toEqual([3, null])
  // Without the rejection all three files count, one more than the maximum. Rejecting the file
  // again brings the number back to two.
  await review('submitted')
  expect((await submit()).status).toBe(400)
  await review('rejected')
  expect((await submit()).status).toBe(200)
  // A minimum above the maximum could not be met by any number of files.
  const wrong = { minimumFileCount: 3, maximumFileCount: 2 }
  expect((await supervisor.call('PATCH', `/file-requirements/${asked.id}`, wrong)).status).toBe(400)
})

test('what the template asks for is asked of each asset, now and later', async () => {
  const task = server.idOf('tasks', 'Measure the lean with the theodolite')
  const body = {
    name: 'Theodolite on its stand',
    taskId: task,
    projectId: project,
    templateOptions: { addToExisting: true },
  }
  const { id } = (await supervisor.call('POST', '/file-requirements', body)).body as { id: string }
  // The links kept under the template's requirement name its copies. There may be none yet, hence
  // the empty object.
  const copies = () =>
    Object.keys(server.read(`file-requirements-meta/${id}/links/asset-file-requirements`) ?? {})
  const assetTasks = Object.keys(stored(`tasks-meta/${task}/links/asset-tasks`))
  // With addToExisting there is one copy for each asset task that already exists.
  expect(copies().length).toBe(assetTasks.length)

  const asset = server.idOf('assets', 'Hawes cabinet 3')
  // An asset that joins later gets the template's tasks and, with them, one more copy of the
  // requirement.
  const joining = { projectId: project, assetId: asset, copyTasks: true }
  await supervisor.command('projects/assets/add', joining)
  expect(copies().length).toBe(assetTasks.length + 1)

  await supervisor.call('PATCH', `/file-requirements/${id}`, { name: 'Stand' })
  // One copy stands for the rest: the new name has reached it, and it still links to the
  // template's requirement.
  const [copy] = copies()
  expect(stored(`asset-file-requirements/${copy}`)).toMatchObject({
    name: 'Stand',
    requirement: { id },
  })
  // As long as the template asks for it, the name of a copy cannot be changed on the asset.
  const rename = await supervisor.call('PATCH', `/asset-file-requirements/${copy}`, {
    name: 'Other',
  })
  expect(rename.status).toBe(400)
})

test('what was handed in on an asset stays when the template asks for it no longer', async () => {
  const body = {
    name: 'Foot of the mast',
    taskId: server.idOf('tasks', 'Measure the lean with the theodolite'),
    projectId: project,
    formId: server.idOf('forms', 'Delivery note'),
    templateOptions: { addToExisting: true },
  }
  // Runs the same steps for files and forms and returns paths in place of ids, so that both sorts
  // can be handled together below. The one body serves both, though formId matters to forms.
  const askAll = async (sort: string) => {
    const { id } = (await supervisor.call('POST', `/${sort}`, body)).body as { id: string }
    const copies = Object.keys(stored(`${sort}-meta/${id}/links/asset-${sort}`))
    return { path: `${sort}/${id}`, copies: copies.map((copy) => `asset-${sort}/${copy}`) }
  }
  const [photos, forms] = [await askAll('file-requirements'), await askAll('form-requirements')]

  // The second copy of each sort is the one that gets work handed in; the others stay untouched.
  // The empty defaults are there for the type checker.
  const [photographed = '', answered = ''] = [photos.copies[1], forms.copies[1]]
  const { ast, assetTask } = stored(photographed) as Record<string, Record<string, string>>
  const requirementId = photographed.split('/')[1]
  // For an asset's task the path has one level more, the id made of asset and project, between the
  // project and the task.
  const place = [org, project, `${ast}${project}`, assetTask?.id, requirementId, pushId(), pushId()]
  const fileId = await upload(rigger, place.join('/'))
  await rigger.command('asset-requirements/files/add-file', { requirementId, fileId })
  // Replaces the first slash, so asset-form-requirements/x becomes
  // asset-form-requirements/status/x.
  await rigger.call('PATCH', `/${answered.replace('/', '/status/')}`, { status: 'submitted' })

  for (const { path } of [photos, forms])
    expect((await supervisor.call('DELETE', `/${path}`)).status).toBe(200)
  // Deleting the template's requirements removes the copies that nobody worked on and keeps the
  // two with a file or a submitted form.
  const left = [...photos.copies, ...forms.copies].filter((path) => server.read(path) !== null)
  expect(left).toEqual([photographed, answered])
  // The uploaded file has to outlast the deletion along with its requirement.
  expect(server.read(`file-metadata/${fileId}`)).not.toBeNull()
  // Each is its asset's own now.
  for (const path of left)
    expect(await supervisor.call('PATCH', `/${path}`, { name: 'Foot' })).toMatchObject({
      status: 200,
    })
})

test('reports a day that was answered far away as the one that was meant', async () => {
  const { taskId } = await ask()
  const formId = server.idOf('forms', 'Daily site diary')
  const body = { name: 'Diary', taskId, projectId: project, formId }
  const { id } = (await supervisor.call('POST', '/form-requirements', body)).body as { id: string }
  const { item } = (await rigger.call('GET', `/form-requirements/${id}`)).body as {
    item: { formResponse: { responses: object[] } }
  }
  const [day, ...others] = item.formResponse.responses
  // Months count from 0, so this is 13 January, 23:00 UTC. In Auckland, 13 hours ahead in summer,
  // it is noon on the 14th.
  const noonInAuckland = Date.UTC(2027, 0, 13, 23)
  const responses = [{ ...day, result: { value: noonInAuckland } }, ...others]
  const formResponse = { ...item.formResponse, responses }
  await rigger.call('PATCH', `/form-requirements/${id}`, { formResponse })
  // In London the moment still falls on the 13th. The report is expected to show 1/14/2027 all the
  // same, the day that was meant where the answer was given.
  const query = 'tz=Europe/London&dateOnlyFormat=M/d/yyyy'
  const report = await supervisor.call('GET', `/forms/${formId}/requirement-responses?${query}`)
  const row = expect.objectContaining({ Requirement: 'Diary', Day: '1/14/2027' })
  expect(report.body).toMatchObject({ list: expect.arrayContaining([row]) })
})

test('who does the work fills in its form, until it is accepted', async () => {
  const { taskId } = await ask()
  const forms = [server.idOf('forms', 'Delivery note'), server.idOf('forms', 'Daily site diary')]
  const body = { name: 'Steel', taskId, projectId: project, formId: forms[0] }
  const { id } = (await supervisor.call('POST', '/form-requirements', body)).body as { id: string }
  interface Shown {
    status: string
    metrics: Record<string, number>
    formResponse: {
      id: string
      fields: { id: string; title: string }[]
      responses: { result: object }[]
    }
  }
  const read = async () =>
    ((await rigger.call('GET', `/form-requirements/${id}`)).body as { item: Shown }).item
  const { formResponse } = await read()
  // Answers the first question and leaves the others as they were read. What is passed in more
  // comes last and can replace the id or the responses.
  const save = async (more: object = {}) => {
    const responses = formResponse.responses.map((answer, at) =>
      at ? answer : { ...answer, result: { value: 'Hollin' } },
    )
    const answers = { id: formResponse.id, responses, ...more }
    return (await rigger.call('PATCH', `/form-requirements/${id}`, { formResponse: answers }))
      .status
  }
  // A proper answer is saved, one that names another response is a conflict, and responses that
  // are not a list are malformed.
  expect([await save(), await save({ id: 'other' }), await save({ responses: 5 })]).toEqual([
    200, 409, 400,
  ])
  // Saving an answer moved the requirement out of pending, without anybody setting a status. The
  // two refused calls left the answer as it was.
  const filled = await read()
  expect([filled.status, filled.formResponse.responses[0]?.result]).toEqual([
    'in_progress',
    { value: 'Hollin' },
  ])
  expect(filled.metrics.formFieldTotal).toBe(formResponse.fields.length)
  // The rigger may answer the form but not change what is asked for.
  expect((await rigger.call('PATCH', `/form-requirements/${id}`, { name: 'Mine' })).status).toBe(
    401,
  )

  const { body: report } = await supervisor.call(
    'GET',
    `/forms/${forms[0]}/requirement-responses?tz=UTC&dateTimeFormat=M/d/yyyy`,
  )
  // The title of a question is the name of its column in the report.
  const row = {
    Requirement: 'Steel',
    Status: 'in_progress',
    [filled.formResponse.fields[0]?.title ?? '']: 'Hollin',
  }
  expect(report).toMatchObject({ list: expect.arrayContaining([expect.objectContaining(row)]) })

  // Returns the code of the refusal, because the reason differs below while the attempt stays the
  // same.
  const refusal = async () => {
    const answers = { formResponse: { id: formResponse.id, responses: [] } }
    const { body } = await rigger.call('PATCH', `/form-requirements/${id}`, answers)
    return (body as { code: string }).code
  }
  const setStatus = (path: string, status: string) =>
    supervisor.call('PATCH', `/${path}`, { status })
  // An approved task locks the requirements in it. That holds for the supervisor too, who cannot
  // cancel this one until the task is open again.
  await setStatus(`tasks/status/${taskId}`, 'approved')
  expect(await refusal()).toBe('failure.locked.message')
  const late = await setStatus(`form-requirements/status/${id}`, 'cancelled')
  expect(late.body).toMatchObject({ code: 'failure.locked.message' })
  // The task is reopened first, so that the next refusal can only come from the approved
  // requirement.
  await setStatus(`tasks/status/${taskId}`, 'in_progress')
  await setStatus(`form-requirements/status/${id}`, 'approved')
  expect(await refusal()).toBe('failure.approved.message')
  // The body is the one that worked above, apart from the form, so a form requirement cannot do
  // without one.
  expect(
    (await supervisor.call('POST', '/form-requirements', { ...body, formId: null })).status,
  ).toBe(400)
})

test('another form is asked for until somebody has answered the first, on whichever asset', async () => {
  const [first, second] = ['Delivery note', 'Daily site diary'].map((title) => ({
    id: server.idOf('forms', title),
    collection: 'forms',
    title,
  }))
  const { id } = (
    await supervisor.call('POST', '/form-requirements', {
      name: 'Steel',
      taskId: server.idOf('tasks', 'Measure the lean with the theodolite'),
      projectId: project,
      formId: first?.id,
      templateOptions: { addToExisting: true },
    })
  ).body as { id: string }
  const copies = Object.keys(stored(`form-requirements-meta/${id}/links/asset-form-requirements`))
  // The template's requirement comes first and its copies after it, so the last entry is a copy on
  // an asset.
  const all = [
    `form-requirements/${id}`,
    ...copies.map((copy) => `asset-form-requirements/${copy}`),
  ]
  const forms = () =>
    all.map((path) => {
      // The form is named in two places, by the requirement and by the response that belongs to
      // it. Both are read, as they must change together.
      const { form, formResponse } = stored(path) as Record<string, Record<string, string>>
      return [form?.id, server.read(`form-responses/${formResponse}/form`)]
    })
  const choose = (form: object | undefined) =>
    supervisor.call('PATCH', `/form-requirements/${id}`, { form, name: 'Renamed' })
  const have = (form: typeof first) => all.map(() => [form?.id, form?.id])

  // Nobody has answered yet, so the change reaches the template's requirement and its copies
  // alike.
  expect((await choose(second)).status).toBe(200)
  expect(forms()).toEqual(have(second))
  // Submitting a single copy is enough to count as an answer for them all.
  const handIn = (status: string) =>
    supervisor.call('PATCH', `/${all.at(-1)?.replace('/', '/status/')}`, { status })
  await handIn('submitted')
  // Copies of the records, to show afterwards that the refused change altered none of them.
  const before = all.map((path) => ({ ...stored(path) }))
  expect(await choose(first)).toMatchObject({
    status: 400,
    body: { code: 'requirements.forms.form.answered.message' },
  })
  expect(all.map(stored)).toEqual(before)
  // Naming the form that is already there is no change of form, so it passes in spite of the
  // answer.
  expect((await choose(second)).status).toBe(200)
  // Taking the submission back leaves no answer, as no question was filled in, and the form can be
  // changed again.
  await handIn('in_progress')
  expect((await choose(first)).status).toBe(200)
})

test('what the template asks for is corrected where nobody chose otherwise, in open work', async () => {
  const body = {
    name: 'Plumb line',
    description: 'From the north',
    maximumFileCount: 2,
    taskId: server.idOf('tasks', 'Measure the lean with the theodolite'),
    projectId: project,
    templateOptions: { addToExisting: true },
  }
  const { id } = (await supervisor.call('POST', '/file-requirements', body)).body as { id: string }
  const copies = Object.keys(stored(`file-requirements-meta/${id}/links/asset-file-requirements`))
    .map((copy) => `asset-file-requirements/${copy}`)
    .filter(
      (path) =>
        !/approved|cancelled/.test(
          String(server.read(`asset-tasks/${server.read(`${path}/assetTask/id`)}/status`)),
        ),
    )
  const [plain = '', own = '', done = ''] = copies
  // One copy gets a minimum of its own and another is approved, which makes two reasons not to
  // follow the template. The first stays as it came.
  await supervisor.call('PATCH', `/${own}`, { minimumFileCount: 0 })
  await supervisor.call('PATCH', `/${done.replace('/', '/status/')}`, { status: 'approved' })
  const correct = (change: object) => supervisor.call('PATCH', `/file-requirements/${id}`, change)
  await correct({ description: 'From the south', maximumFileCount: 5 })
  // A second correction, to show that the copy with its own minimum is still recognized after the
  // first one passed it.
  await correct({ countIsEnforced: true })
  const asked = (path: string) => {
    const { description, minimumFileCount, maximumFileCount, countIsEnforced } = stored(path)
    return [description, minimumFileCount, maximumFileCount, countIsEnforced]
  }
  // The plain copy takes over everything. The second follows in the description, but one number of
  // its own keeps all three settings of the count, so 5 does not replace 2. The approved one stays
  // as it was.
  expect([plain, own, done].map(asked)).toEqual([
    ['From the south', 1, 5, true],
    ['From the south', 0, 2, false],
    ['From the north', 1, 2, false],
  ])
})

test('the report names the asset of each answer, and every question', async () => {
  // Two questions share the title Status, which is also the name of a column that the report has
  // of its own. They are expected as Status (2) and Status (3), so that no answer hides another.
  const twice = [1, 2].map((id) => ({ id: `q${id}`, title: 'Status', type: 'text_short' }))
  const time = { id: 'q3', title: 'Time', type: 'duration', options: { defaultUnit: 'hours' } }
  const form = {
    title: 'Lean',
    fields: [...twice, time],
    organization: { id: org, collection: 'organizations' },
  }
  const { id: formId } = (await supervisor.call('POST', '/forms', form)).body as { id: string }
  const taskId = server.idOf('tasks', 'Measure the lean with the theodolite')
  const body = {
    name: 'Lean',
    taskId,
    projectId: project,
    formId,
    templateOptions: { addToExisting: true },
  }
  await supervisor.call('POST', '/form-requirements', body)
  const readReport = async () => {
    const report = await supervisor.call('GET', `/forms/${formId}/requirement-responses?tz=UTC`)
    return (report.body as { list: object[] }).list
  }
  const list = await readReport()
  // One row for each asset task; the template's own requirement gets none, as it is answered on
  // the assets.
  expect(list).toHaveLength(Object.keys(stored(`tasks-meta/${taskId}/links/asset-tasks`)).length)
  for (const row of list)
    expect(row).toMatchObject({
      Asset: expect.stringMatching(/./),
      Task: 'Measure the lean with the theodolite',
      Status: 'pending',
      'Status (2)': '',
      'Status (3)': '',
      Time: '',
    })

  // What a form starts with is no answer until somebody says so.
  const copy = Object.keys(stored(`forms-meta/${formId}/links/asset-form-requirements`)).find(
    (id) => {
      const task = server.read(`asset-form-requirements/${id}/assetTask/id`)
      // Needs an open task, because a finished one would lock the requirement against the
      // submission below.
      return server.read(`asset-tasks/${task}/status`) === 'pending'
    },
  )
  const countOf = async () => {
    const { body } = await supervisor.call('GET', `/asset-form-requirements/${copy}`)
    return (body as { item: { metrics: object } }).item.metrics
  }
  // The duration already has a starting value, yet none of the three questions counts as answered.
  expect(await countOf()).toEqual({ formFieldTotal: 3, formFieldComplete: 0 })
  await supervisor.call('PATCH', `/asset-form-requirements/status/${copy}`, { status: 'submitted' })
  // Submitting the form confirms that value, which makes one complete answer and puts it into the
  // report.
  expect(await countOf()).toEqual({ formFieldTotal: 3, formFieldComplete: 1 })
  expect(await readReport()).toContainEqual(
    expect.objectContaining({ Status: 'submitted', Time: '1 hours' }),
  )
})

test.each([
  ['requirements/create', { name: 'Mine', id: undefined }],
  ['requirements/update', { name: 'Mine' }],
  ['requirements/status/update', { status: 'approved' }],
  ['project/assets/requirements/propagate', { requirementType: 'file' }],
  ['delete', { collection: 'file-requirements' }],
])('the queue, too, refuses whoever has no right to %s', async (method, input) => {
  const { id, taskId } = await ask()
  // Holds the ids under the names that the various commands use. The input of a case is spread
  // after it, so create can take the id out again with undefined.
  const place = { id, requirementId: id, taskId, projectId: project }
  expect((await rigger.command(method, { ...place, ...input })).statusCode).toBe(401)
  // The refusal must come before any write, so name and status are still the first ones and the
  // task has no second requirement.
  expect(stored(`file-requirements/${id}`)).toMatchObject({ name: 'Roof', status: 'pending' })
  expect(await listed(`/project-tasks/${taskId}/requirements`)).toHaveLength(1)
})
