// @vitest-environment node
import { beforeAll, describe, expect, test } from 'vitest'
import { enterCompany } from '../test-company'
import type { TestMember } from '../test-member'

/**
 * Milestones and tasks come as rows of one list, so what just some of them have is optional. A
 * task's metrics have no taskCount, which tells the two apart below.
 */
interface Row {
  id: string
  collection: string
  name: string
  ETag: string
  status: string
  description?: string
  validStatuses: string[]
  metrics?: { taskCount: number }
  milestone?: object
}

/**
 * Set in beforeAll, so it is still undefined while the describe bodies are collected. Most tests
 * add to this one project, and what an earlier one leaves there shows in later lists.
 */
let projectId: string

/**
 * Awaited at the top of the module, so the company and its members exist before any test is
 * registered. The three differ in rights: the rigger may hand work in, the supervisor also plans
 * and approves, and the owner may override and work in finished projects.
 */
const {
  server,
  org: orgId,
  owner,
  power_user: supervisor,
  user: rigger,
} = await enterCompany('owner', 'power_user', 'user')

beforeAll(async () => {
  projectId = await create('projects', { name: 'Chimney' })
})

/**
 * Values in the body come last and win, so a test can name another projectId. Checking the answer
 * here makes a refused creation fail at once, and not later through a missing id.
 */
async function create(collection: string, body: object, member = owner) {
  const answer = await member.call('POST', `/${collection}`, { orgId, projectId, ...body })
  expect(answer).toEqual({ status: 200, body: { status: 200, id: expect.any(String) } })
  return (answer.body as { id: string }).id
}
const list = async (path: string, member = owner) =>
  ((await member.call('GET', `/${path}`)).body as { list: Row[] }).list
const namesIn = async (path: string, member = owner) =>
  (await list(path, member)).map(({ name }) => name)
const find = async (path: string, name: string) =>
  (await list(path)).find((row) => row.name === name) as Row
/**
 * Reads the server's store past routes and views: fields that a view adds or fills in from
 * elsewhere do not show here.
 */
const stored = (path: string) => server.read(path) as Record<string, unknown>

