import type angular from 'angular'
import { defer, delay, EMPTY, filter, firstValueFrom, map, merge, switchMap, timer } from 'rxjs'
import { awaitAnswer, outage$ } from '~/core-utilities/api-answers'
import { unlessCancelled, untilCancelled } from '~/core-utilities/cancelled-saves'
import { isFault, NoAnswer } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { buildLogger } from '~/domain/logger'
import type { FirebaseConnectionService, FirebaseUtil } from '~/domain/realtime'
import type { ReportException } from '~/platform/services'
import {
  type ApiQueueRequest,
  buildTask,
  type QueueSpec,
  type QueueTask,
  readTask,
} from './queue-task'

const PICK_UP_TIME = 120_000

/** In ms. A connection that was only interrupted is back by then. */
const LONGEST_BREAK = 10_000

const logger = buildLogger('queue')

export interface QueueSettings {
  defaultSpec: QueueSpec
  /** How long a spec read from the database is used, in ms. */
  cacheExpiration: number
  /** Leaves every task in the queue, for a look at it. */
  debugMode: boolean
}

export interface TaskOptions {
  /** In ms. */
  timeout?: number
  /** Fails when the task disappears without an answer: nobody knows what has become of it. */
  needsAnswer?: boolean
}

/** For commands that may be sent twice. */
export const UNTIL_ANSWERED: TaskOptions = { timeout: PICK_UP_TIME, needsAnswer: true }

export function checkOnline({ online }: Pick<FirebaseConnectionService, 'online'>) {
  if (!online) throw new NoAnswer('No connection detected. Cannot send request to server')
}

/** Lost networks, and refusals that the server explains, are the caller's business, not the error log's. */
const isExplained = (error: unknown) => !isFault(error) || Number(getErrorStatus(error)) < 500

/** Sends commands to the server as tasks of a queue in the realtime database. */
export class FirebaseQueueService {
  private readonly specs = new Map<string, { spec: QueueSpec; expiresAt: number }>()
  /** Tells that the server is out of reach. Where only the API is silent, the worker may well answer. */
  private readonly lost$ = merge(
    outage$.pipe(
      // By then a dead connection has been left.
      delay(0),
      filter(() => !this.connection.online),
    ),
    defer(() => this.connection.online$).pipe(
      switchMap((isOnline) => (isOnline ? EMPTY : timer(LONGEST_BREAK))),
    ),
  ).pipe(map(() => new NoAnswer('The server is out of reach')))

  constructor(
    private readonly settings: Readonly<QueueSettings>,
    private readonly database: FirebaseUtil,
    private readonly connection: Pick<FirebaseConnectionService, 'online' | 'online$'>,
    private readonly report: ReportException,
    private readonly $q: angular.IQService,
    private readonly $timeout: angular.ITimeoutService,
  ) {}

  getSpec(collection: string, specId: string | null) {
    return this.$q.resolve(this.findSpec(collection, specId))
  }

  /**
   * Sends a command and follows it to its end. Resolves with the reply, or with null when the task
   * has disappeared, and notifies of its progress. The time-out, 120 s unless there are options,
   * bounds only the wait for the worker; a worker may take the task just before it strikes. A dead line
   * ends that wait sooner.
   */
  addTask<Reply = unknown>(
    payload: ApiQueueRequest,
    userId: string | null | undefined,
    collection: string,
    specId: string | null,
    options: TaskOptions = { timeout: PICK_UP_TIME },
  ): angular.IPromise<Reply> {
    const result = this.$q.defer<Reply>()
    const stopDoubting = awaitAnswer()
    result.promise.then(stopDoubting, stopDoubting)
    const fail = (error: unknown) => {
      if (!isExplained(error)) this.report(error)
      result.reject(error)
    }
    const finding = this.findSpecOnline(collection, specId)
    // What is sent until it is answered was begun by no dialog.
    const starting = options.needsAnswer ? finding : unlessCancelled(finding)
    starting
      .then((spec) => {
        const task = buildTask(payload, userId, spec)
        const reference = this.createTask(collection, payload)
        this.follow(reference, task, spec, options, result, fail)
      })
      .catch(fail)
    return result.promise
  }

