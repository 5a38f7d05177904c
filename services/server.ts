/*
 * Opens the data folder, builds the store, the model, the database server and the REST services on
 * it, and lets one HTTP server answer for them. Requests go through answerCall to a service, a
 * door of the model or the pages, while upgrades go to the database server first. The settings
 * object is shared with the test controls, so a token lifetime can change while the server runs.
 * Listening comes last, and whoever gets the result must call "stop" to close the journal and
 * release the folder.
 */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { Journal } from './data/journal'
import { Store } from './data/store'
import { Tree } from './data/tree'
import { isSame, toValue } from './data/value'
import { openDataFolder } from './data-folder'
import { DatabaseServer } from './database/database-server'
import { Faults } from './faults'
import { features } from './features'
import { eraOf } from './identity/accounts'
import { signInFeature } from './identity/sign-in'
import { Tokens } from './identity/tokens'
import type { Feature, Surroundings } from './model/feature'
import { Model } from './model/model'
import { ModelUpkeep } from './model/records/upkeep'
import { DatabaseAccess } from './model/rights/database-access'
import { QueueWorker } from './queue-worker'
import { type Answerer, type Answerers, answerCall, type PageHandler } from './rest/answer-call'
import type { Call } from './rest/call'
import { RestApi } from './rest/rest-api'
import { SdkIdentity } from './rest/sdk-identity'
import { Storage } from './storage/storage'
import { answerTestCall, type Mail, makeTestControls } from './test-controls'

export interface ServerOptions {
  /**
   * With 0 the system picks a free port; the result of startServer names the one in use.
   */
  port: number
  host?: string
  dataFolder: string
  /** How long the tokens of a sign-in last, in seconds. */
  tokenLifetime: number
  /** Features beside the built-in ones. */
  features?: Feature[]
  /**
   * Called before the server listens, so it can add listeners of its own, such as one for
   * upgrades.
   */
  makePages?: (http: Server) => PageHandler | Promise<PageHandler>
  onMail?: (to: string, text: string) => void
  /** Keeps the requests for tests to look at, and opens the test controls under "/_test". */
  isTest?: boolean
}

/** Starts all that stands on the server side, on one port. */
export async function startServer(options: ServerOptions) {
  const settings = { tokenLifetime: options.tokenLifetime }
  // A function and not a number, so that whoever makes tokens reads the setting of that moment.
  const lifetime = () => settings.tokenLifetime
  const folder = await openDataFolder(options.dataFolder)
  // The callback reads "store", which is declared further down: it must not be called before that
  // line has run.
  const tokens = new Tokens(folder.signingKey, (uid) => eraOf(store, uid))
  const model = new Model([
    signInFeature(tokens, lifetime),
    ...features,
    ...(options.features ?? []),
  ])

  const tree = new Tree()
  const journal = new Journal(folder.path, tree)
  const store = new Store(tree, journal, new ModelUpkeep(model))
  // On a full disk the server starts all the same, as long as there is nothing new to write.
  store.write(model.records.filter(([path, value]) => !isSame(toValue(value), store.read(path))))

  const mail: Mail[] = []
  const storage = new Storage(join(folder.path, 'files'), tokens)
  storage.follow(store, journal.hasDamage())
  const surroundings: Surroundings = {
    store,
    model,
    storage,
    // Without onMail the messages gather in memory, where the test controls find them.
    sendMail: (to, text) => (options.onMail ? options.onMail(to, text) : mail.push({ to, text })),
  }
  const faults = new Faults()
  const access = new DatabaseAccess(surroundings, faults)
  const database = new DatabaseServer(store, access, tokens)
  new QueueWorker(surroundings, faults)

  const calls: Call[] = []
  const controls = makeTestControls({ store, database, faults, settings, calls, mail })
  const api = new RestApi(surroundings, tokens)
  const identity = new SdkIdentity(store, tokens, lifetime)
  const answerApi = (call: Call, path: string[]) => {
    // Kept for tests alone, since this list would grow with the requests for as long as the server
    // runs.
    if (options.isTest) calls.push(call)
    return api.answer({ ...call, path })
  }
  const answerers: Answerers = {
    faults,
    services: new Map<string, Answerer>([
      ['identitytoolkit.googleapis.com', (call) => identity.answer(call)],
      ['securetoken.googleapis.com', (call) => identity.answer(call)],
      ['file-gateway', (call) => answerApi(call, call.path)],
      ['api', (call) => answerApi(call, call.path.slice(1))],
    ]),
    doors: new Map(
      [...model.doors].map(([name, door]) => [
        name,
        (request, response) =>
          door({ ...surroundings, uid: api.userOf(request.headers) }, request, response),
      ]),
    ),
  }
  // Without isTest there is no such entry in the map, and the controls are merely returned to the
  // caller.
  if (options.isTest) answerers.services.set('_test', (call) => answerTestCall(controls, call))

  const http = createServer((request, response) => answerCall(answerers, request, response))
  http.on('upgrade', (request, socket, head) => {
    const isTaken = database.accept(request, socket, head)
    // A count of 1 means that this listener is the only one, so an upgrade the database refuses is
    // cut off. If the pages added another listener, the count is 2 and the socket is left to it.
    if (!isTaken && http.listenerCount('upgrade') === 1) socket.destroy()
  })
  answerers.pages = await options.makePages?.(http)

  const close = () => {
    journal.close()
    folder.release()
  }
  // A port in use arrives as an "error" event and not as an exception. The journal and the folder
  // are given back before the error goes on to the caller.
  await new Promise<void>((resolve, reject) => {
    http.once('error', reject)
    http.listen(options.port, options.host ?? '127.0.0.1', resolve)
  }).catch((error) => {
    close()
    throw error
  })
  const { port } = http.address() as AddressInfo

  const stop = async () => {
    // Upgraded sockets are not covered by closeAllConnections, so they are dropped separately.
    database.dropSockets()
    // New connections are refused from here on, but the promise resolves only when the open ones
    // have ended, which the next line brings about.
    const isClosed = new Promise((resolve) => http.close(resolve))
    http.closeAllConnections()
    await isClosed
    // Whoever waits for the end of a connection hears of it a moment later, and may write.
    await setTimeout()
    // The journal closes after the last connections, because their end can still cause writes.
    close()
  }
  return { port, url: `http://localhost:${port}`, surroundings, controls, stop }
}
