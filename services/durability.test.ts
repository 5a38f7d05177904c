// @vitest-environment node
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import {
  appendFileSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { onDisconnect, ref } from 'firebase/database'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { Journal } from './data/journal'
import { Store } from './data/store'
import { Tree } from './data/tree'
import type { Door } from './model'
import { connect } from './test-client'
import { enterAs } from './test-member'
import { startTestServer } from './test-server'

/**
 * New for each test and removed after it, so a second start over it finds just what that test
 * left.
 */
let folder: string

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'orlin-'))
})
afterEach(() => rmSync(folder, { recursive: true }))

/**
 * Port 0 lets the system choose. The probe is closed before the number is handed on, as the child
 * could not listen on a port still held.
 */
const freePort = () =>
  new Promise<number>((resolve) => {
    const probe = createServer().listen(0, () => {
      const { port } = probe.address() as AddressInfo
      probe.close(() => resolve(port))
    })
  })

test('a server killed in the middle of writing has every answered write at its next start', async () => {
  const port = await freePort()
  // Runs in a process of its own, since SIGKILL would end the test as well. The folder goes in
  // through JSON.stringify, which makes it a valid string literal even with backslashes.
  const program = `import { startServer } from './services/server'
    await startServer({ port: ${port}, dataFolder: ${JSON.stringify(folder)}, tokenLifetime: 3600 })
    console.log('ready')`
  const child = spawn('node', ['--import', 'tsx', '--input-type=module', '-e', program])
  // Listened for before the kill: the event comes once, and could be over by the time the writers
  // have settled.
  const exit = once(child, 'exit')
  await once(child.stdout, 'data')

  const call = (path: string, body: object, token = '') =>
    fetch(`http://localhost:${port}/api${path}`, {
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    }).then((response) => response.json())
  const profile = { email: 'ann@example.com', password: 'field-work', acceptTosAndPrivacy: true }
  const { idToken } = await call('/auth/signup', { profile })

  const answered: string[] = []
  // Eight at a time, so that the kill falls among requests still under way. The loops have no end
  // of their own: each stops when its call fails on the dead server.
  const writers = Array.from({ length: 8 }, async () => {
    for (;;) {
      answered.push((await call('/organizations', { name: 'Crew' }, idToken)).id)
      // Pushes happen one after the other, so the length is 50 exactly once. An id is pushed only
      // after its answer has been read, which makes it a promise the next start must keep.
      if (answered.length === 50) child.kill('SIGKILL')
    }
  })
  // Each writer ends by a rejection, which Promise.all would pass on as a failure of the test.
  await Promise.allSettled(writers)
  // A killed process may hold its folder for a moment after its last answer.
  await exit

  const server = await startTestServer({ dataFolder: folder })
  const stored = server.read('organizations') as Record<string, unknown>
  // Checked in one direction only: a write whose answer was cut off by the kill may be stored as
  // well.
  expect(answered.filter((id) => !stored[id])).toEqual([])
  // Each came whole: with the membership of the one who made it.
  for (const id of Object.keys(stored))
    expect(server.read(`organizations-meta/${id}/links/members`)).not.toBeNull()
  // The account was answered before the first organization, so its password has to work after the
  // restart too.
  const again = { grantType: 'password', username: profile.email, password: profile.password }
  const response = await fetch(`${server.url}/api/auth/token`, {
    method: 'POST',
    body: JSON.stringify(again),
  })
  expect(response.status).toBe(200)
  await server.stop()
}, 30_000)

test('a server that stops writes what its clients left for their end', async () => {
  // Sends its head and leaves the response open, so the fetch below resolves while the request
  // goes on. Its write comes when the connection closes, which here is during the stop.
  const line: Door = ({ store }, _request, response) => {
    response.writeHead(200).flushHeaders()
    response.once('close', () => store.write([['line', 'over']]))
  }
  const server = await startTestServer({ dataFolder: folder, features: [{ doors: { line } }] })
  await fetch(`${server.url}/line`)
  const { uid, firebaseToken } = await server.signUp('Ann Lee')
  const phone = connect(server)
  await phone.signIn(firebaseToken)
  const place = `users-meta/${uid}/links/app-state/o1`
  await onDisconnect(ref(phone.database, place)).set('left')
  // The server stops before the phone closes, so it is the server's end that has to carry out what
  // the phone left.
  await server.stop()
  await phone.close()

  // Loaded afresh from the folder, so a write that had reached only the server's memory would not
  // show.
  const tree = new Tree()
  new Journal(folder, tree).close()
  expect([tree.get(place), tree.get('line')]).toEqual(['left', 'over'])
})