  /** Sends a command without following it. */
  submitTask(
    payload: ApiQueueRequest,
    userId: string | null | undefined,
    collection: string,
    specId: string | null,
  ) {
    const submit = async () => {
      try {
        const spec = await this.findSpecOnline(collection, specId)
        await this.createTask(collection, payload).set(buildTask(payload, userId, spec))
      } catch (error) {
        this.report(error)
        throw error
      }
    }
    return this.$q.resolve(submit())
  }

  private async findSpec(collection: string, specId: string | null) {
    const { defaultSpec, cacheExpiration } = this.settings
    if (specId === null) return defaultSpec
    const path = `${collection}/specs/${specId}`
    const known = this.specs.get(path)
    if (known && known.expiresAt > Date.now()) return known.spec
    const stored = (await this.database.firebaseRef(path).once('value')).val()
    const spec: QueueSpec = { ...defaultSpec, ...(typeof stored === 'object' ? stored : null) }
    this.specs.set(path, { spec, expiresAt: Date.now() + cacheExpiration })
    logger.debug({ spec }, 'spec:')
    return spec
  }

  /** Offline, the read would wait for the connection, and the command go out much later. */
  private async findSpecOnline(collection: string, specId: string | null) {
    checkOnline(this.connection)
    const lost$ = this.lost$.pipe(
      map((error) => {
        throw error
      }),
    )
    const spec = await firstValueFrom(merge(this.findSpec(collection, specId), lost$))
    checkOnline(this.connection)
    return spec
  }

  private createTask(collection: string, { method }: ApiQueueRequest) {
    const reference = this.database.firebaseRef(collection, 'tasks').push()
    logger.debug({ method, key: reference.key() }, 'task:')
    return reference
  }

  private follow<Reply>(
    reference: ReturnType<FirebaseUtil['firebaseRef']>,
    task: QueueTask,
    spec: QueueSpec,
    { timeout = 0, needsAnswer }: TaskOptions,
    result: angular.IDeferred<Reply>,
    fail: (error: unknown) => void,
  ) {
    let latest: QueueTask | null = task
    let isStored = false
    let isOver = false
    const sending = new AbortController()

    const end = (settle: () => void) => {
      if (isOver) return
      isOver = true
      unsubscribe()
      watchingLine.unsubscribe()
      this.$timeout.cancel(timeLimit)
      // What has not gone out by now would do so once the line is back.
      sending.abort()
      // The task may have gone in the meantime, and its end is known in any case.
      if (latest && !this.settings.debugMode) reference.remove().catch(() => {})
      settle()
    }
    const endWithError = (error: unknown) => end(() => fail(error))
    // A refused write also makes the task disappear here, just before it says so itself.
    const endIfGone = () => {
      if (!isStored || latest) return
      // A queue without a state for finished tasks takes them away.
      if (needsAnswer && spec.finished_state) endWithError(new NoAnswer('The task has disappeared'))
      else end(() => result.resolve(null as Reply))
    }
    const giveUp = (error: NoAnswer) => {
      if (latest && readTask(latest, spec).state === 'waiting') endWithError(error)
    }
    const onTimeout = () => giveUp(new NoAnswer(`timed out after ${timeout / 1000} seconds`))
    const timeLimit = timeout ? this.$timeout(onTimeout, timeout) : undefined
    const watchingLine = this.lost$.subscribe(giveUp)

    const store = () => reference.set(task, sending.signal)
    const storing = needsAnswer
      ? store()
      : untilCancelled((cancelled) => {
          cancelled.addEventListener('abort', () => sending.abort())
          return store()
        })
    storing.then(() => {
      isStored = true
      endIfGone()
    }, endWithError)
    const unsubscribe = reference.on(
      'value',
      (snapshot) => {
        latest = snapshot.val() as QueueTask | null
        if (!latest) return endIfGone()
        const outcome = readTask(latest, spec)
        if (outcome.state === 'running') result.notify(outcome.progress)
        if (outcome.state === 'finished') end(() => result.resolve(outcome.reply as Reply))
        if (outcome.state === 'failed') endWithError(outcome.error)
      },
      endWithError,
    )
  }
}
