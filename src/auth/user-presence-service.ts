import type angular from 'angular'
import { distinctUntilChanged } from 'rxjs'
import { describeApp } from '~/core-utilities/device-services/describe-app'
import { getId } from '~/core-utilities/links'
import { GlobalEvents } from '~/core-utilities/misc'
import { apiUrl } from '~/core-utilities/rest-access'
import {
  getPresenceState,
  type LiveTimes,
  observePresence,
  PRESENCE_STATE,
  PRESENCE_WINDOW,
  type PresenceState,
} from '~/personnel/presence'
import { type Services, withServices } from '~/platform/services'
import { USER_COLLECTION } from './names'

/** Often enough that nobody seems to leave between two reports. */
const REPORT_INTERVAL = 0.95 * PRESENCE_WINDOW

/** Tells the server that the member is here, and the app who else is. */
export class UserPresenceService {
  readonly INTERVAL = PRESENCE_WINDOW
  readonly PRESENCE_STATE = PRESENCE_STATE
  readonly getPresenceState = getPresenceState

  private timer?: ReturnType<typeof setInterval>
  /** What the last report said. */
  private wasActive = true

  constructor(
    private readonly services: Pick<Services, 'EventBus' | 'fetchUtils' | 'FirebaseUtil'>,
  ) {}

  /** From the sign-in on, with a report at each further one and whenever the page comes back to view. */
  init() {
    this.services.EventBus.on(GlobalEvents.UserAvailable, () => this.start())
    document.addEventListener('visibilitychange', () => {
      if (!document.hidden && !this.wasActive) this.start()
    })
  }

  getPresence$(person: LiveTimes) {
    return observePresence(person).pipe(distinctUntilChanged())
  }

  /** Calls back now and whenever the person comes or goes, for as long as the scope lives. */
  bindPresence(
    scope: angular.IScope,
    person: LiveTimes,
    onChange: (state: PresenceState, personId?: string | null) => void,
  ) {
    scope.$subscribeOnScope(this.getPresence$(person), (state) =>
      scope.$applyAsync(() => onChange(state, getId(person))),
    )
  }

  private start() {
    clearInterval(this.timer)
    this.timer = setInterval(() => this.report(), REPORT_INTERVAL)
    this.report()
  }

  private report() {
    const isActive = !document.hidden
    this.wasActive = isActive
    this.services.FirebaseUtil.doubtConnection()
    this.services.fetchUtils
      .requestWithAuth(apiUrl(USER_COLLECTION, 'presence'), {
        method: 'POST',
        body: JSON.stringify({ isActive, ...describeApp() }),
      })
      // The next report comes soon.
      .catch((error) => console.warn(error))
  }
}

export const buildUserPresenceService = withServices(
  ['EventBus', 'fetchUtils', 'FirebaseUtil'],
  (services) => new UserPresenceService(services),
)

declare module '~/platform/services' {
  interface Services {
    userPresenceService: UserPresenceService
  }
}