test("on a full disk the server refuses at once what it can't store, goes on, and starts again", async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  // Restores the spies even when an expectation fails. Otherwise the journal's append would go on
  // throwing in the tests that follow.
  onTestFinished(() => void vi.restoreAllMocks())
  const server = await startTestServer({ dataFolder: folder, hasSampleData: true })
  const owner = await enterAs(server, 'owner')
  const organization = server.idOf('organizations', 'Calder Valley Field Services')
  const inviteeEmail = 'guest@example.com'
  // From here to the open page, all is prepared while the disk still works: an invite, an address
  // for an upload and a running call.
  await owner.command('organizations/invites/send', { data: { organization, inviteeEmail } })
  const upload = { path: `${organization}/x`, filename: 'roof.jpg' }
  const { url } = (await owner.gateway('POST', '/request-upload', upload)).body as { url: string }
  const [chat] = Object.keys(server.read('conversations') as object)
  const sessions = `/chat-channels/${chat}/video-sessions`
  const { sessionToken } = (await owner.call('POST', `${sessions}/create`, { invites: [] }))
    .body as Record<string, string>
  const page = new AbortController()
  await fetch(`${server.url}/video-calls?token=${sessionToken}`, { signal: page.signal })

  // Breaks both ways of storing: files lose their folder, and each new entry of the journal
  // throws.
  rmSync(join(folder, 'files'), { recursive: true })
  vi.spyOn(Journal.prototype, 'append').mockImplementation(() => {
    throw new Error('No space left')
  })
  const photo = await fetch(url, { method: 'PUT', body: 'x'.repeat(1_000_000) })
  // The connection is given up with the refusal, so the client need not send the rest of its body
  // to hear of it.
  expect([photo.status, photo.headers.get('connection')]).toEqual([500, 'close'])
  const project = server.idOf('projects', 'Mast strengthening 2026')
  expect((await owner.call('GET', `/projects/${project}/zip-files?`)).status).toBe(500)
  const letters = server.mailTo(inviteeEmail)
  // The code is what follows the last slash of the letter.
  const code = letters[0]?.split('/').pop()
  expect((await owner.call('PUT', `/organization-invite-code-refresh/${code}`)).status).toBe(500)
  // A refresh that could not be stored must send no letter either, or the guest would hold a code
  // that the server does not know.
  expect(server.mailTo(inviteeEmail)).toEqual(letters)
  // Leaving the page ends the call with no request to answer, so the failure shows only in the
  // console, and some time later.
  page.abort()
  await vi.waitFor(() =>
    expect(told.mock.calls.flat()).toContain('The end of a call could not be stored:'),
  )

  await owner.close()
  await server.stop()
  // The append still throws here, as the spies are restored only when the test is over: this start
  // has to manage without storing an entry.
  const again = await startTestServer({ dataFolder: folder })
  expect(again.read(`projects/${project}/name`)).toBe('Mast strengthening 2026')
  await again.stop()
})

test('a torn last line is dropped, and what is written after it is kept', () => {
  // Each call is a start of its own: it loads the folder, adds one value and returns all that it
  // then holds.
  const write = (path: string) => {
    const tree = new Tree()
    const journal = new Journal(folder, tree)
    new Store(tree, journal).write([[path, true]])
    journal.close()
    return tree.get('')
  }
  write('a')
  // Ends without a line break, as a write does that was cut off.
  appendFileSync(join(folder, 'journal.log'), '[["b",{"hal')
  write('c')
  // The last start is what tells: had the torn text stayed, the entry for c would have been joined
  // to it and been lost on loading.
  expect(write('d')).toEqual({ a: true, c: true, d: true })
})

