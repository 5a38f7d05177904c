// @vitest-environment node
import { ref, set } from 'firebase/database'
import { expect, test } from 'vitest'
import { keepOthers } from './features/shared/form-answers'
import { linkTo } from './model'
import { enterCompany } from './test-company'

const { server, org, owner, user } = await enterCompany('owner', 'user')
const project = server.idOf('projects', 'Mast strengthening 2026')

const create = async (collection: string, fields: object) => {
  const body = { orgId: org, projectId: project, ...fields }
  return ((await owner.call('POST', `/${collection}`, body)).body as { id: string }).id
}
const at = (coordinates: unknown) => ({ type: 'Feature', geometry: { type: 'Point', coordinates } })

const nested = (levels: number) => `${'{"a":'.repeat(levels)}1${'}'.repeat(levels)}`

test.each<[what: string, collection: string, fields: object, isFine?: true]>([
  ['endless duration', 'tasks', { duration: 1e300 }],
  ['name of a thousand letters and one', 'tasks', { name: 'x'.repeat(1001) }],
  ['description of a million', 'tasks', { description: 'x'.repeat(1e6) }, true],
  ['place that is a number', 'assets', { geo: at(5) }],
  ['place beyond the pole', 'assets', { geo: at([-2.158, 91]) }],
  ['endless address', 'assets', { geo: { properties: { address: 'x'.repeat(1001) } } }],
  ['place too deep to be shown', 'assets', { geo: nested(5000) }],
  ['place', 'assets', { geo: at([-2.158, 54.063]) }, true],
  ['place without coordinates', 'assets', { geo: at(null) }, true],
  ['colour that there is not', 'assets', { avc: 14 }],
  ['last colour', 'assets', { avc: 13 }, true],
])('a %s: %s take it only if it can be', async (_what, collection, fields, isFine) => {
  const id = await create(collection, { name: 'Mast' })
  const answers = [
    (await owner.call('PATCH', `/${collection}/${id}`, fields)).status,
    (await owner.command(`${collection}/update`, { id, ...fields })).statusCode,
  ]
  expect(answers).toEqual(isFine ? [200, 200] : [400, 400])
})

test('a time is one that dates can hold, by whichever way it comes', async () => {
  const id = await create('tasks', { name: 'Paint' })
  const target = linkTo('tasks', id)
  const wrong = [1e300, -1e17]
  const timer = (start: number) => ({ target, intervals: [{ start }], isStopped: true })
  for (const scheduled of wrong) {
    const task = { name: 'Paint', orgId: org, projectId: project, scheduled }
    const data = { taskId: id, scheduled }
    expect([
      (await owner.call('POST', '/tasks', task)).status,
      (await owner.call('PATCH', `/tasks/schedule/${id}`, { scheduled })).status,
      (await owner.command('tasks/schedule/update', { data })).statusCode,
      (await owner.call('POST', '/active-timers/_sync', timer(scheduled))).status,
    ]).toEqual([400, 400, 400, 400])
    await expect(set(ref(owner.database, `tasks/${id}/scheduled`), scheduled)).rejects.toThrow()
  }
  // Phones whose clock is wrong, or was set back while the timer ran.
  for (const start of [0, Date.UTC(1970, 0), Date.UTC(2099, 0)])
    expect((await owner.call('POST', '/active-timers/_sync', timer(start))).status).toBe(200)
  const intervals = [{ start: Date.UTC(2030, 0), end: Date.UTC(2026, 0) }]
  const { body } = await owner.call('POST', '/active-timers/_sync', { target, intervals })
  expect(body).toMatchObject({ totalTime: 0, intervals: [{ end: Date.UTC(2030, 0) }] })
})

const QUESTIONS = [
  { id: 'q1', title: 'Day', type: 'date' },
  { id: 'q2', title: 'Effort', type: 'duration', options: {} },
]

