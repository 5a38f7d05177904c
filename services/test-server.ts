import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Feature } from './model'
import { addSampleData, findByName } from './sample-data'
import { startServer } from './server'
import { serveFiles } from './web-files'

export interface TestServerOptions {
  /** A free one by default. */
  port?: number
  /** A folder to keep; by default a new one that is deleted at the end. */
  dataFolder?: string
  /** In seconds; a day by default. */
  tokenLifetime?: number
  /** Collections, lists and commands of a test's own. */
  features?: Feature[]
  /** With the built app from this folder. */
  webFolder?: string
  /** With the sample organization and its sign-ins. */
  hasSampleData?: boolean
}

const A_DAY = 24 * 3600
const PASSWORD = 'field-work'

/** A server of its own for a test, with all that a test may want to see, change or break. */
export async function startTestServer(options: TestServerOptions = {}) {
  const { webFolder, hasSampleData } = options
  const dataFolder = options.dataFolder ?? mkdtempSync(join(tmpdir(), 'orlin-'))
  const server = await startServer({
    port: 0,
    tokenLifetime: A_DAY,
    ...options,
    dataFolder,
    isTest: true,
    makePages: webFolder ? () => serveFiles(webFolder) : undefined,
  })
  if (hasSampleData) await addSampleData(server.surroundings)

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

    /** Signs a user in with a new password from the mail, which ends all their other sessions. */
    renewPassword: async (email: string) => {
      const post = (path: string, body: object) =>
        fetch(`${server.url}/api/auth${path}`, { method: 'POST', body: JSON.stringify(body) })
      await post('/reset-password', { email })
      const password = server.controls.mailTo(email).at(-1)?.split(': ')[1] ?? ''
      const signIn = { grantType: 'password', username: email, password }
      const { firebaseToken } = await (await post('/token', signIn)).json()
      return { password, firebaseToken: firebaseToken as string }
    },

    ...server.controls,

    /** The names of all files that storage holds. */
    filesInStorage: () => readdirSync(join(dataFolder, 'files')),

    /** The id of a record by its name. */
    idOf: (collection: string, name: string) =>
      findByName(server.surroundings.store, collection, name),

    stop: async () => {
      await server.stop()
      if (!options.dataFolder) rmSync(dataFolder, { recursive: true, force: true })
    },
  }
}

export type TestServer = Awaited<ReturnType<typeof startTestServer>>