test('nothing is stored deeper than 32 keys, and what is deeper from before still loads', () => {
  // Adds one key per level: nest(2) is { a: { a: true } }.
  const nest = (levels: number): unknown => (levels === 0 ? true : { a: nest(levels - 1) })
  const path = (length: number) => Array.from({ length }, () => 'a').join('/')
  const store = new Store()
  // The keys of the path and those inside the value count together: a path of 3 takes a value of
  // 29 levels, which makes 32, and refuses one of 30.
  for (const length of [1, 3, 32]) {
    store.write([[path(length), nest(32 - length)]])
    expect(() => store.write([[path(length), nest(33 - length)]])).toThrow('too deeply')
  }
  expect(() => store.write([[path(33), true]])).toThrow('too deeply')

  // Written straight to the files, past the check in the store, to stand for data from before the
  // limit.
  writeFileSync(join(folder, 'tree.json'), JSON.stringify({ old: nest(60) }))
  writeFileSync(join(folder, 'journal.log'), `${JSON.stringify([['new', nest(60)]])}\n`)
  const tree = new Tree()
  new Journal(folder, tree).close()
  expect(tree.get('')).toEqual({ old: nest(60), new: nest(60) })
  expect(existsSync(join(folder, 'damaged.log'))).toBe(false)
})

test('a damaged entry is named once and set aside, and all others load', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  // The first and last lines are sound. The second has a key that is refused for its dot, the
  // third is cut off, and the fourth is JSON but no list of changes.
  const lines = ['[["a",1]]', '[["b",2],["c.d",3]]', '[["e",', 'null', '[["f",4]]']
  // In a snapshot that is one object, only the damaged part is lost: g keeps h, and the list l
  // keeps its first item under the key 0.
  writeFileSync(join(folder, 'tree.json'), '{"g":{"h":5,"i.j":{"k":6}},"l":[7,null]}')
  writeFileSync(join(folder, 'journal.log'), `${lines.join('\n')}\n`)
  // The second start must find the files already cleared, or the messages and the lines set aside
  // below would come twice.
  for (let start = 0; start < 2; start++) {
    const tree = new Tree()
    new Journal(folder, tree).close()
    // b is missing although its own change was sound: an entry counts as a whole or not at all.
    expect(tree.get('')).toEqual({ a: 1, f: 4, g: { h: 5 }, l: { 0: 7 } })
  }
  expect(told.mock.calls.map(([text]) => /: (.*) was set/.exec(text)?.[1])).toEqual([
    '"g/i.j" in tree.json',
    '"l/1" in tree.json',
    'journal.log, line 2,',
    'journal.log, line 3,',
    'journal.log, line 4,',
  ])
  // Parts of the snapshot are set aside in the form of journal entries, while lines of the journal
  // are kept word for word.
  expect(readFileSync(join(folder, 'damaged.log'), 'utf8').split('\n')).toEqual([
    '[["g/i.j",{"k":6}]]',
    '[["l/1",null]]',
    ...lines.slice(1, 4),
    '',
  ])
  told.mockRestore()
})

test('so are a damaged line of a snapshot, and one of the log that ends in the middle of a sign', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  // This snapshot is in lines of changes, with [] as the last one. The second line is damaged, and
  // those after it must still load.
  writeFileSync(join(folder, 'tree.json'), '[["a",1],["b",2]]\n[["c",\n[["d",4]]\n[]\n')
  // The first seven bytes run up to the opening quote, and ü takes two more, so a cut after eight
  // leaves half of it.
  const torn = Buffer.from('[["f","ü"]]').subarray(0, 8)
  writeFileSync(
    join(folder, 'journal.log'),
    Buffer.concat([torn, Buffer.from('\n[["e",5]]\n'), torn]),
  )
  const tree = new Tree()
  new Journal(folder, tree).close()
  expect(tree.get('')).toEqual({ a: 1, b: 2, d: 4, e: 5 })
  // The torn bytes stand in the log twice. Closed by a line break they are a damaged entry and get
  // named; at the very end they are an unfinished write and are dropped without a word.
  expect(told.mock.calls.map(([text]) => /: (.*) was set/.exec(text)?.[1])).toEqual([
    'tree.json, line 2,',
    'journal.log, line 1,',
  ])
  told.mockRestore()
})

