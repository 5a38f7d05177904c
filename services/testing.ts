import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Feature } from './model/feature'
import { type PageHandler, startServer } from './server'

export interface TestServerOptions {
  /** A free one by default. */
  port?: number
  /** A folder to keep; by default a new one that is deleted at the end. */
  dataFolder?: string
  /** In seconds; a day by default. */
  tokenLifetime?: number
  /** Collections, lists and commands of a test's own. */
  features?: Feature[]
  pages?: PageHandler
}

const A_DAY = 24 * 3600
const PASSWORD = 'field-work'

/** A server of its own for a test, with all that a test may want to see, change or break. */
export async function startTestServer(options: TestServerOptions = {}) {
  const dataFolder = options.dataFolder ?? mkdtempSync(join(tmpdir(), 'orlin-'))
  const server = await startServer({
    port: 0,
    tokenLifetime: A_DAY,
    ...options,
    dataFolder,
  })
  const { store, database, faults, settings } = server
  return {
    url: server.url,
    port: server.port,

    /** Makes a new account, with the tokens of its first sign-in. */
    signUp: async (name: string) => {
      const [firstName = '', lastName = ''] = name.split(' ')
      const email = `${name.toLowerCase().replace(/ /g, '.')}@example.com`
      const response = await fetch(`${server.url}/api/auth/signup`, {
        method: 'POST',
        body: JSON.stringify({
          profile: { email, password: PASSWORD, firstName, lastName, acceptTosAndPrivacy: true },
          scope: 'openid offline_access',
        }),
      })
      const { profile, idToken, firebaseToken, refreshToken } = await response.json()
      const uid: string = profile.id
      return { uid, email, password: PASSWORD, idToken, firebaseToken, refreshToken }
    },

    /** The stored value at a path of the database, or null. */
    read: (path: string): unknown => structuredClone(store.read(path)),
    /** Changes any node, as the server itself would: lists and change channels follow. */
    write: (changes: Record<string, unknown>) => store.write(Object.entries(changes)),

    /** Lets the next requests to a path fail, come late or be cut off. */
    addFault: faults.add.bind(faults),
    /** Refuses a database path to everyone, and takes back the listens on it at their next change. */
    refuse: faults.refuse.bind(faults),
    clearFaults: faults.clear.bind(faults),
    dropSockets: () => database.dropSockets(),
    /** For the tokens of later sign-ins, in seconds. */
    setTokenLifetime: (seconds: number) => {
      settings.tokenLifetime = seconds
    },

    stop: async () => {
      await server.stop()
      if (!options.dataFolder) rmSync(dataFolder, { recursive: true, force: true })
    },
  }
}

export type TestServer = Awaited<ReturnType<typeof startTestServer>>
