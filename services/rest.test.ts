// @vitest-environment node
import { request } from 'node:http'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import {
  changeRecord,
  collectionOf,
  createRecord,
  type Feature,
  linksIn,
  linkTo,
  ServiceError,
} from './model'
import { startTestServer, type TestServer } from './test-server'

/** A list whose records are made on devices, as a later feature would declare it. */
const notes: Feature = {
  collections: [
    {
      name: 'notes',
      fields: { text: { type: 'text', required: true }, author: { type: 'link', to: 'users' } },
      belongsTo: [{ link: 'author', list: 'notes' }],
      rights: { read: () => true, create: () => true, update: () => true, delete: () => true },
    },
  ],
  lists: [
    {
      path: 'notes-of-mine',
      // The list under the user is filled by the 'belongsTo' above, so a note shows up here
      // through its author link alone.
      entries: ({ store, uid }) => linksIn(store, linkTo('users', uid), 'notes'),
      searched: ['text'],
      // The keys become the headings of an export, in this order.
      row: (_context, { text, dateCreated }) => ({ Note: text, Written: dateCreated }),
      // The empty text is looked at first, so it stores nothing and changes nothing, even when an
      // id comes with it. Without an id a note is created for the caller; with one, that note gets
      // the new text.
      sync: (context, _parent, { id, text }) => {
        const collection = collectionOf(context, 'notes')
        if (text === '') return null
        if (typeof id !== 'string')
          return linkTo('notes', createRecord(context, collection, { text, author: context.uid }))
        changeRecord(context, collection, id, { text })
        return linkTo('notes', id)
      },
    },
  ],
  doors: {
    // Counts the bytes piece by piece without holding them, so the answer shows that the whole
    // upload arrived and whether its sender was recognised.
    letterbox: async ({ uid }, incoming, response) => {
      let size = 0
      for await (const piece of incoming) size += piece.length
      response.end(`${uid ? 'member' : 'nobody'} sent ${size}`)
    },
    // The first write sends the headers with it, so the status 507 comes too late to reach the
    // caller.
    torn: async (_context, _incoming, response) => {
      response.write('half')
      throw new ServiceError(507, 'No space is left.')
    },
  },
}

/**
 * All tests share this server, member and organization and run in order: the sites added by the
 * paging test are used by later ones, and the notes add up until the export counts them.
 */
let server: TestServer
let token: string
let org: string

/**
 * A string goes out as it is, which lets a test send broken JSON; other bodies are encoded. The
 * answer is read as text first, because a 304 has no body to parse and is given as null.
 */
const call = async (method: string, path: string, body?: unknown, headers = {}) => {
  const response = await fetch(`${server.url}${path}`, {
    method,
    headers: { Authorization: `Bearer ${token}`, ...headers },
    body: typeof body === 'string' ? body : JSON.stringify(body),
  })
  const text = await response.text()
  return { status: response.status, body: text === '' ? null : JSON.parse(text) }
}

const projects = (query = '') => call('GET', `/api/organizations/${org}/projects?${query}`)
const namesIn = (list: { name: string }[]) => list.map(({ name }) => name)

// The order matters: 'call' sends the token with each request, so the sign-up must come before the
// organization is made.
beforeAll(async () => {
  server = await startTestServer({ features: [notes] })
  token = (await server.signUp('Ann Lee')).idToken
  org = (await call('POST', '/api/organizations', { name: 'Crew' })).body.id
})

afterAll(() => server.stop())