describe('the list of a project’s tasks', () => {
  let path: string

  beforeAll(async () => {
    // Cannot be built where it is declared, because projectId has no value until the outer
    // beforeAll has run, which it does before this one.
    path = `projects/${projectId}/project-tasks`
    const milestoneId = await create('milestones', { name: 'Scaffold', assetSpecific: false })
    await create('tasks', { name: 'Order tubes', milestoneId, description: 'Steel, 6 m' })
    await create('tasks', { name: 'Ask the neighbours' })
    await create('tasks', { name: 'Offer', isPrivate: true })
  })

  test('has the milestones first, with the tasks that the member sees in each', async () => {
    const shown = async (member: TestMember) =>
      (await list(path, member)).map(({ name, metrics }) => [name, metrics?.taskCount])
    // The placeholder stands for tasks without a milestone, here 'Ask the neighbours' and 'Offer',
    // hence 2. Tasks follow by name and not in the order of their creation, which began with
    // 'Order tubes'.
    expect(await shown(owner)).toEqual([
      ['placeholder', 2],
      ['Scaffold', 1],
      ['Ask the neighbours', undefined],
      ['Offer', undefined],
      ['Order tubes', undefined],
    ])
    // The owner's private 'Offer' is missing from the rows and from the count as well: a count of
    // 2 would give away that there is a hidden task.
    expect(await shown(rigger)).toEqual([
      ['placeholder', 1],
      ['Scaffold', 1],
      ['Ask the neighbours', undefined],
      ['Order tubes', undefined],
    ])
    // The placeholder belongs to the list of tasks alone. 'Scaffold' was made with assetSpecific
    // false, so the template's milestones stay empty.
    expect(await namesIn(`projects/${projectId}/project-milestones`)).toEqual(['Scaffold'])
    expect(await namesIn(`projects/${projectId}/template-milestones`)).toEqual([])
  })

  // The word steel finds 'Order tubes' through its description, 'Steel, 6 m', whatever the case.
  // Both visible tasks are pending, unscheduled and assigned to nobody, so leaving out any of
  // these leaves none.
  test.each([
    ['filter=steel', ['Order tubes']],
    ['filterOptions={"status":{"pending":false}}', []],
    ['filterOptions={"calStat":{"not_scheduled":false}}', []],
    ['filterOptions={"dateRange":{"useAfter":true}}', []],
    ['filterOptions={"user":{"assignedToNone":false}}', []],
    ['filterOptions={"milestone":{"id":{"all":true}}}', ['Ask the neighbours', 'Order tubes']],
  ])('keeps the milestones whatever is filtered out: %s', async (query, tasks) => {
    expect(await namesIn(`${path}?${query}`, rigger)).toEqual(['placeholder', 'Scaffold', ...tasks])
  })

  test('finds a day that was planned far away by its date', async () => {
    // Noon of the same day in two zones is 21 hours apart: East is 23:00 UTC on the 30th, West
    // 20:00 UTC on the 31st.
    const days = { East: '2027-01-31T12:00+13:00', West: '2027-01-31T12:00-08:00' }
    for (const [name, noon] of Object.entries(days))
      await create('tasks', { name, scheduled: Date.parse(noon) })
    // Seen from -10:00, East falls at 13:00 on the 30th; seen from +13:00, West falls at 09:00 on
    // 1 February. Comparing bare instants would put them on the wrong day there.
    for (const zone of ['+13:00', '+05:30', '-10:00']) {
      // Hides the outer find within this loop: this one asks for a range of whole days as the
      // searcher's zone has them.
      const find = async (from: string, to: string) => {
        const dateRange = {
          ...{ useAfter: true, afterDate: Date.parse(`${from}T00:00${zone}`) },
          ...{ useBefore: true, beforeDate: Date.parse(`${to}T23:59:59.999${zone}`) },
        }
        const query = `filterOptions=${JSON.stringify({ dateRange })}`
        // Milestones and the placeholder pass any filter, so just the two tasks of this test are
        // compared.
        return (await namesIn(`${path}?${query}`)).filter((name) => name in days)
      }
      expect(await find('2027-01-31', '2027-01-31'), zone).toEqual(['East', 'West'])
      // The days on either side must stay empty too, or a search that is merely generous by some
      // hours would pass. The zone given to expect names the failing round.
      expect(await find('2027-01-01', '2027-01-30'), zone).toEqual([])
      expect(await find('2027-02-01', '2027-02-28'), zone).toEqual([])
    }
  })

  test('shows members what is theirs', async () => {
    // Work is assigned to a personnel record and not to a user, so the rigger's own is looked up
    // among the aliases of the account.
    const [person] = Object.keys(stored(`personnel-meta/${rigger.uid}/links/aliases`))
    const crew = server.idOf('teams', 'Coast crew')
    const assign = (name: string, id: string, collection: string, member: TestMember) =>
      create('tasks', { name, assignedTo: { id, collection } }, member)
    await assign('Climb', String(person), 'personnel', supervisor)
    await assign('Carry', crew, 'teams', supervisor)
    const mine = (options: object) =>
      namesIn(`${path}?filterOptions=${JSON.stringify({ user: options })}`, rigger)
    // The first two rows are the placeholder and 'Scaffold', which no filter removes.
    expect((await mine({ assignedToUser: true })).slice(2)).toEqual(['Climb'])
    // 'Carry' went to the crew and not to the person, so it takes the second option to find it.
    expect((await mine({ assignedToUser: true, assignedToTeam: true })).slice(2)).toEqual([
      'Carry',
      'Climb',
    ])
  })
})