test('no photo goes because the entry that names it is damaged, and nobody can sign for others', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue()
  mkdirSync(join(folder, 'files'))
  writeFileSync(join(folder, 'files', 'photo'), 'pixels')
  // The sole entry that names the photo is unreadable, so to the loaded data the file looks as if
  // it belonged to nothing.
  writeFileSync(join(folder, 'journal.log'), '[["file-metadata/photo",{"na\n')
  writeFileSync(join(folder, 'signing.key'), '')
  // By the second start the damaged entry has been set aside, and the photo has to stay even so.
  for (let start = 0; start < 2; start++) {
    const server = await startTestServer({ dataFolder: folder })
    // Leaves time for work on the files that may go on after the start has been answered.
    await setTimeout(50)
    expect(server.filesInStorage()).toEqual(['photo'])
    await server.stop()
  }
  expect(statSync(join(folder, 'signing.key')).size).toBe(32)
  told.mockRestore()
})

// Unlike a damaged line among others, a snapshot that is not complete must not be loaded in part.
// The fifth case is a sound line, yet it is refused, as the closing [] is missing.
test.each(['', '{"users":{"a', 'null', '[]', '[["a",1]]\n', '[["a",1]]\n[["b"'])(
  'a snapshot that holds %j stops the start by name, and stays as it is',
  async (text) => {
    const file = join(folder, 'tree.json')
    writeFileSync(file, text)
    // The message has to contain the full path of the file, so that whoever starts the server
    // knows where to look.
    await expect(startTestServer({ dataFolder: folder })).rejects.toThrow(file)
    expect(readFileSync(file, 'utf8')).toBe(text)
  },
)

test('a long journal is folded into a snapshot, of which no line is as long as all data', () => {
  // Each sign takes three bytes in UTF-8, so one text is about 1.05 MB and the 20 writes of a
  // round about 21 MB. That is more than the 17 MiB allowed below, so the test fails if nothing is
  // folded.
  const text = '€'.repeat(350_000)
  for (let start = 0; start < 2; start++) {
    const tree = new Tree()
    const journal = new Journal(folder, tree)
    const store = new Store(tree, journal)
    // Five keys are written four times each, so most entries are out of date by the end, and key 4
    // is left with the text of i = 19.
    for (let i = 0; i < 20; i++) store.write([[`texts/${start}/${i % 5}`, text + i]])
    store.write([['texts/0/0', null]])
    journal.close()
  }
  expect(statSync(join(folder, 'journal.log')).size).toBeLessThan(17 * 1024 * 1024)
  const tree = new Tree()
  new Journal(folder, tree).close()
  // The removed key 0 must not come back from an older snapshot or entry.
  expect(Object.keys(tree.get('texts/0') ?? {})).toEqual(['1', '2', '3', '4'])
  expect(tree.get('texts/1/4')).toBe(`${text}19`)
  const lines = readFileSync(join(folder, 'tree.json'), 'utf8').split('\n')
  // Two texts on one line would reach this length, so each has to stand on its own.
  expect(Math.max(...lines.map(({ length }) => length))).toBeLessThan(2 * text.length)
})

test('a transaction that fails, or that the disk refuses, leaves no trace', () => {
  const heard: unknown[] = []
  let isFull = false
  const store = new Store(new Tree(), {
    append: () => {
      if (isFull) throw new Error('No space left')
    },
  })
  // Comes before the listener, so that heard holds nothing but what the transactions cause.
  store.write([['a', { b: 1, c: { d: 2 } }]])
  store.listen((changes) => heard.push(changes))

  // Does all that a transaction has to hold back or undo: writes, a touch, and work put off until
  // the data is stored.
  const change = () => {
    store.write([
      ['a/b/e', 3],
      ['a/c/d', null],
    ])
    store.touch('channels/a')
    store.onceStored(() => heard.push('stored'))
  }
  // Fails after the changes are made, so they have to be undone. In the second attempt the work
  // itself succeeds and the append throws.
  const failing = () =>
    store.transaction(() => {
      change()
      throw new Error('Not allowed')
    })
  expect(failing).toThrow('Not allowed')
  isFull = true
  expect(() => store.transaction(change)).toThrow('No space left')
  // Writing a/b/e puts a branch where the value 1 stood, so undoing it must bring back the 1 and
  // not just remove e.
  expect(store.read('')).toEqual({ a: { b: 1, c: { d: 2 } } })
  // Neither the listeners nor the work put off may hear of changes that did not last.
  expect(heard).toEqual([])
  isFull = false
  store.transaction(change)
  // The same changes now go through, which shows that the failures left nothing behind. Listeners
  // are told before the work put off runs.
  expect(heard).toEqual([expect.any(Array), expect.any(Array), 'stored'])
})