test('a record is created, read, refreshed by its tag, changed and deleted', async () => {
  // The status 'odd' is no valid one; the record read below has 'pending' in its place.
  const created = await call('POST', '/api/projects', { name: 'Mast', orgId: org, status: 'odd' })
  expect(created).toEqual({ status: 200, body: { status: 200, id: expect.any(String) } })
  const path = `/api/projects/${created.body.id}`

  const { item } = (await call('GET', path)).body
  expect(item).toMatchObject({ id: created.body.id, collection: 'projects', status: 'pending' })
  // A read that brings the tag of the present version gets a 304 and no body.
  expect(await call('GET', path, undefined, { ETag: item.ETag })).toEqual({
    status: 304,
    body: null,
  })

  // Neither the null for 'createdBy' nor the status 'x' may take effect here: the creator is
  // compared with the first read below, and the status has a path of its own.
  await call('PATCH', path, { name: 'Pole', description: null, createdBy: null, status: 'x' })
  const status = { status: 'complete' }
  const answer = (await call('PATCH', `/api/projects/status/${created.body.id}`, status)).body
  const changed = (await call('GET', path, undefined, { ETag: item.ETag })).body.item
  // The answer may name the two cancellation fields as null where a read leaves them out, so null
  // is put in first and gives way to whatever was read.
  expect({ cancelledOn: null, cancelledBy: null, ...changed }).toMatchObject(answer.item)
  expect(answer.item).toMatchObject({ ...status, validStatuses: expect.any(Array) })
  expect(changed).toMatchObject({ name: 'Pole', status: 'complete', createdBy: item.createdBy })
  expect(changed.completedOn).toBeGreaterThan(0)

  // The tag of the first read is outdated by now and is refused with 412. The fresh one passes,
  // and it stays fresh because the refused rename changed nothing.
  const rename = (ETag: string) => call('PATCH', path, { name: 'Post' }, { 'If-Match': ETag })
  expect([(await rename(item.ETag)).status, (await rename(changed.ETag)).status]).toEqual([
    412, 200,
  ])

  expect((await call('PATCH', path, { name: '' })).status).toBe(400)
  expect((await call('DELETE', path)).status).toBe(200)
  // A deleted record is read as an empty answer with status 200, not as a 404.
  expect(await call('GET', path)).toEqual({ status: 200, body: {} })
  // This was the only project of the organization, so the list itself is gone with its last entry.
  expect(server.read(`organizations-meta/${org}/links/projects`)).toBeNull()
})

test('whoever watches hears of a change after the data is there', async () => {
  const project = (await call('POST', '/api/projects', { name: 'Quay', orgId: org })).body.id
  const asset = (await call('POST', '/api/assets', { name: 'Lamp 1', orgId: org })).body.id
  // Written straight into the store, so the lists and channels that follow from it are the work of
  // the upkeep and not of a request.
  server.write({ [`asset-projects/${asset}${project}`]: { ...joining(asset, project), org } })
  const channels = [
    `projects-meta/${project}/channels/assets`,
    `assets-meta/${asset}/channels/data`,
    `organizations-meta/${org}/channels/assets`,
  ]
  // One channel for each way to see the asset: through a project it is in, by itself, and in the
  // list of its organization.
  const before = channels.map(server.read)
  await call('PATCH', `/api/assets/${asset}`, { name: 'Lamp 2' })
  // A channel that was null before counts as 0, so it passes once it has been touched at all.
  for (const [place, channel] of channels.entries())
    expect(server.read(channel)).toBeGreaterThan(Number(before[place]))
  const { list } = (await call('GET', `/api/projects/${project}/assets?filter=lamp%202`)).body
  expect(namesIn(list)).toEqual(['Quay | Lamp 2'])

  await call('DELETE', `/api/assets/${asset}`)
  // The record that joins both goes with the asset, and its entry under the project goes too,
  // although the project itself stays.
  expect(server.read('asset-projects')).toBeNull()
  expect(server.read(`projects-meta/${project}/links/asset-projects`)).toBeNull()
  // The paging test counts exactly 45 projects in this organization, so none may be left over from
  // here.
  await call('DELETE', `/api/projects/${project}`)
})

/**
 * Gives just the two links; the caller adds the organization and makes the id out of both ids.
 */
const joining = (asset: string, project: string) => ({
  asset: linkTo('assets', asset),
  project: linkTo('projects', project),
})

/** Forty-five projects, "Site 1" to "Site 45"; every third is cancelled. */
const addSites = () => {
  const organization = linkTo('organizations', org)
  for (let i = 1; i <= 45; i++) {
    // Leaves 15 cancelled and 30 pending sites, on which the count of the filtered list rests.
    const status = i % 3 === 0 ? 'cancelled' : 'pending'
    server.write({ [`projects/s${i}`]: { name: `Site ${i}`, status, organization } })
  }
}