test('work of whom there is no more is nobody’s, until somebody takes it on', async () => {
  const toTeam = {
    id: await create('teams', { name: 'Night crew', type: server.idOf('team-types', 'Crew') }),
    collection: 'teams',
  }
  const id = await create('tasks', { name: 'Lay the cable', assignedTo: toTeam })
  const path = `projects/${projectId}/project-tasks?filterOptions=`
  const found = async (user: object) =>
    (await namesIn(path + JSON.stringify({ user }))).includes('Lay the cable')
  // With assignedToAny false, tasks that somebody has are left out. The team still exists, so this
  // one is not found yet.
  expect(await found({ assignedToAny: false })).toBe(false)
  const channel = () => server.read(`tasks-meta/${id}/channels/data`)
  const made = channel()
  await owner.call('PATCH', `/teams/${toTeam.id}`, { name: 'Late crew' })
  const renamed = channel()
  await owner.command('delete', toTeam)
  // Three different values mean that the task's channel moved both when its team was renamed and
  // when it was deleted, though nobody changed the task itself. Screens that show the name of the
  // team depend on that.
  expect(new Set([made, renamed, channel()]).size).toBe(3)
  // The same filter now finds the task, and leaving out those of nobody hides it: a link to a
  // deleted team counts as no assignee.
  expect([await found({ assignedToAny: false }), await found({ assignedToNone: false })]).toEqual([
    true,
    false,
  ])
  const { body } = await owner.call('GET', `/tasks/${id}`)
  expect((body as { item: object }).item).not.toHaveProperty('assignedTo')
})

test('a status is set by whoever may, and keeps when and by whom work was handed in', async () => {
  const id = await create('tasks', { name: 'Sweep' })
  let told: unknown
  // Returns the status code and keeps the item of the latest answer in told, so a refused call
  // replaces what the one before it had told.
  const set = async (member: TestMember, status: string) => {
    const { status: code, body } = await member.call('PATCH', `/tasks/status/${id}`, { status })
    told = (body as { item?: Row }).item
    return code
  }
  const read = async (member: TestMember) =>
    ((await member.call('GET', `/tasks/${id}`)).body as { item: Row }).item
  // These are the three statuses that ask for the right to submit. The others need the right to
  // approve, or are open to nobody.
  expect((await read(rigger)).validStatuses).toEqual(['pending', 'in_progress', 'submitted'])
  // The calls in the array run one after the other, so the refused approval comes first and the
  // submission finds the task still pending.
  expect([await set(rigger, 'approved'), await set(rigger, 'submitted')]).toEqual([401, 200])
  const { submittedOn } = stored(`tasks/${id}`)
  // The supervisor may approve, yet gets 401 for has_rejection, as no member can set that one by
  // hand.
  expect([await set(supervisor, 'has_rejection'), await set(supervisor, 'approved')]).toEqual([
    401, 200,
  ])
  // Approval carries the mark of submission too, but must not renew it: time and person stay those
  // of the rigger.
  expect(stored(`tasks/${id}`)).toMatchObject({
    submittedOn,
    submittedBy: rigger.uid,
    approvedBy: supervisor.uid,
  })
  const by = {
    submittedBy: { collection: 'personnel', name: 'Jonah Whitfield' },
    approvedBy: { name: 'Priya Nair' },
  }
  expect(await read(owner)).toMatchObject(by)
  // Screens show it before their lists have heard.
  expect(told).toMatchObject({ ...by, submittedOn, approvedOn: expect.any(Number) })
  // Going back to a status without marks clears them. The answer says so with null, for a screen
  // would otherwise keep showing the old values.
  await set(supervisor, 'in_progress')
  expect(told).toMatchObject({ submittedOn: null, submittedBy: null, approvedOn: null })
  // In the store the fields are gone altogether. The pattern covers the time and the person of
  // both submission and approval.
  expect(Object.keys(stored(`tasks/${id}`)).filter((key) => /^(submi|appr)/.test(key))).toEqual([])
})

