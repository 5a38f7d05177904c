import { deleteApp, type FirebaseApp, initializeApp } from 'firebase/app'
import {
  connectDatabaseEmulator,
  type Database,
  getDatabase,
  goOffline,
  goOnline,
  onValue,
  ref,
} from 'firebase/database'
import { filter, finalize, map, type Observable, switchMap, take, takeUntil, timer } from 'rxjs'
import { DatabaseReference } from './reference'
import { type DatabaseSession, openSession } from './session'
import { skipUsageCount } from './skip-usage-count'

const LOOPBACK = /^(localhost|127(\.\d+){3}|\[::1\])$/

/** Our own host speaks the database's protocol itself; any other address is the hosted service. */
const isOwnHost = ({ hostname, origin }: URL) =>
  LOOPBACK.test(hostname) || origin === globalThis.location?.origin

/** In ms. */
const LONGEST_CONNECTING = 5000
const LONGEST_ASKING = 30_000

let count = 0

const openApp = () => {
  count += 1
  const app = initializeApp(
    { apiKey: import.meta.env.ORLIN_FIREBASE_API_KEY || 'own-host' },
    `realtime-database-${count}`,
  )
  skipUsageCount(app)
  return app
}

function connect(app: FirebaseApp, url: URL) {
  const { protocol, hostname, origin } = url
  const isOwn = isOwnHost(url)
  const isSecure = protocol === 'https:'
  const port = Number(url.port) || (isSecure ? 443 : 80)
  // The scheme of web sockets keeps the client from falling back to polling by script elements.
  const database = getDatabase(
    app,
    isOwn ? `${isSecure ? 'wss' : 'ws'}://${hostname}:${port}?ns=orlin` : origin,
  )
  if (isOwn && !isSecure) connectDatabaseEmulator(database, hostname, port)
  return database
}

const readTimes = (database: Database) => {
  const read = (name: string) => new DatabaseReference(ref(database, `.info/${name}`))
  return read('connected')
    .observe('value')
    .pipe(
      filter((isConnected) => isConnected.val() === true),
      switchMap(() => read('serverTimeOffset').once('value')),
      map((offset) => Date.now() + Number(offset.val())),
    )
}

export interface RealtimeDatabase extends DatabaseSession {
  readonly root: DatabaseReference
  /** Asks for nothing until the sign-in that is under way has been answered. */
  awaitSignIn(): void
  /** Signs out, and stops until the next sign-in: listeners and unconfirmed writes go on from there. */
  pause(): Promise<void>
  /** Tries to connect now, in place of some time later. */
  reconnect(): void
  /** The server's time in ms, at the begin of each connection. */
  readonly time$: Observable<number>
  /** The same, once, on a connection of its own: the one that stands tells it no more. */
  askTime(): Observable<number>
  /** Ends the connection and every listener. */
  close(): Promise<void>
}

export function openRealtimeDatabase(address: string): RealtimeDatabase {
  const url = new URL(address)
  const origin = isOwnHost(url) ? url.origin : null

  const app = openApp()
  // The network may come back before the member is signed in: the server would refuse all listeners.
  const session = openSession(app, origin, () => stop())
  const database = connect(app, url)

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
    time$: readTimes(database),
    askTime() {
      const asking = openApp()
      return readTimes(connect(asking, url)).pipe(
        take(1),
        takeUntil(timer(LONGEST_ASKING)),
        finalize(() => deleteApp(asking)),
      )
    },
    // The first reference opens the connection.
    get root() {
      return new DatabaseReference(ref(database))
    },
    close: () => deleteApp(app),
  }
}