test('a list comes in pages, in natural order, filtered and sorted as asked', async () => {
  addSites()
  const first = (await projects('page=0&pageSize=20')).body
  expect([first.hasMore, first.total]).toEqual([true, 45])
  // Plain text order would put 'Site 10' before 'Site 2'; in natural order places 9 to 11 hold the
  // numbers 9 to 11.
  expect(namesIn(first.list).slice(8, 11)).toEqual(['Site 9', 'Site 10', 'Site 11'])
  // Pages count from 0, so page 2 starts after 40 records and holds the last 5.
  const last = (await projects('page=2&pageSize=20')).body
  expect([last.hasMore, last.list.length]).toEqual([false, 5])

  const option = (name: string, value: object) =>
    `${name}=${encodeURIComponent(JSON.stringify(value))}`
  // The words of the filter match in any order and case. Ten names hold a 4: 4, 14, 24, 34 and 40
  // to 45. Without the cancelled 24, 42 and 45, seven remain.
  const filtered = await projects(
    `filter=4%20SITE&${option('filterOptions', { status: { cancelled: false } })}&${option('sortOptions', { currentMethod: 'desc' })}`,
  )
  expect(filtered.body.total).toBe(7)
  expect(namesIn(filtered.body.list)).toEqual(
    [44, 43, 41, 40, 34, 14, 4].map((number) => `Site ${number}`),
  )
  // Broken JSON and a property that is no text are refused, while sorting by a link field is
  // accepted.
  expect((await projects('filterOptions=%7B')).status).toBe(400)
  expect((await projects(option('sortOptions', { property: 5 }))).status).toBe(400)
  expect((await projects(option('sortOptions', { property: 'organization' }))).status).toBe(200)
})

test('a synchronisation tells what changed, what is gone and what came in, and no more', async () => {
  const { list } = (await projects('page=0&pageSize=20')).body
  // What the client holds: the ids of the first page, each with the tag of the version it has
  // seen.
  const held = Object.fromEntries(list.map(({ id, ETag }: Record<string, string>) => [id, ETag]))
  const sync = (tags: object, query: string) =>
    call('POST', `/api/organizations/${org}/projects/_sync-list?${query}`, { list: tags })

  // With equal tags nothing travels but the total and whether more follows.
  expect((await sync(held, 'page=0&pageSize=20')).body).toEqual({
    list: {},
    hasMore: true,
    total: 45,
  })
  server.write({
    'projects/s3': null,
    'projects/s5/name': 'Zeta',
    'projects/new': { name: 'Alpha', organization: linkTo('organizations', org) },
  })
  const { body } = await sync(held, 'page=0&pageSize=20')
  // 'Alpha' now leads the page, and s3 and s5 have left their places, so 19 sites follow it: 1, 2,
  // 4 and 6 to 21. That brings in s21. The renamed s5 sorts to the end, yet it is told because the
  // client holds it.
  expect(Object.keys(body.list).sort()).toEqual(['new', 's21', 's3', 's5'])
  expect([body.list.s3, body.list.s5.name]).toEqual([null, 'Zeta'])
})

// The counts lie around the page size of 500: just below it, exactly on it, a short second page,
// two full pages and three pages. The 150 other requests come between the two pages of the third
// case.
test.each([
  [499, 0],
  [500, 0],
  [510, 150],
  [1000, 0],
  [1203, 0],
])(
  'of %i records in the order of a screen, only what changed travels, while %i others ask',
  async (count, others) => {
    const { id } = (await call('POST', '/api/organizations', { name: 'Grid' })).body
    const organization = linkTo('organizations', id)
    // The id of the organization is part of each key, so the cases don't overwrite the records of
    // one another.
    const sites = Array.from({ length: count }, (_, index) => [
      `projects/${id}${index}`,
      { name: `Site ${index}`, organization },
    ])
    server.write(Object.fromEntries(sites))
    const path = `/api/organizations/${id}/projects`
    const held = new Map<string, string>()
    // Goes on until as many different ids are held as were written, so each of them must turn up
    // on some page.
    for (let page = 0; held.size < count; page++)
      for (const item of (await call('GET', `${path}?page=${page}&pageSize=100`)).body.list)
        held.set(item.id, item.ETag)

    /** As the app does: the versions in the order of the screen, in pages that follow one another. */
    const synchronise = async () => {
      const changes: Record<string, { name: string; ETag: string } | null> = {}
      // Sorting by the last two characters puts numbers such as 107, 207 and 307 side by side, so
      // a page of held versions doesn't match a page in the order of the server.
      const onScreen = [...held].sort(([a], [b]) => (a.slice(-2) < b.slice(-2) ? -1 : 1))
      for (let page = 0; page * 500 < onScreen.length; page++) {
        const list = Object.fromEntries(onScreen.slice(page * 500, (page + 1) * 500))
        // Rounded up to a multiple of 20 and at most 500: 203 held records ask for 220, 10 ask for
        // 20 and 499 ask for 500.
        const pageSize = Math.min(500, Math.ceil(Object.keys(list).length / 20) * 20)
        const query = `page=${page}&pageSize=${pageSize}`
        // Each of these has a filter of its own, so they count as different lists asked for
        // between two pages of one synchronisation.
        for (let other = 0; page > 0 && other < others; other++)
          await call('POST', `${path}/_sync-list?filter=${other}`, { list: {} })
        Object.assign(
          changes,
          (await call('POST', `${path}/_sync-list?${query}`, { list })).body.list,
        )
      }
      // The new tags are kept, or the next round would be told the same changes again. Nothing is
      // deleted in this test, so a null needs no handling.
      for (const [id, item] of Object.entries(changes)) if (item) held.set(id, item.ETag)
      return Object.values(changes).map((item) => item?.name)
    }
    expect(await synchronise()).toEqual([])
    // The first addition makes the held list longer, so the second round starts from another
    // length: 499 has become 500, exactly one full page.
    for (const name of ['First', 'Second']) {
      server.write({
        [`projects/${id}7/name`]: `${name} change`,
        [`projects/${id}${name}`]: { name: `${name} addition`, organization },
      })
      expect((await synchronise()).sort()).toEqual([`${name} addition`, `${name} change`])
      // Its answer may have been lost: at the end of a whole page nobody can tell.
      expect([[], [`${name} addition`]]).toContainEqual(await synchronise())
      // By the third time the client holds every version, and a repeated addition would be an
      // error.
      expect(await synchronise()).toEqual([])
    }
  },
)

