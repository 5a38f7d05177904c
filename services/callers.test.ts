// @vitest-environment node
import { afterEach, expect, test } from 'vitest'
import { pushId } from './data/push-id'
import { addMember } from './features/members'
import { folderOf } from './features/requirements/add-file'
import { userRecords } from './features/users'
import { type Branch, type Collection, type Input, linkTo, nobody } from './model'
import { commandOf } from './model/records/record-commands'
import { isOfTwin, type Outcome, openTrials, type Trials } from './test-trials'

const PROJECT = 'Mast strengthening 2026'
const FINISHED = ['approved', 'cancelled', 'complete']

let trials: Trials
/** Gives a request, or its answer, as it would be about the twin. */
let toTwin: ReturnType<Trials['addTwin']>
let org = ''
let project = ''
let owner = ''
let rigger = ''
let supervisor = ''
/** What stands in the project. */
let below: Set<string>

/** A record of a collection, of the project where it has one, and unfinished where possible. */
function pick(collection: string) {
  const all = trials.recordsIn(collection).filter(([id]) => !isOfTwin(id))
  const own = all.filter(([id]) => below.has(id))
  const open = own.find(([, { status }]) => !FINISHED.includes(String(status)))
  return (open ?? own[0] ?? all[0])?.[0] ?? 'none'
}

/** Those to the form of a task come another way. */
function findTagAnswers() {
  const answers = trials.recordsIn('form-responses')
  const [id, { formVersion }] = answers.find(
    ([id, { target }]) => !isOfTwin(id) && (target as Branch | undefined)?.collection === 'assets',
  ) ?? ['none', {}]
  return { id, formVersion }
}

const firstIn = (path: string) => Object.keys(trials.store.read(path) ?? {})[0] ?? 'none'

const profileOf = (uid: string) => firstIn(`personnel-meta/${uid}/links/aliases`)

/** What some ask for by other names, or in other forms, than most. */
const SPECIAL: [doors: RegExp, asked: () => Input][] = [
  [/import$/, () => ({ data: '[{"num":1,"task_name":"x"}]' })],
  [/asset-projects/, () => ({ project: pick('asset-projects'), id: pick('asset-projects') })],
  [/file-asset-status/, () => ({ status: 'approved' })],
  [/files.:id/, () => ({ id: pick('file-metadata') })],
  [/response$|todo/, () => ({ id: pick('user-invites'), inviteId: pick('user-invites') })],
  [/response$/, () => ({ status: 'accepted' })],
  [/^avatars/, () => linkTo('assets', pick('assets'))],
  [/^chat.post|requirements.create/, () => ({ id: undefined })],
  [/members.:user/, () => ({ user: rigger })],
  [/ .projects.:id/, () => ({ id: project })],
  [/feed.refresh/, () => ({ path: `projects-meta/${project}/links/feed` })],
  [/^form-responses.create/, () => ({ target: undefined })],
  [/^form-responses.update/, findTagAnswers],
  [/^asset-tasks.create/, () => ({ milestoneId: undefined })],
  [/asset.*requirements.(update|:id$)/, () => ({ name: undefined, description: 'x' })],
]

/** All that a request to one of the server's doors may name: each takes what it knows. */
function askFor(door: string, uid: string): Input {
  const { idOf } = trials
  const prefix = /asset-(tasks|requirements|form|file)/.test(door) ? 'asset-' : ''
  const requirements = `${prefix}${/form/.test(door) ? 'form' : 'file'}-requirements`
  const [task, requirement] = [pick(`${prefix}tasks`), pick(requirements)]
  const about = /requirements/.test(door)
    ? linkTo(requirements, requirement)
    : linkTo(`${prefix}tasks`, task)
  const [person, cabinet] = [profileOf(rigger), idOf('assets', 'Hawes cabinet 3')]
  const [chat, team] = [pick('conversations'), idOf('teams', 'Night crew')]
  return {
    ...about,
    organization: org,
    orgId: org,
    org,
    project,
    projectId: project,
    taskId: task,
    assetTaskId: task,
    targetId: task,
    targetCollection: `${prefix}tasks`,
    target: linkTo(`${prefix}tasks`, task),
    requirementId: requirement,
    fileAssetId: pick('file-assets'),
    fileId: `${prefix}${uid}`,
    assetId: cabinet,
    taggable: linkTo('assets', cabinet),
    tags: [pick('data-tags')],
    conversation: chat,
    channel: chat,
    message: 'x',
    invites: [],
    user: uid,
    targetUser: rigger,
    targetProfile: person,
    role: 'user',
    targetTeam: team,
    teamId: team,
    add: [person],
    inviteId: pick('organization-invites'),
    selectedAction: 'accept',
    code: firstIn('organization-invite-access-codes'),
    inviteeEmail: 'x@example.com',
    email: 'x@example.com',
    name: 'x',
    namePlural: 'x',
    title: 'x',
    fields: [],
    formVersion: firstIn(`form-versions/${pick('forms')}`),
    status: 'in_progress',
    scheduled: 1,
    priority: 2,
    avc: 1,
    token: 'x',
    subscription: 'x',
    endpoint: 'x',
    headers: '["task_name"]',
    timestart: 0,
    timeend: 9e15,
    intervals: [{ start: Date.now() + 1 }],
    entry: firstIn(`projects-meta/${project}/links/feed`),
    path: `${org}/x`,
    preview: firstIn(`file-metadata/${pick('file-metadata')}/pv`),
    ...Object.assign({}, ...SPECIAL.map(([doors, asked]) => doors.test(door) && asked())),
  }
}