test('a plan changes by commands of its own, until the work is handed in', async () => {
  const id = await create('tasks', { name: 'Paint' })
  const change = async (member: TestMember, body: object, action = 'schedule') =>
    (await member.call('PATCH', `/tasks/${action}/${id}`, body)).status
  expect(await change(rigger, { scheduled: 1000 })).toBe(401)
  expect(await change(supervisor, { scheduled: 1000, useTime: true })).toBe(200)
  // An ordinary change takes the name and passes over the schedule without refusing the request:
  // 1000 is still there below, not 5.
  await owner.call('PATCH', `/tasks/${id}`, { name: 'Paint it', scheduled: 5 })
  // This command gets its input as JSON text under data, unlike the route. It changes useTime and
  // leaves the date that it does not mention.
  const command = { data: JSON.stringify({ taskId: id, useTime: false }) }
  await supervisor.command('tasks/schedule/update', command)
  const [planner] = Object.keys(stored(`personnel-meta/${supervisor.uid}/links/aliases`))
  expect(stored(`tasks/${id}`)).toMatchObject({
    name: 'Paint it',
    scheduled: 1000,
    useTime: false,
    scheduledBy: { id: planner },
  })
  await rigger.call('PATCH', `/tasks/status/${id}`, { status: 'submitted' })
  // The answer is 400 and not 401: the supervisor has the right to plan, but work that is handed
  // in has a settled plan.
  expect(await change(supervisor, { scheduled: 2000 })).toBe(400)
  expect(await change(supervisor, { submittedOn: 3000 }, 'schedule-override')).toBe(401)
  // The override can move the time of submission but not remove it, even for the owner; that is
  // left to a change of status.
  expect(await change(owner, { submittedOn: null }, 'schedule-override')).toBe(400)
  expect(await change(owner, { submittedOn: 3000 }, 'schedule-override')).toBe(200)
  expect(stored(`tasks/${id}`)).toMatchObject({ scheduled: 1000, submittedOn: 3000 })
})

test('a task and all that it belongs to are of one project', async () => {
  const elsewhere = await create('projects', { name: 'Elsewhere' })
  const milestoneId = await create('milestones', { name: 'Far away', projectId: elsewhere })
  const task = { name: 'Lost', orgId, projectId }
  const id = await create('tasks', task)
  // The id of an asset in a project is the asset's id followed directly by the project's. This one
  // belongs to another project than the task.
  const assetProjectId =
    server.idOf('assets', 'Bowland Knotts mast') +
    server.idOf('projects', 'Mast strengthening 2026')
  // A new task, a changed one and one on an asset take different ways in, and each must meet the
  // same check.
  const answers = [
    await owner.call('POST', '/tasks', { ...task, milestoneId }),
    await owner.call('PATCH', `/tasks/${id}`, { milestoneId }),
    await owner.call('POST', '/asset-tasks', { ...task, assetProjectId }),
  ]
  expect(answers.map(({ status }) => status)).toEqual([400, 400, 400])
})

test('finished work takes no new tasks, except from those who may reopen it', async () => {
  const done = await create('projects', { name: 'Done' })
  const task = { name: 'One more', orgId, projectId: done }
  // Made while the project is still open, so that there is a task whose deletion can be refused.
  const id = await create('tasks', task, supervisor)
  await owner.call('PATCH', `/projects/status/${done}`, { status: 'complete' })
  const ask = async ({ call }: TestMember) => [
    (await call('POST', '/tasks', task)).status,
    (await call('DELETE', `/tasks/${id}`)).status,
  ]
  // The supervisor has to ask first: the refused deletion leaves the task for the owner, whose own
  // call removes it.
  expect([await ask(supervisor), await ask(owner)]).toEqual([
    [401, 401],
    [200, 200],
  ])
})