test('a record made on a device is stored once, however often it is sent', async () => {
  const send = (body: object) => call('POST', '/api/notes-of-mine/_sync', body)
  const first = (await send({ text: 'On the roof', requestId: 'r1' })).body
  // The same 'requestId' leads to the record of the first call, so the later text replaces the
  // earlier one and no second note appears.
  const again = (await send({ text: 'On the roof, again', requestId: 'r1' })).body
  expect(again).toMatchObject({ id: first.id, text: 'On the roof, again' })
  expect((await call('GET', '/api/notes-of-mine')).body.total).toBe(1)
  // The empty text is answered with null and leaves the note as it was; the export below still
  // counts it.
  expect(await send({ id: first.id, text: '' })).toEqual({ status: 200, body: null })
})

test('two windows of one browser that ask side by side are both told what is new', async () => {
  const { id } = (await call('POST', '/api/organizations', { name: 'Grid' })).body
  const organization = linkTo('organizations', id)
  const ids = Array.from({ length: 600 }, (_, index) => `${id}${index}`)
  server.write(
    Object.fromEntries(ids.map((key) => [`projects/${key}`, { name: key, organization }])),
  )
  const sync = async (held: string[], page: number) => {
    const list = Object.fromEntries(
      held.slice(page * 500, (page + 1) * 500).map((key) => [key, '']),
    )
    // Both windows send the same path and query, so only the held ids tell their requests apart.
    const path = `/api/organizations/${id}/projects/_sync-list?page=${page}&pageSize=500`
    return Object.keys((await call('POST', path, { list })).body.list)
  }
  server.write({ [`projects/${id}new`]: { name: 'New', organization } })
  const told: string[] = []
  // One of them made the record, and shows it first.
  for (const page of [0, 1]) {
    told.push(...(await sync(ids, page)))
    // This window has the new record in front, so its other ids move by one: its first page holds
    // the new one and 499 of the 600, its second the remaining 101.
    await sync([`${id}new`, ...ids], page)
  }
  expect(told).toContain(`${id}new`)
})

test('a list is exported whole, as a table or as data', async () => {
  for (const text of ['Say "hi"', 'One, two', 'Else'])
    await call('POST', '/api/notes-of-mine/_sync', { text })
  const path = `${server.url}/api/notes-of-mine/_report`
  const headers = { Authorization: `Bearer ${token}` }
  const table = await fetch(`${path}?filter=two`, { headers: { ...headers, Accept: 'text/csv' } })
  // Only the note with a comma matches the filter. Its text is quoted because of that comma, rows
  // end in CRLF, and the date is a plain number.
  expect(await table.text()).toMatch(/^Note,Written\r\n"One, two",\d+\r\n$/)
  const data = await (await fetch(path, { headers })).json()
  // One note is left from the device test and three were added here; without a filter all four are
  // in the export.
  expect(data).toMatchObject({ headers: ['Note', 'Written'], list: { length: 4 } })
})