/** A command by its name, or a route by its method and path. */
function ask(uid: string, door: string, asked: Input) {
  const { model, attempt, call, contextOf } = trials
  const input: Input = JSON.parse(JSON.stringify({ data: asked, ...asked }))
  const [method = '', path] = door.split(' /')
  if (path === undefined)
    return attempt(() => uid && (commandOf(model, door)?.(contextOf(uid), input) ?? {}))
  return call(
    uid,
    method,
    path.replace(/:(\w+)/g, (_, name) => String(input[name])),
    input,
  )
}

/** Where each list shows its owner something. */
async function findPlaces() {
  const { model, call } = trials
  const parents = [owner, org, project, ...[...model.collections.keys()].map(pick)]
  const isFilled = async (place: string) => {
    const { answer } = await call(owner, 'GET', place)
    return (answer as { total?: number })?.total !== 0 && answer !== undefined
  }
  const places: string[] = []
  for (const path of model.lists.keys()) {
    const all = [...new Set(parents.map((parent) => path.replace(':parent', parent)))]
    const filled = await Promise.all(all.map(isFilled))
    places.push(all[filled.lastIndexOf(true)] ?? `nowhere: ${path}`)
  }
  return places
}

type Attempt = [door: string, said: unknown, outcome: Promise<Outcome>]

/** A new record, with all that it can be linked to. */
function askForNew({ name, fields }: Collection, uid: string): Input {
  const links = Object.entries(fields).flatMap(([field, { to, from = field }]) => {
    const [target] = [to ?? []].flat()
    const id = target === undefined ? 'none' : pick(target)
    return id === 'none' ? [] : [[from, id]]
  })
  return { ...Object.fromEntries(links), ...askFor(`${name}/create`, uid), id: undefined }
}

/** All commands and routes, and what makes a record of each kind that members make. */
const getRequests = (uid: string): [door: string, input: Input][] => {
  const { commands, routes, openRoutes, collections } = trials.model
  const doors = [commands, routes, openRoutes].flatMap((some) => [...some.keys()])
  const made = [...collections.values()].filter(({ rights }) => rights.create !== nobody)
  return [
    ...doors.map((door): [string, Input] => [door, askFor(door, uid)]),
    ...made.map((one): [string, Input] => [`${one.name}/create`, askForNew(one, uid)]),
  ]
}

/** The request as it is, with all that it names replaced by its twin, and with one thing at a time. */
function* knock(uid: string): Generator<Attempt> {
  for (const [door, input] of getRequests(uid)) {
    const foreign = toTwin(input)
    const names = Object.keys(input).filter((name) => isOfTwin(foreign[name]))
    const mixed = names.map((name) => ({ ...input, [name]: foreign[name] }))
    for (const asked of [input, foreign, ...mixed]) yield [door, asked, ask(uid, door, asked)]
  }
}

function* look(uid: string, places: string[]): Generator<Attempt> {
  const { call } = trials
  for (const place of places.map((place) => toTwin(place))) {
    yield [`GET ${place}`, place, call(uid, 'GET', place, { pageSize: 1000 })]
    yield [`report ${place}`, place, call(uid, 'GET', `${place}/_report`)]
    const held = { list: {}, pageSize: 1000 }
    yield [`sync list ${place}`, place, call(uid, 'POST', `${place}/_sync-list`, held)]
  }
  for (const place of places)
    for (const id of [undefined, pick('comments'), pick('active-timers')]) {
      const input = { ...toTwin(askFor('', uid)), id: toTwin(id ?? null) ?? undefined }
      yield [`sync ${place}`, input, call(uid, 'POST', `${place}/_sync`, input)]
    }
}

/** Further ones would tell no more, and take their time. */
const MOST_OF_A_KIND = 30

