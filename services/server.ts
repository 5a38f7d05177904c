import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Journal } from './data/journal'
import { Store } from './data/store'
import { Tree } from './data/tree'
import { DataFolder } from './data-folder'
import { DatabaseServer } from './database/database-server'
import { Faults } from './faults'
import { features } from './features'
import { signInFeature } from './identity/sign-in'
import { Tokens } from './identity/tokens'
import { ModelAccess } from './model/access'
import type { Feature } from './model/feature'
import { Model } from './model/model'
import { ModelUpkeep } from './model/upkeep'
import { QueueWorker } from './queue-worker'
import { answerCall } from './rest/answer-call'
import { RestApi } from './rest/rest-api'
import { SdkIdentity } from './rest/sdk-identity'

/** Serves what is no request to the services: the web app. */
export type PageHandler = (request: IncomingMessage, response: ServerResponse) => unknown

export interface ServerOptions {
  port: number
  host?: string
  dataFolder: string
  /** How long the tokens of a sign-in last, in seconds. */
  tokenLifetime: number
  /** Features beside the built-in ones. */
  features?: Feature[]
  pages?: PageHandler
}

export type RunningServer = Awaited<ReturnType<typeof startServer>>

/** Starts all that stands on the server side, on one port. */
export async function startServer(options: ServerOptions) {
  const settings = { tokenLifetime: options.tokenLifetime }
  const lifetime = () => settings.tokenLifetime
  const folder = new DataFolder(options.dataFolder)
  const tokens = new Tokens(folder.signingKey)
  const model = new Model([
    signInFeature(tokens, lifetime),
    ...features,
    ...(options.features ?? []),
  ])

  const tree = new Tree()
  const journal = new Journal(folder.path, tree)
  const store = new Store(tree, journal, new ModelUpkeep(model))
  store.write(model.records)

  const faults = new Faults()
  const access = new ModelAccess(store, model)
  const database = new DatabaseServer(
    store,
    {
      mayRead: (uid, path) => !faults.refuses(path) && access.mayRead(uid, path),
      mayWrite: (uid, changes) =>
        !changes.some(([path]) => faults.refuses(path)) && access.mayWrite(uid, changes),
    },
    (token) => {
      const claims = tokens.read('database', token)
      return claims && { uid: claims.sub, expires: claims.exp * 1000 }
    },
  )
  new QueueWorker(store, model, faults)

  const isUser = (uid: string) => store.read(`users/${uid}`) !== null
  const services = {
    faults,
    identity: new SdkIdentity(tokens, lifetime, isUser),
    api: new RestApi(store, model, (header) => {
      const claims = tokens.read('api', header?.replace(/^Bearer /, ''))
      return claims && isUser(claims.sub) ? claims.sub : null
    }),
  }
  const server = createServer((request, response) =>
    answerCall(services, request, response, options.pages),
  )
  server.on('upgrade', (request, socket, head) => {
    if (!database.accept(request, socket, head) && server.listenerCount('upgrade') === 1)
      socket.destroy()
  })

  await new Promise<void>((resolve, reject) => {
    server.once('error', reject)
    server.listen(options.port, options.host ?? '127.0.0.1', resolve)
  }).catch((error) => {
    folder.release()
    throw error
  })
  const { port } = server.address() as AddressInfo

  const stop = async () => {
    database.dropSockets()
    server.closeAllConnections()
    await new Promise((resolve) => server.close(resolve))
    journal.close()
    folder.release()
  }
  return {
    port,
    url: `http://localhost:${port}`,
    http: server,
    store,
    database,
    faults,
    settings,
    stop,
  }
}