test('what can not be read or done is an error for its sender alone', async () => {
  // Among them are a body above the size limit, JSON nested 100,000 levels deep, an encoded path
  // that climbs upwards, a broken percent code and 'constructor', a name that plain JavaScript
  // objects inherit.
  const cases: [method: string, path: string, body: string | undefined, status: number][] = [
    ['POST', '/api/projects', '{"name":', 400],
    ['POST', '/api/projects', 'x'.repeat(9 * 1024 * 1024), 413],
    ['POST', '/api/projects', '{"name":"x"}', 400],
    ['POST', '/api/projects', `${'{"geo":'.repeat(1e5)}1${'}'.repeat(1e5)}`, 400],
    ['POST', '/api/_accounts', '{}', 404],
    ['GET', '/api/projects/a%2F..%2F..%2Fusers', undefined, 404],
    ['GET', '/api/projects/%E0%A4%A', undefined, 400],
    ['GET', '/api/constructor/x', undefined, 404],
    ['GET', '/nowhere', undefined, 404],
  ]
  for (const [method, path, body, status] of cases) {
    const answer = await call(method, path, body)
    // The path is compared along with the status, so a failure shows which case it was.
    expect([path, answer.status]).toEqual([path, status])
    expect(answer.body).toMatchObject({ statusCode: status, code: expect.any(String) })
  }
  // After all these errors the server must still answer.
  expect((await call('GET', '/api/server-status')).status).toBe(200)
})

test.each([
  [{ 'Accept-Encoding': 'gzip, br' }, 'br'],
  [{ 'Accept-Encoding': 'identity' }, null],
])('a long answer to %j is sent as %s', async (headers, encoding) => {
  // The fraction sign takes two bytes in UTF-8, so these 3,800 characters are 4,000 bytes: a
  // length counted in characters would cut the text short.
  const description = '¼ mile of new masts'.repeat(200)
  const { id } = (await call('POST', '/api/projects', { name: 'Pier', orgId: org, description }))
    .body
  const answer = await fetch(`${server.url}/api/projects/${id}`, {
    headers: { Authorization: `Bearer ${token}`, ...headers },
  })
  // Brotli is chosen though gzip is named first; with 'identity' there is no such header at all.
  expect(answer.headers.get('content-encoding')).toBe(encoding)
  expect((await answer.json()).item.description === description).toBe(true)
})

test('a browser on another address may ask for everything', async () => {
  // A preflight request carries no token, so it must be answered without one.
  const response = await fetch(`${server.url}/api/projects/x`, {
    method: 'OPTIONS',
    headers: { 'Access-Control-Request-Headers': 'authorization,etag,cache-control' },
  })
  expect(response.headers.get('access-control-allow-headers')).toContain('etag')
  expect(response.headers.get('access-control-allow-methods')).toContain('PATCH')
})

test('files go through a door of their own, with the member who sends them', async () => {
  const sent = new Promise((resolve) => {
    const upload = request(`${server.url}/letterbox/files`, { method: 'PUT' }, (response) =>
      response.on('data', (data) => resolve(String(data))),
    )
    upload.setHeader('Authorization', `Bearer ${token}`)
    // Ten megabytes are more than the body of nine that the API refuses with 413 above, so a door
    // has to take its stream without that limit.
    upload.end(Buffer.alloc(10 * 1024 * 1024))
  })
  expect(await sent).toBe(`member sent ${10 * 1024 * 1024}`)
})

test('a download that fails in the middle ends, so that nobody waits for the rest', async () => {
  // What counts is that the call comes to an end; a connection left open would keep it waiting
  // until the test times out.
  await expect(call('GET', '/torn')).rejects.toThrow()
})

test('faults come on demand, and go away', async () => {
  server.addFault({ path: '/api/projects', status: 503, times: 2 })
  // The first request has its path under '/api/organizations' and is not met by the fault; the
  // second lies below the given path and is.
  const statuses = [await projects(), await call('GET', '/api/projects/s1')]
  expect(statuses.map(({ status }) => status)).toEqual([200, 503])
  // One of the two times is still unused, and clearing removes it.
  server.clearFaults()
  server.addFault({ path: '/api/server-status', isCut: true })
  await expect(call('GET', '/api/server-status')).rejects.toThrow()
  server.addFault({ path: '/api/server-status', delay: 60 })
  const done = vi.fn()
  const late = call('GET', '/api/server-status').then(done)
  await new Promise((resolve) => setTimeout(resolve, 30))
  // Halfway through the delay of 60 milliseconds no answer may have come; waiting for it
  // afterwards shows that it was only late.
  expect(done).not.toHaveBeenCalled()
  await late
  expect(server.callsTo('/api/server-status').length).toBeGreaterThan(0)

  // A browser's test has the same controls by request.
  await call('POST', '/_test/write', [{ 'projects/s1/name': 'By request' }])
  expect((await call('POST', '/_test/read', ['projects/s1/name'])).body).toBe('By request')
  // A name that objects inherit is no control, so it is answered with 404.
  expect((await call('POST', '/_test/constructor', [])).status).toBe(404)
})
