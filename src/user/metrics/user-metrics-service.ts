import type angular from 'angular'
import {
  catchError,
  defer,
  delay,
  filter,
  fromEventPattern,
  map,
  merge,
  type Observable,
  skip,
  skipWhile,
  startWith,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs'
import type { ModelState } from '~/app/model/model-state'
import { getId } from '~/core-utilities/links'
import { makeModuleLogger } from '~/core-utilities/logging/logger'
import { inView$ } from '~/core-utilities/page-life'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler, errorHandler } from '~/core-utilities/streams/error-handlers'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { type Services, withServices } from '~/platform/services'

export const logger = makeModuleLogger('user')('redux')

/** What came to the member last. */
export interface Metric {
  id: string
  date: number
  isRead: boolean
}

const EVENTS = {
  latestConversation: 'User:NewConversationEvent',
  latestPriority: 'User:NewPriorityEvent',
} as const

export type MetricName = keyof typeof EVENTS
const NAMES = Object.keys(EVENTS) as MetricName[]

/** In ms: what is on the screen for so long has been seen. */
const TIMEOUT = 750
const NEWS_MOST_OFTEN = 5000
const MARKS_MOST_OFTEN = 1000

const isSame = (one: Metric | null, other: Metric | null) =>
  one?.id === other?.id && one?.date === other?.date && one?.isRead === other?.isRead

/** Tells, by events of the root scope, what came to the member last and whether they have seen it. */
export class UserMetricsService {
  private userId: string | null = null
  /** What the database has, though it may not have been told yet. */
  private stored: Partial<Record<MetricName, Metric>> | null = null
  private readonly seen: Record<MetricName, Metric | null> = {
    latestConversation: null,
    latestPriority: null,
  }

  readonly NewConversationEvent = EVENTS.latestConversation
  readonly NewPriorityEvent = EVENTS.latestPriority

  constructor(
    private readonly services: Pick<
      Services,
      | '$rootScope'
      | 'UserDomain'
      | 'audioNotificationService'
      | 'FirebaseConnectionService'
      | 'FirebaseUtil'
    >,
  ) {}

  /** Gives what ends it. */
  init(user: ModelState['user']) {
    this.userId = getId(user) ?? getSignedInUserId()
    if (!this.userId) return () => {}
    const watching = this.services.UserDomain.$getMetricsRef(this.userId)
      .observe('value')
      .pipe(
        tap((snapshot) => {
          this.stored = snapshot.val() as typeof this.stored
        }),
        throttleEnds(NEWS_MOST_OFTEN),
        catchError(errorHandler(logger, 'Failed to retrieve user metrics')),
      )
      .subscribe(() => this.update())
    return () => watching.unsubscribe()
  }

  getLatestConversation = () => this.seen.latestConversation
  getLatestPriority = () => this.seen.latestPriority
  updateLatestConversation = (id?: string | null) => this.markRead('latestConversation', id)
  updateLatestPriority = (id?: string | null) => this.markRead('latestPriority', id)

  getLatestConversationProps = () => ({
    updateMethod: this.updateLatestConversation,
    getter: this.getLatestConversation,
    event: EVENTS.latestConversation,
    timeout: TIMEOUT,
  })
  getLatestPriorityProps = () => ({
    updateMethod: this.updateLatestPriority,
    getter: this.getLatestPriority,
    event: EVENTS.latestPriority,
    timeout: 2 * TIMEOUT,
  })

  getMetricProps(name: MetricName) {
    if (name === 'latestConversation') return this.getLatestConversationProps()
    if (name === 'latestPriority') return this.getLatestPriorityProps()
    throw new Error(`UserMetricsService.bindToView expects a valid property and received "${name}"`)
  }

