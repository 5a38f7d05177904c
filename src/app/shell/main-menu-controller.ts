/*
 * Fills the scope that the menu reads. Unread flags come from events on the root scope,
 * permissions from a binding to the organization, and the words about waiting work from a stream.
 * The root listeners, the metrics and that stream all stop when the scope is destroyed.
 */
import type angular from 'angular'
import {
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  switchMap,
  takeUntil,
  timer,
} from 'rxjs'
import type { AppModel } from '~/app/model/app-model'
import type { ModelState } from '~/app/model/model-state'
import type { PermissionsService } from '~/core-utilities/permissions'
import { unstoredReason$ } from '~/core-utilities/storage'
import { eventToObservable } from '~/core-utilities/streams/scope-streams'
import { digestSoon } from '~/domain/realtime/digest-soon'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import { tellWaiting } from '~/state/unsent/name-work'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import type { Metric } from '~/user/metrics/user-metrics-service'

interface MenuScope extends angular.IScope {
  registerCloseMenu(close: () => void): void
  onCloseMenu(): void
  unseenChat: boolean
  unseenPriority: boolean
  /** What waits on this device to be sent, in words. */
  waitingWork: string | null
  permissions: { canViewForms?: boolean }
}

/** What is sent within a moment is not worth a word. */
const PATIENCE = 3000

/**
 * The reason's value is dropped here; a new one just has the words built again. A text waits out
 * `PATIENCE`, but null passes at once and cancels a waiting text: work that stalls at 0 s and is
 * gone by 2 s is never mentioned. A changed text starts the 3 seconds anew, an equal one does not.
 */
const watchWaiting = (work$: Observable<UnsentWork[]>, $translate: Services['$translate']) =>
  combineLatest([work$, unstoredReason$]).pipe(
    map(([work]) => {
      const waiting = work.filter(({ status }) => status !== 'moving')
      return waiting.length ? tellWaiting(waiting, $translate) : null
    }),
    distinctUntilChanged(),
    switchMap((text) => (text ? timer(PATIENCE).pipe(map(() => text)) : [text])),
  )

/** Hands the menu what the legacy layer knows: what is unread, what is allowed, and how to close it. */
export class MainMenuController {
  static readonly $inject = [
    '$scope',
    '$rootScope',
    'userMetricsService',
    '$model',
    '$permissions',
    'currentUser',
    'unsentWork',
    '$translate',
  ]

  constructor(
    private readonly scope: MenuScope,
    private readonly $rootScope: angular.IRootScopeService,
    metrics: Services['userMetricsService'],
    $model: AppModel,
    $permissions: PermissionsService,
    currentUser: ModelState['user'],
    unsentWork: Services['unsentWork'],
    $translate: Services['$translate'],
  ) {
    // Defined without `writable`, so no assignment on this scope or one that inherits from it can
    // replace the model.
    Object.defineProperty(scope, 'model', { value: $model })
    // Does nothing until the menu registers its own function, so it can be called at any time.
    scope.onCloseMenu = () => {}
    scope.registerCloseMenu = (close) => {
      scope.onCloseMenu = close
    }
    scope.permissions = {}
    $permissions.bindOrg(scope, scope, { canViewForms: 'organization_forms_create' })

    const endings = [
      this.watchUnseen('unseenChat', metrics.NewConversationEvent),
      this.watchUnseen('unseenPriority', metrics.NewPriorityEvent),
      metrics.init(currentUser),
    ]
    const isLeft$ = eventToObservable(scope, VIEW_EVENTS.SCOPE_DESTROY)
    watchWaiting(unsentWork.work$, $translate)
      .pipe(takeUntil(isLeft$))
      .subscribe((text) =>
        digestSoon(scope, () => {
          // An RxJS timer fires outside AngularJS's digest, so a bare assignment would not show
          // until some later one.
          scope.waitingWork = text
        }),
      )
    // Listeners on the root scope outlive this scope unless they are taken off by hand.
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      for (const end of endings) end()
    })
  }

  private watchUnseen(flag: 'unseenChat' | 'unseenPriority', event: string) {
    const { scope } = this
    scope[flag] = false
    return this.$rootScope.$on(event, (_event, metric?: Metric | null) =>
      scope.$applyAsync(() => {
        // An event without a metric clears the flag, as does one whose metric is read.
        scope[flag] = Boolean(metric && !metric.isRead)
      }),
    )
  }
}