const REQUESTS = ['GET /:collection/:id', 'PATCH /:collection/:id', 'PUT /:collection/:id']
const CHANGES = ['update', 'status/update', 'acl/update']
const ACCESS = ['change-person', 'remove-person', 'change-team', 'remove-team']

function* grab(uid: string): Generator<Attempt> {
  const { model, recordsIn, store, access, attempt } = trials
  const deletions = ['DELETE /:collection/:id', 'PATCH /:collection/status/:id', 'delete']
  for (const [collection, { idName = 'id' }] of model.collections)
    for (const [id] of recordsIn(collection)
      .filter(([id]) => isOfTwin(id))
      .slice(-MOST_OF_A_KIND)) {
      const input = { ...askFor(collection, uid), collection, id, [idName]: id }
      const commands = [...CHANGES, ...ACCESS.map((change) => `members/${change}`)]
      const own = commands.map((command) => `${collection}/${command}`)
      for (const door of [...REQUESTS, ...deletions, ...own])
        yield [`${door} (${collection})`, input, ask(uid, door, input)]

      const meta = `${collection}-meta/${id}`
      const lists = Object.keys(store.read(`${meta}/links`) ?? {})
      const paths = [`${collection}/${id}`, meta, ...lists.map((list) => `${meta}/links/${list}`)]
      for (const path of paths) {
        const read = () => access.mayRead(uid || null, path) && store.read(path) && path
        yield [`read ${path}`, '', attempt(read)]
        for (const value of ['x', null])
          yield [`write ${path}`, '', attempt(() => access.write(uid || null, [[path, value]]))]
      }
    }
}

