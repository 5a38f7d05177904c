/*
 * Tests commands from the client through the database queue to a worker on a test server and back.
 * One server and one signed-in client serve all tests, while the connection state is an object
 * that the tests switch themselves. Faults on the server hold a command back, so that time-outs,
 * outages, progress and vanished tasks can be played through. The last part checks how the spec of
 * a queue is completed and cached.
 */
import { BehaviorSubject } from 'rxjs'
import { afterAll, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { outage$ } from '~/core-utilities/api-answers'
import { cancelSaves } from '~/core-utilities/cancelled-saves'
import { ROOT_API_COLLECTION, ROOT_API_SPEC } from '~/core-utilities/constants'
import { EDITING_GOES_ON, NoAnswer } from '~/core-utilities/failures'
import { eventually, startTestClient } from '~/domain/realtime/test-client'
import { startTestServer, type TestServer } from '../../../services/test-server'
import { FirebaseQueueService } from './queue-service'
import { DEFAULT_SPEC } from './queue-task'

const TASKS = `${ROOT_API_COLLECTION}/tasks`

let server: TestServer
let client: Awaited<ReturnType<typeof startTestClient>>
let userId: string
let token: string
/** What the worker was told. */
const heard: unknown[] = []
/**
 * Replaces the connection service, so that a test can claim to be offline while the real client
 * stays connected. Tests change `online` only, and `online$` keeps its first value.
 */
const online$ = new BehaviorSubject(true)
const connection = { online: true, online$ }

beforeAll(async () => {
  server = await startTestServer({
    features: [
      {
        commands: {
          'notes/echo': (_context, input) => {
            heard.push(input.text)
            return { said: input.text }
          },
        },
      },
    ],
  })
  const user = await server.signUp('Ada Field')
  userId = user.uid
  token = user.firebaseToken
  client = await startTestClient(server, user.firebaseToken)
})
afterAll(async () => {
  await client.close()
  await server.stop()
})
// Undoes what a test left in the shared objects. The reports are emptied last, after the old tasks
// are gone, so that an error logged meanwhile doesn't count for the next test.
beforeEach(async () => {
  connection.online = true
  server.clearFaults()
  await eventually(() => expect(server.read(TASKS)).toBeNull())
  client.reports.length = 0
})

const build = () =>
  new FirebaseQueueService(
    { defaultSpec: DEFAULT_SPEC, cacheExpiration: 1000, debugMode: false },
    client.get('FirebaseUtil'),
    connection,
    client.get('$exceptionHandler'),
    client.get('$q'),
    client.get('$timeout'),
  )

/**
 * Builds a new service for each command. Tests that depend on what a service already knows of its
 * queue keep one of their own instead.
 */
const send = (payload: { method: string; [name: string]: unknown }, options?: object) =>
  build().addTask(payload, userId, ROOT_API_COLLECTION, ROOT_API_SPEC, options)

describe('a command', () => {
  it('brings back its reply and leaves no task behind', async () => {
    // AngularJS adds `$$hashKey` to objects that it lists, and a Firebase key may not contain a
    // dollar sign. The command has to get through all the same.
    const reply = await send({ method: 'notes/echo', text: 'hi', $$hashKey: 'x' })
    expect(reply).toEqual({ statusCode: 200, said: 'hi' })
    await eventually(() => expect(server.read(TASKS)).toBeNull())
  })

  it("is rejected with the server's error, which is logged only when it is the server's fault", async () => {
    // Status 400 is the caller's error and leaves the reports empty, while the 503 below adds one.
    await expect(send({ method: 'no/such' })).rejects.toMatchObject({ statusCode: 400 })
    expect(client.reports).toEqual([])
    server.addFault({ path: 'queue/notes/echo', status: 503 })
    await expect(send({ method: 'notes/echo' })).rejects.toMatchObject({ statusCode: 503 })
    expect(client.reports).toHaveLength(1)
    await eventually(() => expect(server.read(TASKS)).toBeNull())
  })

  it('is rejected when the database refuses it', async () => {
    server.refuse(TASKS)
    await expect(send({ method: 'notes/echo' })).rejects.toMatchObject({
      code: 'PERMISSION_DENIED',
    })
  })

  it('fails at once without a connection, before and after its spec is read', async () => {
    const error = { message: 'No connection detected. Cannot send request to server' }
    connection.online = false
    await expect(send({ method: 'notes/echo' })).rejects.toEqual(error)
    connection.online = true
    // The connection goes right after the call, in the same turn. So the command starts online and
    // has to notice the loss at a later check, before its task is written.
    const sent = send({ method: 'notes/echo' })
    connection.online = false
    await expect(sent).rejects.toEqual(error)
    expect(server.read(TASKS)).toBeNull()
  })

  it('is not sent once its member has cancelled, also while its spec is read', async () => {
    const sent = send({ method: 'notes/echo' })
    // Cancels in the same turn as the call, before the command has had an answer from the
    // database. No task may appear afterwards.
    cancelSaves(0)
    await expect(sent).rejects.toBe(EDITING_GOES_ON)
    expect(server.read(TASKS)).toBeNull()
  })

  it('gives up when no worker takes it in time, and takes the task away', async () => {
    // With this fault the command gets no answer, so its task stays in the database until the
    // client removes it.
    server.addFault({ path: 'queue/notes/echo', isCut: true })
    const sent = send({ method: 'notes/echo' }, { timeout: 1500 })
    await eventually(() => expect(server.read(TASKS)).not.toBeNull())
    // The API is silent, and the database is not.
    outage$.next()
    // The connection is still online, so the outage alone doesn't end the wait: the error is that
    // of the time-out, 1500 ms, and not `NoAnswer`.
    await expect(sent).rejects.toEqual({ message: 'timed out after 1.5 seconds' })
    await eventually(() => expect(server.read(TASKS)).toBeNull())
  })

  it('is given up on a dead line, and does not go out once that is back', async () => {
    // One service for the whole test, because the first failure comes before it has read anything
    // of the queue and the second after "one" has gone through.
    const service = build()
    const say = (text: string) =>
      service.addTask({ method: 'notes/echo', text }, userId, ROOT_API_COLLECTION, ROOT_API_SPEC)
    // The order matters. The client is made to wait for its sign-in, the command is given up
    // during the outage, and only then does the sign-in return. A command that was merely held
    // back would go out at that moment.
    const sayInVain = async (text: string) => {
      client.awaitSignIn()
      const sent = say(text)
      await new Promise((resolve) => setTimeout(resolve, 20))
      connection.online = false
      outage$.next()
      await expect(sent).rejects.toBeInstanceOf(NoAnswer)
      connection.online = true
      await client.signIn(token)
    }
    // The worker's record is shared, and earlier tests have added to it.
    heard.length = 0
    await sayInVain('before anything is known of the queue')
    await say('one')
    await sayInVain('later')
    await say('two')
    // "two" is sent after the last sign-in and its reply is awaited, which gives a command that
    // was given up the time to show up here.
    expect(heard).toEqual(['one', 'two'])
  })

  it('is waited for once a worker has taken it, with its progress', async () => {
    server.addFault({ path: 'queue/notes/echo', isCut: true })
    const progress = vi.fn()
    const sent = send({ method: 'notes/echo' }, { timeout: 1500 })
    sent.then(undefined, undefined, progress)
    const key = await eventually(() => Object.keys(server.read(TASKS) as object)[0] as string)
    // Writes each member at its own path, such as `_state` below the key of the task, so that the
    // other members of the task stay as they are.
    const write = (members: object) =>
      server.write(
        Object.fromEntries(
          Object.entries(members).map(([name, value]) => [`${TASKS}/${key}/${name}`, value]),
        ),
      )
    write({ _state: 'in_progress', _progress: 40 })
    await eventually(() => expect(progress).toHaveBeenCalled())
    outage$.next()
    // Waits beyond the 1500 ms of the time-out. Once the task is in progress, neither that nor an
    // outage may end the wait.
    await new Promise((resolve) => setTimeout(resolve, 1600))
    // This text can't be parsed as JSON, and is then given back as it is.
    write({ _state: 'finished', data: 'no JSON' })
    expect(await sent).toBe('no JSON')
    expect(progress).toHaveBeenCalledWith({ progress: 40 })
  })

  it('ends without a value when its task disappears', async () => {
    server.addFault({ path: 'queue/notes/echo', isCut: true })
    const sent = send({ method: 'notes/echo' })
    await eventually(() => expect(server.read(TASKS)).not.toBeNull())
    // A task that is gone without a result resolves with null and doesn't reject.
    server.write({ [TASKS]: null })
    expect(await sent).toBeNull()
  })
})

describe('the spec of a queue', () => {
  it('is completed from the default, and read again once it is old', async () => {
    // Only one member is stored, so the others must come from the default.
    server.write({ '_root-api-queue/specs/short': { finished_state: 'done' } })
    const service = build()
    const getSpec = () => service.getSpec(ROOT_API_COLLECTION, 'short')
    expect(await getSpec()).toEqual({ ...DEFAULT_SPEC, finished_state: 'done' })
    server.write({ '_root-api-queue/specs/short': null })
    // The stored spec is deleted by now, but the copy is younger than the 1000 ms set in `build`.
    expect(await getSpec()).toMatchObject({ finished_state: 'done' })
    // Moves the clock 1 ms past the expiration, so the spec is read anew. It finds nothing and
    // gives the plain default.
    vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 1001)
    expect(await getSpec()).toEqual(DEFAULT_SPEC)
    vi.restoreAllMocks()
    // Without a name there is no spec to look up, and the default applies.
    expect(await service.getSpec(ROOT_API_COLLECTION, null)).toEqual(DEFAULT_SPEC)
  })
})
