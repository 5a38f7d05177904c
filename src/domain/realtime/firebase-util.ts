import type angular from 'angular'
import {
  catchError,
  defer,
  exhaustMap,
  filter,
  firstValueFrom,
  fromEvent,
  map,
  merge,
  type Observable,
  of,
  switchMap,
  tap,
  timeInterval,
  timer,
} from 'rxjs'
import {
  apiSilence$,
  awaitAnswer,
  outage$,
  outageEnd$,
  USUAL_WAIT,
} from '~/core-utilities/api-answers'
import { isRecord } from '~/core-utilities/is-record'
import { inView$ } from '~/core-utilities/page-life'
import { learnServerTime, watchClock } from '~/core-utilities/server-time'
import {
  type DatabaseReference,
  openRealtimeDatabase,
  type RealtimeDatabase,
} from '~/platform/realtime-database'
import { injectable } from '~/platform/services'
import { ChangingPaths } from './changing-paths'
import { keyIsValid, sanitizeKey } from './keys'
import { sanitizeObject, toStoredValue } from './sanitize'

/** In ms: a device whose member looks away for less hardly sleeps. */
const SHORTEST_SLEEP = 60_000

/** In ms: where photos fill the line, an answer takes seconds. */
const LONGEST_SILENCE = 10_000

/** Nobody listens there, so that each question goes to the server. */
const UNUSED_PATH = 'life-sign'

/** Texts and lists of texts, joined with "/". */
type PathPart = string | readonly PathPart[]

const joinPath = (parts: readonly PathPart[]): string =>
  parts
    .map((part, index) => {
      if (Array.isArray(part)) return joinPath(part)
      if (typeof part === 'string') return part
      throw new Error(`Argument ${index} to firebaseRef is not a string: ${part}`)
    })
    .join('/')

/** Reads and writes the realtime database by paths below its root. */
export class FirebaseUtil extends ChangingPaths {
  /** Whether the connection rests by the app's own will, and not for want of a network. */
  awaitsSignIn = false
  private readonly isConnected$ = defer(() =>
    this.firebaseRef('.info/connected').observe('value'),
  ).pipe(map((snapshot) => snapshot.val() === true))

  constructor(
    private readonly root: DatabaseReference,
    private readonly session: Pick<
      RealtimeDatabase,
      'signIn' | 'pause' | 'awaitSignIn' | 'reconnect' | 'refused$'
    >,
    private readonly $q: angular.IQService,
    $injector: angular.auto.IInjectorService,
  ) {
    super($injector)
  }

  /** The root, or its child at the joined path. */
  firebaseRef(...parts: PathPart[]) {
    return parts.length ? this.root.child(joinPath(parts)) : this.root
  }

  /** A new key that sorts by time, made on the device. */
  generateKey() {
    return this.root.push().key() as string
  }

  /** Null when nothing is stored. Offline it waits for the connection. */
  read<Value = unknown>(path: PathPart) {
    return this.legacyPromise(async () => {
      const stopDoubting = awaitAnswer()
      const snapshot = await this.firebaseRef(path).once('value').finally(stopDoubting)
      return snapshot.val() as Value | null
    })
  }

  set(path: PathPart, data: unknown) {
    return this.legacyPromise(() => this.firebaseRef(path).set(toStoredValue(data)))
  }

  /** Replaces the named members and leaves the others; null removes one. */
  update(path: PathPart, data: object, cancelled?: AbortSignal) {
    return this.legacyPromise(() =>
      this.firebaseRef(path).update(toStoredValue(data) as object, cancelled),
    )
  }

  remove(path: PathPart) {
    return this.legacyPromise(() => this.firebaseRef(path).remove())
  }

  /** Resolves with the new key, which `saveUID` also puts into the given data as `uid`. */
  push(path: PathPart, data: unknown, saveUID = false) {
    return this.legacyPromise(async () => {
      const child = this.firebaseRef(path).push()
      const key = child.key() as string
      if (saveUID && isRecord(data)) Object.assign(data, { uid: key })
      await child.set(toStoredValue(data))
      return key
    })
  }

  signIn(customToken: string, mostFailures?: number) {
    return this.legacyPromise(async () => {
      const signIn = await this.session.signIn(customToken, mostFailures)
      this.awaitsSignIn = false
      return signIn
    })
  }

  /** Tells when the member has to sign in again; until then nothing is asked or sent. */
  get refused$() {
    return this.session.refused$
  }

  /** For an app that begins before the member is signed in: the server would refuse all that it asks. */
  awaitSignIn() {
    this.awaitsSignIn = true
    this.session.awaitSignIn()
  }

  /** For whoever would rather not wait for the next try, and for when a network or the server is back. */
  async reconnect() {
    if (await firstValueFrom(this.isConnected$)) await this.doubtConnection()
    else this.session.reconnect()
  }

  /**
   * For moments after which it may be dead: a device that sleeps doesn't hear the end of a connection, and
   * would take minutes to find it out. Fulfils with an answer, or without a connection: one on which nothing
   * comes is left once the silence counts as too long.
   */
  async doubtConnection(silence$: Observable<unknown> = timer(LONGEST_SILENCE)) {
    const isLost$ = this.isConnected$.pipe(filter((isConnected) => !isConnected))
    // A refusal is an answer, too.
    const answer$ = defer(() => this.firebaseRef(UNUSED_PATH).once('value')).pipe(
      catchError(() => of(null)),
    )
    const isLeft$ = silence$.pipe(tap(() => this.session.reconnect()))
    await firstValueFrom(merge(isLost$, answer$, isLeft$))
  }

  /** Signs out. All goes on when the member signs in again. */
  pause() {
    return this.legacyPromise(() => this.session.pause())
  }

  sanitizeKey = sanitizeKey
  sanitizeObject = sanitizeObject
  keyIsValid = keyIsValid

  /** Starts the work at once; what follows its promise runs within a digest. */
  private legacyPromise<Value>(work: () => Promise<Value>) {
    return this.$q.resolve((async () => work())())
  }
}

export class FirebaseUtilProvider {
  private url = ''
  private reference: DatabaseReference | null = null

  firebaseURL(url = this.url) {
    this.url = url
    return url
  }

  firebaseRootReference(reference = this.reference) {
    this.reference = reference
    return reference
  }

  $get = injectable(['$q', '$injector'], ($q, $injector) => {
    if (!this.url)
      throw new Error('You must configure a Firebase URL with FirebaseUtilProvider.firebaseURL()')
    const database = openRealtimeDatabase(this.url)
    const util = new FirebaseUtil(this.reference ?? database.root, database, $q, $injector)
    database.time$.subscribe(learnServerTime)
    watchClock(() => {
      database.askTime().subscribe(learnServerTime)
      util.doubtConnection()
    })
    inView$
      .pipe(
        timeInterval(),
        filter(({ value: isInView, interval }) => isInView && interval >= SHORTEST_SLEEP),
      )
      .subscribe(() => util.doubtConnection())
    // Where only the API is silent, the way round by the database stays open.
    const silence$ = timer(USUAL_WAIT).pipe(switchMap(() => outage$))
    apiSilence$.pipe(exhaustMap(() => util.doubtConnection(silence$))).subscribe()
    // In a phone app the database's library does not listen to either.
    fromEvent(window, 'offline').subscribe(() => database.reconnect())
    merge(fromEvent(window, 'online'), outageEnd$).subscribe(() => util.reconnect())
    return util
  })
}