/** What a caller got or changed of the twin. To hear what they said themselves tells them nothing. */
function findHole(uid: string, said: unknown, { answer, changes }: Outcome) {
  const known = JSON.stringify(said)
  const told = (JSON.stringify(answer ?? '').match(/[^"\\]+/g) ?? []).filter(isOfTwin)
  const own = new RegExp(`^(users-meta|_requests)/${uid}|/channels/`)
  const left = new RegExp(`/links/(subscribers|priorities)/${uid}`)
  const touched = changes.filter(
    ([path, value]) =>
      isOfTwin([path, value]) &&
      !own.test(path) &&
      (value === null ? trials.store.read(path) !== null && !left.test(path) : true),
  )
  return [...told.filter((text) => !known.includes(text)), ...touched.map(([path]) => path)][0]
}

async function findHoles(uid: string, places: string[]) {
  const holes = new Set<string>()
  for (const attempts of [knock(uid), look(uid, places), grab(uid)])
    for (const [door, said, outcome] of attempts) {
      const hole = findHole(uid, said, await outcome)
      if (hole) holes.add(`${door}: ${hole}`)
    }
  return [...holes]
}

/** Everybody has files that wait for a place in what the project asks for, or its twin. */
function keepUploads(choosePlace: (path: string) => string) {
  const { store } = trials
  for (const uid of [owner, rigger, supervisor, 'former'])
    for (const prefix of ['', 'asset-']) {
      const asked = linkTo(`${prefix}file-requirements`, pick(`${prefix}file-requirements`))
      const path = `${choosePlace(folderOf(store, asked))}/${pushId()}/${pushId()}`
      const file = { name: 'x', path, uploadedBy: linkTo('users', uid) }
      store.write([[`file-metadata/${prefix}${uid}`, { ...file, s3Status: 'available' }]])
    }
}

async function prepare() {
  trials = await openTrials()
  const { idOf, store, findBelow, contextOf, model } = trials
  org = idOf('organizations', 'Calder Valley Field Services')
  project = idOf('projects', PROJECT)
  below = findBelow(project)
  const people = ['Ines Okafor', 'Jonah Whitfield', 'Priya Nair']
  ;[owner = '', rigger = '', supervisor = ''] = people.map((name) => idOf('personnel', name))
  const context = contextOf(owner)
  const type = pick('team-types')
  commandOf(model, 'teams/create')?.(context, { name: 'Night crew', type, orgId: org })
  for (const collection of ['tasks', 'asset-tasks']) {
    const target = linkTo(collection, pick(collection))
    store.write([[`${collection}/${target.id}/submittedOn`, 1]])
    model.lists.get('active-timers')?.sync?.(context, '', { target, intervals: [{ start: 1 }] })
  }
  const chat = `conversations/${pick('conversations')}`
  store.write([
    [`${chat}/session`, 's'],
    [`${chat}/sessionStarted`, true],
  ])
  keepUploads((path) => path)
  return findPlaces()
}
afterEach(() => trials.close())

test('those who may ask get through every door, and see something in every list', async () => {
  const places = await prepare()
  const refused: string[] = []
  for (const [door, input] of getRequests(owner)) {
    const { answer } = await ask(owner, door, input)
    if (answer === undefined) refused.push(door)
  }
  // Whoever adds one says above what it asks for, so that the callers below can try it.
  expect([...refused, ...places.filter((place) => place.startsWith('nowhere'))]).toEqual([])
})

test('nobody outside of an organization gets at anything of it', async () => {
  const places = await prepare()
  toTwin = trials.addTwin(() => true)
  keepUploads(toTwin)
  const { store, model, contextOf } = trials
  const [theirs, boss] = [toTwin(org), toTwin(owner)]
  store.write(userRecords('former', { displayName: 'Max Gone', email: 'max@example.com' }))
  addMember(store, theirs, 'former', 'admin')
  const leaving = { organization: theirs, user: 'former', deleteAlias: 'true' }
  model.routes.get('DELETE /organizations/:organization/members/:user')?.(contextOf(boss), leaving)

  expect(await findHoles('', places)).toEqual([])
  // Who has a company of their own can mix its records with those of others.
  expect(await findHoles(owner, places)).toEqual([])
  expect(await findHoles('former', places)).toEqual([])
}, 30_000)

test('members get at nothing of a project that they have no access to', async () => {
  const places = await prepare()
  toTwin = trials.addTwin((id) => below.has(id))
  keepUploads(toTwin)
  const { store, model, contextOf, idOf, recordsIn } = trials
  const hidden = toTwin(project)
  const role = linkTo('_roles', 'owner')
  store.write([
    [`projects/${hidden}/isPrivate`, true],
    [`projects-meta/${hidden}/links/members/${owner}`, { isActive: true, role }],
  ])
  // What they had made there would still be theirs.
  const isTheirs = ({ user, uploadedBy }: Branch) =>
    [user, uploadedBy].some((link) => [rigger, supervisor].includes(Object(link).id))
  for (const name of model.collections.keys())
    for (const [id, record] of recordsIn(name))
      if (isOfTwin(id) && isTheirs(record)) store.write([[`${name}/${id}`, null]])
  const team = { project: hidden, targetTeam: idOf('teams', 'Night crew'), role: 'user' }
  commandOf(model, 'projects/members/change-team')?.(contextOf(owner), team)

  expect(await findHoles(rigger, places)).toEqual([])
  expect(await findHoles(supervisor, places)).toEqual([])
}, 30_000)

/** Who may look at places outside of the records, besides those whose they are. */
const READERS = {
  '_client-version': 'everybody',
  'organization-invite-access-codes/:code': 'everybody',
  'api-key-chain/current-keys': 'users',
  '_model-state-cache/:key': 'users',
  '_root-api-queue/specs': 'users',
  _roles: 'users',
  '_roles-default': 'users',
  _permissions: 'users',
  '_permissions-cache-versions': 'users',
  '_roles-meta': 'users',
  '_roles-projects-meta': 'users',
  '_roles-tasks-meta': 'users',
  '_roles-asset-tasks-meta': 'users',
  'application-permissions/:org': 'members',
  'form-versions/:form/:version': 'members',
  'taskScheduleUpdated/:org': 'members',
  'conversations/:chat': 'members',
}
const WRITERS = { '_debug_data_/:key': 'users' }

test('each place outside of the records is open to those alone whom it concerns', async () => {
  await prepare()
  const { store, model, access } = trials
  const form = pick('forms')
  const keys: Record<string, string> = {
    org,
    form,
    uid: owner,
    key: 'k',
    list: 'app-state',
    id: 'x',
    name: 'x',
    version: firstIn(`form-versions/${form}`),
    chat: pick('conversations'),
    code: firstIn('organization-invite-access-codes'),
  }
  store.write([
    ['_root-api-queue/tasks/k', { user: owner }],
    ['_zip-list-progress/tasks/k', { user: owner }],
    ...userRecords('stranger', { displayName: 'Eve Stone', email: 'eve@example.com' }),
  ])
  const callers = { everybody: null, users: 'stranger', members: rigger }
  const findOpen = (isOpen: (uid: string | null, place: string) => boolean) =>
    Object.fromEntries(
      model.nodes.flatMap(({ path }) => {
        const place = path.replace(/:(\w+)/g, (_, name) => keys[name] ?? '')
        const first = Object.entries(callers).find(([, uid]) => isOpen(uid, place))
        return first ? [[path, first[0]]] : []
      }),
    )
  const mayWrite = (uid: string | null, place: string) => {
    try {
      access.assertWritable(uid, [[place, 'x']])
      return true
    } catch {
      return false
    }
  }
  expect(findOpen((uid, place) => access.mayRead(uid, place))).toEqual(READERS)
  expect(findOpen(mayWrite)).toEqual(WRITERS)
})
