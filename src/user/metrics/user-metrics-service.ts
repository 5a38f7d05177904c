import {
  asyncScheduler,
  catchError,
  fromEventPattern,
  type Observable,
  startWith,
  throttleTime,
} from 'rxjs'
import type { ModelState } from '~/app/model/model-state'
import { getId } from '~/core-utilities/links'
import { makeModuleLogger } from '~/core-utilities/logging/logger'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { injectable, type Services } from '~/platform/services'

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

/** In ms. */
const MOST_OFTEN = 5000

const isSame = (one: Metric | null, other: Metric | null) =>
  one?.id === other?.id && one?.date === other?.date && one?.isRead === other?.isRead

/** Tells, by events of the root scope, what came to the member last and whether they have seen it. */
export class UserMetricsService {
  private userId: string | null = null
  private readonly seen: Record<MetricName, Metric | null> = {
    latestConversation: null,
    latestPriority: null,
  }

  constructor(
    private readonly services: Pick<
      Services,
      '$rootScope' | 'UserDomain' | 'audioNotificationService'
    >,
  ) {}

  /** Gives what ends it. */
  init(user: ModelState['user']) {
    this.userId = getId(user) ?? getSignedInUserId()
    if (!this.userId) return () => {}
    const watching = this.services.UserDomain.$getMetricsRef(this.userId)
      .observe('value')
      .pipe(
        throttleTime(MOST_OFTEN, asyncScheduler, { leading: true, trailing: true }),
        catchError(epicErrorHandler(logger, 'Failed to retrieve user metrics')),
      )
      .subscribe((snapshot) => this.update(snapshot.val() as Partial<typeof this.seen> | null))
    return () => watching.unsubscribe()
  }

  getLatestConversation = () => this.seen.latestConversation
  getLatestPriority = () => this.seen.latestPriority
  updateLatestConversation = () => this.markRead('latestConversation')
  updateLatestPriority = () => this.markRead('latestPriority')

  /** The last one now, and each that follows. */
  observe(name: MetricName): Observable<Metric | null> {
    return fromEventPattern<Metric | null>(
      (tell) => this.services.$rootScope.$on(EVENTS[name], (_event, metric) => tell(metric)),
      (_tell, stop) => stop(),
    ).pipe(startWith(this.seen[name]))
  }

  /** The menu drops its mark at once; the server's answer follows. */
  async markRead(name: MetricName) {
    const metric = this.seen[name]
    const { userId } = this
    if (!userId || !metric || metric.isRead) return null
    const { $rootScope, UserDomain } = this.services
    $rootScope.$applyAsync(() => $rootScope.$emit(EVENTS[name], { ...metric, isRead: true }))
    return name === 'latestPriority'
      ? UserDomain.updateLatestPriority(userId)
      : UserDomain.updateLatestConversation(userId)
  }

  private update(metrics: Partial<typeof this.seen> | null) {
    let hasNews = false
    for (const name of NAMES) {
      const metric = metrics?.[name] ?? null
      if (isSame(metric, this.seen[name])) continue
      this.seen[name] = metric
      if (metric && !metric.isRead) hasNews = true
      this.services.$rootScope.$emit(EVENTS[name], metric)
    }
    // A page that cannot play it shows the mark all the same.
    if (hasNews) this.services.audioNotificationService.playMessage().catch(() => {})
  }
}

export const buildUserMetricsService = injectable(
  ['$rootScope', 'UserDomain', 'audioNotificationService'],
  ($rootScope, UserDomain, audioNotificationService) =>
    new UserMetricsService({ $rootScope, UserDomain, audioNotificationService }),
)

declare module '~/platform/services' {
  interface Services {
    userMetricsService: UserMetricsService
  }
}