  /**
   * Marks the last one as read for as long as a legacy page, or a dialog, shows it: any, or only the one
   * with the id.
   */
  bindToView(scope: angular.IScope, name: MetricName, isModal = false, id: string | null = null) {
    if (typeof scope?.$on !== 'function')
      throw new Error('UserMetricsService.bindToView expects a scope')
    const seen$ = this.markSeen(name, id)
    const [shown, hidden] = isModal
      ? [VIEW_EVENTS.MODAL_SHOWN, VIEW_EVENTS.MODAL_HIDDEN]
      : [VIEW_EVENTS.ENTER, VIEW_EVENTS.LEAVE]
    eventToObservable<unknown>(scope, shown)
      .pipe(
        startWith(null),
        throttleEnds(MARKS_MOST_OFTEN),
        switchMap(() => seen$.pipe(takeUntil(eventToObservable(scope, hidden)))),
        takeUntil(eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)),
      )
      .subscribe()
  }

  /**
   * Marks the last one as read after a moment, and each that follows, while somebody listens. What came
   * while the database was away is told first, and what came behind a hidden page waits for its member.
   */
  markSeen(name: MetricName, id: string | null = null): Observable<unknown> {
    const { timeout, updateMethod } = this.getMetricProps(name)
    const back$ = this.services.FirebaseConnectionService.online$.pipe(
      skipWhile(Boolean),
      filter(Boolean),
      delay(NEWS_MOST_OFTEN),
    )
    const shown$ = inView$.pipe(skip(1), filter(Boolean))
    const again$ = merge(back$, shown$).pipe(map(() => this.seen[name]))
    return merge(this.observe(name), again$).pipe(
      delay(timeout),
      filter((metric) => !document.hidden && (!id || metric?.id === id)),
      throttleEnds(MARKS_MOST_OFTEN),
      switchMap(() => updateMethod(id)),
      catchError(epicErrorHandler(logger, 'Failed to update user metrics')),
    )
  }

  /** The last one now, and each that follows. */
  private observe(name: MetricName): Observable<Metric | null> {
    const news$ = fromEventPattern<Metric | null>(
      (tell) => this.services.$rootScope.$on(EVENTS[name], (_event, metric) => tell(metric)),
      (_tell, stop) => stop(),
    )
    return defer(() => news$.pipe(startWith(this.seen[name])))
  }

  /**
   * The menu drops its mark as soon as the database answers. There is one entry for all that comes: a mark
   * that waits on a dead line, or is meant for another one, would hide what nobody has seen.
   */
  private async markRead(name: MetricName, id?: string | null) {
    const metric = this.seen[name]
    const { userId } = this
    if (!userId || !metric || metric.isRead || (id && metric.id !== id)) return null
    const { $rootScope, FirebaseConnectionService, FirebaseUtil, UserDomain } = this.services
    await FirebaseUtil.doubtConnection()
    if (!FirebaseConnectionService.online) return null
    if (!isSame(metric, this.stored?.[name] ?? null)) return null
    $rootScope.$applyAsync(() => $rootScope.$emit(EVENTS[name], { ...metric, isRead: true }))
    return name === 'latestPriority'
      ? UserDomain.updateLatestPriority(userId)
      : UserDomain.updateLatestConversation(userId)
  }

  private update() {
    let hasNews = false
    for (const name of NAMES) {
      const metric = this.stored?.[name] ?? null
      if (isSame(metric, this.seen[name])) continue
      this.seen[name] = metric
      if (metric && !metric.isRead) hasNews = true
      this.services.$rootScope.$emit(EVENTS[name], metric)
    }
    // A page that cannot play it shows the mark all the same.
    if (hasNews) this.services.audioNotificationService.playMessage().catch(() => {})
  }
}

export const buildUserMetricsService = withServices(
  [
    '$rootScope',
    'UserDomain',
    'audioNotificationService',
    'FirebaseConnectionService',
    'FirebaseUtil',
  ],
  (services) => new UserMetricsService(services),
)

declare module '~/platform/services' {
  interface Services {
    userMetricsService: UserMetricsService
  }
}