test('people hear of what they have to do, and the feeds of how it came', async () => {
  const entriesOf = (collection: string, id: string) =>
    Object.values(
      stored(`${collection}-meta/${id}/links/feed`) as Record<
        string,
        { msg: string; data: object }
      >,
    ).filter(({ msg }) => /schedule|assignment/.test(msg))
  const feedOf = (collection: string, id: string) => entriesOf(collection, id).map(({ msg }) => msg)
  // The rigger's feed already has news from earlier tests, such as 'Carry'. It is read before the
  // new task is made, so its length marks where the news of this test begins.
  const [before, id] = [feedOf('users', rigger.uid), await create('tasks', { name: 'Weld' })]
  const plan = (body: object) => supervisor.call('PATCH', `/tasks/schedule/${id}`, body)
  const team = { id: server.idOf('teams', 'Coast crew'), collection: 'teams' }
  // Setting useTime without a date makes no news: the first message below already has the comment
  // of the next plan.
  await plan({ useTime: true })
  await plan({ scheduled: 1000, assignedTo: team, comment: 'Before noon' })
  // The app can show no date that there is not.
  expect(entriesOf('tasks', id)[0]?.data).not.toHaveProperty('p_schedule')
  await plan({ scheduled: 2000, assignedTo: null })
  // Each of the two later plans changes date and assignee together and leaves two entries, one for
  // either. Only the plan with a comment gets the messages that mention one.
  expect(feedOf('tasks', id)).toEqual([
    'tasks.schedule.add.comment.message',
    'tasks.assignment.add.comment.message',
    'tasks.schedule.change.message',
    'tasks.assignment.remove.message',
  ])
  // The rigger hears through the crew of getting and losing the work. The dates changed in the
  // same calls bring no messages of their own.
  expect(feedOf('users', rigger.uid).slice(before.length)).toEqual([
    'teams.task.assignment.comment.message',
    'teams.task.reassignment.message',
  ])
})