async function askForm() {
  const form = { title: 'Survey', fields: QUESTIONS, organization: linkTo('organizations', org) }
  const formId = await create('forms', form)
  const taskId = await create('tasks', { name: 'Survey' })
  const id = await create('form-requirements', { name: 'Survey', taskId, formId })
  return { id, formId, response: String(server.read(`form-requirements/${id}/formResponse`)) }
}

test('answers are what their questions can have', async () => {
  const { id, response } = await askForm()
  const day = (value: unknown) => ({ id: 'q1', type: 'date', result: { value } })
  const save = async (responses: unknown[]) => {
    const body = { formResponse: { id: response, responses } }
    return (await owner.call('PATCH', `/form-requirements/${id}`, body)).status
  }
  const untold = { result: { value: 'soon' } }
  for (const wrong of [5, 'x', day('2020-99-99'), day(1e300), untold])
    expect([wrong, await save([wrong])]).toEqual([wrong, 400])
  expect([await save([day(null)]), await save([day(Date.UTC(2026, 0)), null])]).toEqual([200, 200])
  // What came in before the rule keeps nobody from answering the rest.
  const old = [day('2020-99-99')]
  server.write({ [`form-responses/${response}/fields`]: JSON.stringify(old) })
  expect(
    await save([...old, { id: 'q2', type: 'duration', result: { value: 2, unit: 'h' } }]),
  ).toBe(200)
})

test('an export skips nothing and survives whatever is stored', async () => {
  const { id, formId, response } = await askForm()
  const task = await create('tasks', { name: 'Old data' })
  const mast = server.idOf('assets', 'Scar Top mast')
  const odd = { toString: 1, valueOf: 1 }
  const answers = [
    { id: 'q1', type: 'date', result: { value: '2020-99-99' } },
    { id: 'q2', type: 'duration', result: { value: odd, unit: odd } },
  ]
  await owner.call('POST', '/user-priorities', {
    targetId: task,
    targetCollection: 'tasks',
    priority: 2,
  })
  server.write({
    [`form-responses/${response}/fields`]: JSON.stringify(answers),
    [`form-requirements/${id}/isUnanswered`]: null,
    [`tasks/${task}/scheduled`]: -1e300,
    [`assets/${mast}/geo`]: JSON.stringify({ ...at(5), properties: { address: odd } }),
    'timer-activities/odd': {
      target: linkTo('tasks', task),
      by: linkTo('personnel', owner.uid),
      start: 1e300,
      end: -1e17,
      locCap: true,
    },
  })
  const report = async (path: string) => {
    const { status, body } = await owner.call('GET', path)
    return { status, rows: (body as { list: Record<string, unknown>[] } | null)?.list }
  }
  expect(await report(`/forms/${formId}/requirement-responses?tz=UTC`)).toMatchObject({
    status: 200,
    rows: [{ Requirement: 'Survey', Day: '2020-99-99', Effort: '' }],
  })
  const { rows: times } = await report('/timer-activities/_report?tz=UTC')
  expect(times).toContainEqual(
    expect.objectContaining({ 'Start Time': '1e+300', 'End Time': '-100000000000000000' }),
  )
  const { rows: pins } = await report('/next/user-priorities/_report?tz=UTC')
  expect(pins).toContainEqual(expect.objectContaining({ Name: 'Old data', Scheduled: '-1e+300' }))

  const data = JSON.stringify({ projectId: project })
  const { file = '' } = await owner.command('projects/assets/export', { data })
  expect(file).toContain('\r\nScar Top mast,CV-014,,,,')
  expect((await owner.call('GET', `/form-requirements/${id}`)).status).toBe(200)
})

