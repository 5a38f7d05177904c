import { deleteApp, initializeApp } from 'firebase/app'
import {
  connectDatabaseEmulator,
  getDatabase,
  goOffline,
  goOnline,
  onValue,
  ref,
} from 'firebase/database'
import { DatabaseReference } from './reference'
import { type DatabaseSession, openSession } from './session'
import { skipUsageCount } from './skip-usage-count'

const LOOPBACK = /^(localhost|127(\.\d+){3}|\[::1\])$/

/** Our own host speaks the database's protocol itself; any other address is the hosted service. */
const isOwnHost = ({ hostname, origin }: URL) =>
  LOOPBACK.test(hostname) || origin === globalThis.location?.origin

/** In ms. */
const LONGEST_CONNECTING = 5000

let count = 0

export interface RealtimeDatabase extends DatabaseSession {
  readonly root: DatabaseReference
  /** Asks for nothing until the sign-in that is under way has been answered. */
  awaitSignIn(): void
  /** Signs out, and stops until the next sign-in: listeners and unconfirmed writes go on from there. */
  pause(): Promise<void>
  /** Tries to connect now, in place of some time later. */
  reconnect(): void
  /** Ends the connection and every listener. */
  close(): Promise<void>
}

export function openRealtimeDatabase(address: string): RealtimeDatabase {
  const url = new URL(address)
  const { protocol, hostname, origin } = url
  const isOwn = isOwnHost(url)
  const isSecure = protocol === 'https:'
  const port = Number(url.port) || (isSecure ? 443 : 80)

  count += 1
  const app = initializeApp(
    { apiKey: import.meta.env.ORLIN_FIREBASE_API_KEY || 'own-host' },
    `realtime-database-${count}`,
  )
  skipUsageCount(app)
  // The network may come back before the member is signed in: the server would refuse all listeners.
  const session = openSession(app, isOwn ? origin : null, () => stop())
  // The scheme of web sockets keeps the client from falling back to polling by script elements.
  const database = getDatabase(
    app,
    isOwn ? `${isSecure ? 'wss' : 'ws'}://${hostname}:${port}?ns=orlin` : origin,
  )
  if (isOwn && !isSecure) connectDatabaseEmulator(database, hostname, port)

  let isStopped = false
  const stop = () => {
    isStopped = true
    goOffline(database)
  }
  const start = () => {
    isStopped = false
    goOnline(database)
  }
  /** Whoever asked before would be told that there is no network. */
  const whenConnected = () =>
    new Promise<void>((resolve) => {
      const end = () => {
        clearTimeout(timeout)
        stopListening()
        resolve()
      }
      const timeout = setTimeout(end, LONGEST_CONNECTING)
      const stopListening = onValue(ref(database, '.info/connected'), (snapshot) => {
        // The first answer may come before there is anything to end.
        if (snapshot.val() === true) queueMicrotask(end)
      })
    })

  return {
    ...session,
    async signIn(customToken, mostFailures) {
      const signIn = await session.signIn(customToken, mostFailures)
      const wasStopped = isStopped
      start()
      if (wasStopped) await whenConnected()
      return signIn
    },
    awaitSignIn: stop,
    reconnect() {
      if (isStopped) return
      stop()
      start()
    },
    pause() {
      // In this order, or the server would end the listeners of a member who has gone.
      stop()
      return session.signOut()
    },
    // The first reference opens the connection.
    get root() {
      return new DatabaseReference(ref(database))
    },
    close: () => deleteApp(app),
  }
}
