/*
 * Gives tests a Firebase client that talks to the test server, and a running record of what a
 * listener receives. Each connect makes an app with its own sign-in and database connection, so
 * one test can act as several devices; close ends that app.
 */
import { deleteApp, initializeApp, setLogLevel } from 'firebase/app'
import {
  connectAuthEmulator,
  initializeAuth,
  inMemoryPersistence,
  signInWithCustomToken,
  signOut,
} from 'firebase/auth'
import {
  connectDatabaseEmulator,
  type Database,
  getDatabase,
  onValue,
  ref,
} from 'firebase/database'
import type { TestServer } from './test-server'

// Refused writes are what some tests are about.
setLogLevel('silent')

/**
 * Firebase keeps apps by name, so the rising number stops two clients from sharing one.
 */
let clients = 0

/** The real client library, as one device has it. */
export function connect(server: TestServer) {
  const app = initializeApp(
    { apiKey: 'local', databaseURL: `${server.url}?ns=orlin` },
    `client ${++clients}`,
  )
  const auth = initializeAuth(app, { persistence: inMemoryPersistence })
  connectAuthEmulator(auth, server.url, { disableWarnings: true })
  const database = getDatabase(app)
  connectDatabaseEmulator(database, 'localhost', server.port)
  return {
    database,
    signIn: async (token: string) => (await signInWithCustomToken(auth, token)).user,
    signOut: () => signOut(auth),
    close: () => deleteApp(app),
  }
}

/** Everything that a listener at a path is told. */
export function watch(database: Database, path: string) {
  const values: unknown[] = []
  const errors: string[] = []
  const stop = onValue(
    ref(database, path),
    (snapshot) => values.push(snapshot.val()),
    (error) => errors.push(error.message),
  )
  // latest() is undefined until the first snapshot; null means that nothing is stored at the path.
  return { values, errors, stop, latest: () => values.at(-1) }
}