describe('what the template has', () => {
  const join = (asset: string) =>
    owner.command('projects/assets/add', {
      projectId,
      assetId: server.idOf('assets', asset),
      copyTasks: true,
    })
  const tasksOf = (asset: string) =>
    `asset-projects/${server.idOf('assets', asset)}${projectId}/asset-tasks`
  const addToExisting = { templateOptions: { addToExisting: true } }

  test('comes to all assets, and stays the same there', async () => {
    await join('Hawes cabinet 3')
    const template = { assetSpecific: true }
    const milestoneId = await create('milestones', { name: 'Roof', ...template })
    const sweep = await create('tasks', {
      name: 'Sweep',
      milestoneId,
      ...template,
      ...addToExisting,
    })
    // Has no templateOptions, so assets that are already in the project do not get it; the cabinet
    // that joins next does.
    await create('tasks', { name: 'Only later', ...template })
    await join('Hawes cabinet 10')
    // This cabinet has no placeholder, as its single task lies under 'Roof'. The other one also
    // has 'Only later', which has no milestone.
    expect(await namesIn(tasksOf('Hawes cabinet 3'))).toEqual(['Roof', 'Sweep'])
    expect(await namesIn(tasksOf('Hawes cabinet 10'))).toEqual([
      'placeholder',
      'Roof',
      'Only later',
      'Sweep',
    ])

    const changes = { name: 'Sweep twice', description: 'Wear a mask', milestoneId: null }
    await owner.call('PATCH', `/tasks/${sweep}`, changes)
    const copy = await find(tasksOf('Hawes cabinet 3'), 'Sweep twice')
    // The copy stores no description of its own, so its view shows the template's new one.
    expect(copy).toMatchObject({ description: 'Wear a mask', status: 'pending' })
    expect(copy.milestone).toBeUndefined()
    const changeCopy = async (change: object) =>
      (await owner.call('PATCH', `/asset-tasks/${copy.id}`, change)).status
    // Name and milestone are held alike while the template's task lives, hence 400. A description
    // may differ, and once set it goes before the template's.
    expect(await changeCopy({ name: 'Brush' })).toBe(400)
    expect(await changeCopy({ description: 'Mask is in the van' })).toBe(200)
    expect(await find(tasksOf('Hawes cabinet 3'), 'Sweep twice')).toMatchObject({
      description: 'Mask is in the van',
    })

    await owner.call('DELETE', `/tasks/${sweep}`)
    expect(await namesIn(tasksOf('Hawes cabinet 10'))).toEqual([
      'placeholder',
      'Roof',
      'Only later',
    ])
  })

  test('can begin as the task of one asset', async () => {
    await join('Settle exchange roof')
    const assetProjectId = server.idOf('assets', 'Settle exchange roof') + projectId
    const id = await create('asset-tasks', {
      name: 'Lift the hatch',
      assetProjectId,
      templateOptions: { addToProject: true, addToExisting: true },
    })
    expect(await namesIn(`projects/${projectId}/template-tasks`)).toContain('Lift the hatch')
    // The asset where the task began must not get a second copy. It is linked to the new template
    // task before the spreading starts, and so counts as having it.
    for (const asset of ['Settle exchange roof', 'Hawes cabinet 3'])
      expect(
        (await namesIn(tasksOf(asset))).filter((name) => name === 'Lift the hatch'),
      ).toHaveLength(1)
    expect(stored(`asset-tasks/${id}`)).toMatchObject({
      ast: server.idOf('assets', 'Settle exchange roof'),
      task: { collection: 'tasks' },
    })
  })

  test('goes with its milestone', async () => {
    const milestoneId = await create('milestones', { name: 'Flue', assetSpecific: true })
    const task = { name: 'Camera run', milestoneId, assetSpecific: true, ...addToExisting }
    await create('tasks', task)
    // The milestone is the template's and this task is not, so they may not be joined.
    const wrong = { orgId, projectId, ...task, assetSpecific: false }
    expect((await owner.call('POST', '/tasks', wrong)).status).toBe(400)
    expect((await rigger.call('DELETE', `/milestones/${milestoneId}`)).status).toBe(401)
    // Shows that the refused deletion left everything in place, and that the task had reached the
    // asset at all. Without this, the checks after the real deletion could pass for nothing.
    expect(await namesIn(tasksOf('Hawes cabinet 3'))).toContain('Camera run')
    await owner.call('DELETE', `/milestones/${milestoneId}`)
    expect(await namesIn(tasksOf('Hawes cabinet 3'))).not.toContain('Camera run')
    expect(await namesIn(`projects/${projectId}/template-tasks`)).not.toContain('Camera run')
  })

  test('keeps the private tasks of others when its milestone goes', async () => {
    const template = { assetSpecific: true }
    const milestoneId = await create('milestones', { name: 'Contracts', ...template })
    await create('tasks', { name: 'Walk round', milestoneId, ...template, ...addToExisting })
    const hidden = { name: 'Measure for the offer', isPrivate: true, milestoneId }
    await create('tasks', { ...hidden, ...template, ...addToExisting })
    // The supervisor may delete the milestone but did not make the private task. That one survives
    // in the template and on the asset, and just loses its milestone.
    await supervisor.call('DELETE', `/milestones/${milestoneId}`)
    for (const path of [`projects/${projectId}/template-tasks`, tasksOf('Hawes cabinet 3')]) {
      expect(await namesIn(path)).toContain('Measure for the offer')
      expect(await namesIn(path)).not.toContain('Walk round')
      expect((await find(path, 'Measure for the offer')).milestone).toBeUndefined()
    }
  })

  test('is work on the assets alone', async () => {
    const id = await create('tasks', { name: 'Sweep', assetSpecific: true })
    const { body } = await owner.call('GET', `/tasks/${id}`)
    // The owner has all the rights needed, so the empty list comes from the task being the
    // template's.
    expect(body).toMatchObject({ item: { validStatuses: [] } })
    const { status } = await owner.call('PATCH', `/tasks/status/${id}`, { status: 'submitted' })
    expect(status).toBe(401)
  })
})

test('who plans a task while creating it is known as its planner', async () => {
  // Both are created at the same time and differ in the date alone. Promise.all keeps their order,
  // so the first id is the planned one.
  const ids = [{ scheduled: Date.now() }, {}].map((plan) =>
    create('tasks', { name: 'Weld', ...plan }),
  )
  const [planned = '', open = ''] = await Promise.all(ids)
  expect(stored(`tasks/${planned}`)).toMatchObject({ scheduledBy: { collection: 'personnel' } })
  expect(stored(`tasks/${open}`)).not.toHaveProperty('scheduledBy')
})
