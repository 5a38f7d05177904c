// @vitest-environment node
import { get, ref, set, update } from 'firebase/database'
import { expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { hash } from './data/hash'
import { pushId } from './data/push-id'
import { linkTo } from './model'
import { enterCompany } from './test-company'
import type { TestMember } from './test-member'

/**
 * One server and its members serve all the tests below, so what an earlier test writes still
 * stands for the later ones.
 */
const {
  server,
  org,
  owner,
  user: rigger,
  stranger,
} = await enterCompany('owner', 'user', 'stranger')

/** What comes of one change by request, by command and in the database. */
const change = async (member: TestMember, collection: string, id: string, fields: object) => [
  (await member.call('PATCH', `/${collection}/${id}`, fields)).status,
  (await member.command(`${collection}/update`, { id, ...fields })).statusCode,
  await update(ref(member.database, `${collection}/${id}`), fields).then(
    () => 200,
    ({ message }) => message.replace(/^PERMISSION_DENIED: /, ''),
  ),
]

test('whichever way a record is written, its fields keep their form', async () => {
  const project = server.idOf('projects', 'Site 2 access road')
  const before = server.read(`projects/${project}`)
  // Each pair holds the fields to send and the reason that the database gives. The two statuses
  // come first in what `change` returns, hence `[400, 400, reason]`.
  const wrong: [fields: object, reason: string][] = [
    [{ name: { a: 1 } }, '"name" of projects can\'t be {"a":1}.'],
    [{ name: ' ' }, 'projects need "name".'],
    [{ description: 5 }, '"description" of projects can\'t be 5.'],
    [{ jpgQuality: 'high' }, '"jpgQuality" of projects can\'t be "high".'],
  ]
  for (const [fields, reason] of wrong)
    expect(await change(owner, 'projects', project, fields)).toEqual([400, 400, reason])
  // A refused write must leave nothing behind, not even those of its fields that were in order.
  expect(server.read(`projects/${project}`)).toEqual(before)
})

test('a refusal names the field, and says what a member can do about it', async () => {
  const project = server.idOf('projects', 'Site 2 access road')
  // 1001 letters is one more than the limit of 1000, so the second case fails by the narrowest
  // margin.
  const faults: [fields: object, fault: object][] = [
    [{ name: '' }, { field: 'name', code: 'default.blank.message' }],
    [
      { name: 'x'.repeat(1001) },
      {
        field: 'name',
        code: 'default.invalid.max.string.message',
        arguments: { max: 1000 },
      },
    ],
  ]
  // `toMatchObject` lets the body hold more properties, but compares the length of arrays: exactly
  // one fault may be reported for each case.
  for (const [fields, fault] of faults) {
    const { body } = await owner.call('PATCH', `/projects/${project}`, fields)
    expect(body).toMatchObject({ fieldErrors: [fault] })
  }
})

test('a link leads to a record of the organization that the writer sees, and nowhere else', async () => {
  const poc = (id: string, collection = 'personnel') => ({ poc: { id, collection } })
  const contact = server.idOf('personnel', 'Aiko Tanabe')
  const elsewhere = server.idOf('organizations', 'Bay Rescue Volunteers')
  // This person exists, but is linked to the other organization, so a check that merely looks for
  // the record would let the link through.
  const [volunteer] = Object.keys(
    server.read(`organizations-meta/${elsewhere}/links/personnel`) as object,
  )
  // The cases are an unknown id, a person from elsewhere, a right id under a wrong collection,
  // paths put into the id or the collection, and a text in place of a link.
  const wrong = [
    poc('nobody'),
    poc(String(volunteer)),
    poc(contact, 'teams'),
    poc(contact, `personnel-meta/${contact}`),
    poc('../_accounts'),
    poc(`${contact}/name`),
    { poc: 'a/b' },
  ]
  for (const fields of wrong) {
    const [request, command, database] = await change(owner, 'organizations', org, fields)
    // The fields stand on both sides so that a failure shows which case it came from.
    expect([fields, request, command]).toEqual([fields, 400, 400])
    expect(database).toMatch(/^"poc" of organizations /)
  }
  // The same member, field and record succeed with a proper link, so the refusals above were due
  // to the links and not to the owner's rights.
  expect(await change(owner, 'organizations', org, poc(contact))).toEqual([200, 200, 200])
})

test('a link that is no link does not move the lists that follow from it', async () => {
  const before = JSON.stringify(server.read('_accounts'))
  // Both links carry a path: the first collection reaches into `_accounts`, the second id runs on
  // to the stranger's own place among the members. Joined unchecked, they would point at lists
  // instead of at an organization.
  for (const organization of [
    { id: 'x', collection: '_accounts/by-email' },
    { id: `${org}/links/members/${stranger.uid}`, collection: 'organizations' },
  ]) {
    const task = { name: 'x', organization }
    expect((await stranger.call('POST', '/projects', task)).status).toBe(400)
    await expect(set(ref(stranger.database, 'projects/planted'), task)).rejects.toThrow()
    // As it may stand in a folder from before.
    server.write({ 'projects/planted': task })
    // Taking the record away is a change that lists could follow too, so it comes before the
    // comparison. It also clears the path for the next round.
    server.write({ 'projects/planted': null })
  }
  expect(JSON.stringify(server.read('_accounts'))).toBe(before)
})

test('a record made in the database is as whole as one that was asked for', async () => {
  const project = {
    name: 'Night works',
    isPrivate: true,
    organization: linkTo('organizations', org),
  }
  // The id is made on this side, because `set` needs the full path before anything is written.
  const id = pushId()
  await set(ref(rigger.database, `projects/${id}`), project)
  // Status, maker and date were not in what was set, so finding them here shows that they are
  // filled in for direct writes as well.
  expect((await rigger.call('GET', `/projects/${id}`)).body).toMatchObject({
    item: {
      ...project,
      status: 'pending',
      createdBy: linkTo('users', rigger.uid),
      dateCreated: expect.any(Number),
    },
  })
  // Its maker is its owner: the organization's role alone would not let them rename it.
  expect(await change(rigger, 'projects', id, { name: 'Night shift' })).toEqual([200, 200, 200])
  expect((await stranger.call('GET', `/projects/${id}`)).status).toBe(401)

  // These depart from the accepted project by another maker, a status other than pending, a
  // further field, a missing name, or by being no object at all.
  const forged = [
    { ...project, createdBy: linkTo('users', owner.uid) },
    { ...project, status: 'complete' },
    { ...project, isUrgent: true },
    { organization: project.organization },
    'a text',
  ]
  // Every attempt gets a fresh id, so none is refused merely because a record already stands
  // there.
  for (const record of forged)
    await expect(set(ref(rigger.database, `projects/${pushId()}`), record)).rejects.toThrow(
      'PERMISSION_DENIED',
    )
})

test('a record that is asked for again, as no answer came, is made once', async () => {
  const projectId = server.idOf('projects', 'Mast strengthening 2026')
  const count = () =>
    ['tasks', 'asset-tasks'].map((name) => Object.keys(server.read(name) as object).length)
  const [tasks = 0, copies = 0] = count()
  // The id is chosen before the first request and sent again with each repetition, which is what
  // ties the attempts together.
  const task = {
    id: pushId(),
    name: 'Torque the bolts',
    description: null,
    assetSpecific: true,
    projectId,
    orgId: org,
    templateOptions: { addToExisting: true },
  }
  const answer = { status: 200, body: { status: 200, id: task.id } }
  expect(await owner.call('POST', '/tasks', task)).toEqual(answer)
  await owner.call('PATCH', `/tasks/${task.id}`, { description: 'By the table.' })
  expect(await owner.command('tasks/create', task)).toEqual({ statusCode: 200, taskId: task.id })
  // Before the second try its maker has mended the name, and chosen a day.
  const mended = { ...task, name: 'Torque all bolts', scheduled: Date.UTC(2027, 1) }
  expect(await owner.call('POST', '/tasks', mended)).toEqual(answer)
  // Three creating calls succeeded, yet they add one task and its three copies. Made anew each
  // time, they would have added 3 and 9.
  expect(count()).toEqual([tasks + 1, copies + 3])
  // The repetition carried `description: null`, but the text patched in between stays, while the
  // changed name and the new day are taken over. `Date.UTC(2027, 1)` is 1 February, as months
  // count from 0.
  expect(server.read(`tasks/${task.id}`)).toMatchObject({
    name: 'Torque all bolts',
    description: 'By the table.',
    scheduled: Date.UTC(2027, 1),
  })
  // A known id alone does not make a repetition: another member sending the same task, or its
  // maker sending it with other privacy, gets 400.
  for (const [member, change] of [
    [rigger, {}],
    [owner, { isPrivate: true }],
  ] as const)
    expect((await member.call('POST', '/tasks', { ...task, ...change })).status).toBe(400)
})

test('a conditional write does not tell strangers what stands there', async () => {
  const socket = new WebSocket(`ws://localhost:${server.port}/.ws?v=5`)
  // Each question replaces the one message handler, so a question must be answered before the next
  // is put. The awaits below see to that.
  const ask = (guess: string) =>
    new Promise((resolve) => {
      const b = { p: `organizations/${org}/name`, d: guess, h: hash(guess) }
      socket.onmessage = ({ data }) => resolve(JSON.parse(String(data)).d.b)
      socket.send(JSON.stringify({ t: 'd', d: { r: 1, a: 'p', b } }))
    })
  // The server speaks first. Without waiting, that message would be taken for the answer to the
  // first guess, and sending before the socket is open would throw.
  await new Promise((resolve) => {
    socket.onmessage = resolve
  })
  // Equal answers mean that a guess which matches the stored name can't be told from one which
  // doesn't.
  expect(await ask('Calder Valley Field Services')).toEqual(await ask('Something else'))
  socket.close()

  const membership = `organizations-meta/${org}/links/members/${owner.uid}/role/id`
  // One guess is the value that stands there and the other is not; both must fail for want of
  // permission.
  for (const guess of ['owner', 'user'])
    await expect(set(ref(stranger.database, membership), guess)).rejects.toThrow(/permission/i)
  // Read by a member who may see it, the role is still what it was.
  expect((await get(ref(rigger.database, membership))).val()).toBe('owner')
})