test('a long text takes no longer than its length', async () => {
  const [blanks, dots] = [' '.repeat(150_000), `a@${'.a'.repeat(30_000)}`]
  const profile = { password: 'field-work', acceptTosAndPrivacy: true }
  const post = (path: string, body: object) =>
    fetch(`${server.url}${path}`, { method: 'POST', body: JSON.stringify(body) })
  const start = Date.now()
  expect(
    await Promise.all([
      post('/api/auth/signup', { profile: { ...profile, email: `${dots} ` } }),
      post('/api/auth/signup', { profile: { ...profile, email: 'a@b.c', firstName: blanks } }),
      owner.call('POST', '/organizations', { name: 'x'.repeat(7e6) }),
      owner.call('POST', `/organizations/${org}/projects/_sync-list`, { list: {}, filter: blanks }),
      owner.gateway('POST', '/request-upload', { path: `${org}/p`, filename: `a${blanks}b` }),
    ]).then((answers) => answers.map(({ status }) => status)),
  ).toEqual([400, 400, 400, 400, 400])
  const photos = server.idOf('file-requirements', 'Bundle labels')
  const data = JSON.stringify({ projectId: project, dateFormat: 'M'.repeat(1e6) })
  expect((await owner.command('projects/assets/export', { data })).statusCode).toBe(400)
  server.write({ [`file-requirements/${photos}/name`]: `a${blanks}b` })
  expect((await owner.call('GET', `/file-requirements/${photos}/zip-files`)).status).toBe(200)
  expect(Date.now() - start).toBeLessThan(1000)
})

test('a hundred thousand answers are compared as fast as they are read', () => {
  const fields = Array.from({ length: 100_000 }, (_, at) => ({ id: `q${at}` }))
  const known = [...fields].reverse()
  const start = Date.now()
  expect(
    keepOthers({ fields: '[]', formVersion: 'v1' }, { fields, known, formVersion: 'v1' }),
  ).toEqual(fields.map(() => null))
  expect(Date.now() - start).toBeLessThan(2000)
})

test('what a device noted on its way is logged once, however often it names the same hour', async () => {
  const target = linkTo('tasks', await create('tasks', { name: 'Drive round' }))
  const loc = Array.from({ length: 100_000 }, (_, tim) => ({ tim }))
  const start = Date.now()
  for (const [step, kept] of [
    [0, 1],
    [100, 1000],
  ] as const) {
    const intervals = Array.from({ length: 1000 }, (_, at) => ({
      start: 1e6 * kept + step * at,
      end: 1e6 * kept + step * at + 50,
    }))
    const timer = { target, intervals, loc, isStopped: true }
    const { body } = await owner.call('POST', '/active-timers/_sync', timer)
    expect((body as { intervals: unknown[] }).intervals).toHaveLength(kept)
  }
  expect(Date.now() - start).toBeLessThan(2000)
})

test('a colour is given to what has one in the app, and lacks it', async () => {
  const asset = await create('assets', { name: 'Pole' })
  const give = async (collection: string, id: string, avc: unknown) =>
    (await owner.command('avatars/legacy/color', { collection, id, avc })).statusCode
  const stored = (path: string) => (server.read(path) as { avc?: number }).avc
  const before = stored(`assets/${asset}`)
  expect([await give('projects', project, 3), await give('assets', asset, 14)]).toEqual([400, 400])
  expect(await give('assets', asset, (Number(before) + 1) % 14)).toBe(200)
  expect([stored(`projects/${project}`), stored(`assets/${asset}`)]).toEqual([undefined, before])
  for (const wrong of [null, 99]) {
    server.write({ [`assets/${asset}/avc`]: wrong })
    await give('assets', asset, 5)
    expect(stored(`assets/${asset}`)).toBe(5)
  }
})

test('a device is stored as the texts that name it, for the last member who used it', async () => {
  const add = (more: object, member = owner) =>
    member.command('users/notifications/mobile-push/tokens/add', { token: 't', ...more })
  expect((await add({ device: { a: { b: 1 } } })).statusCode).toBe(400)
  expect((await add({ device: 'ios' })).statusCode).toBe(200)
  await add({ token: 'another' })
  await add({}, user)
  const devices = ({ uid }: typeof user) =>
    Object.values(server.read(`_push-tokens/${uid}/mobile-push`) ?? {}).map(({ token }) => token)
  expect([devices(owner), devices(user)]).toEqual([['another'], ['t']])
})
