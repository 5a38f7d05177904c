import type angular from 'angular'
import type { AppModel } from '~/app/model/app-model'
import type { ModelState } from '~/app/model/model-state'
import type { PermissionsService } from '~/core-utilities/permissions'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { Services } from '~/platform/services'
import type { Metric } from '~/user/metrics/user-metrics-service'

interface MenuScope extends angular.IScope {
  registerCloseMenu(close: () => void): void
  onCloseMenu(): void
  unseenChat: boolean
  unseenPriority: boolean
  permissions: { canViewForms?: boolean }
}

/** Hands the menu what the legacy layer knows: what is unread, what is allowed, and how to close it. */
export class MainMenuController {
  static readonly $inject = [
    '$scope',
    '$rootScope',
    'userMetricsService',
    '$model',
    '$permissions',
    'currentUser',
  ]

  constructor(
    private readonly scope: MenuScope,
    private readonly $rootScope: angular.IRootScopeService,
    metrics: Services['userMetricsService'],
    $model: AppModel,
    $permissions: PermissionsService,
    currentUser: ModelState['user'],
  ) {
    Object.defineProperty(scope, 'model', { value: $model })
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
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      for (const end of endings) end()
    })
  }

  private watchUnseen(flag: 'unseenChat' | 'unseenPriority', event: string) {
    const { scope } = this
    scope[flag] = false
    return this.$rootScope.$on(event, (_event, metric?: Metric | null) =>
      scope.$applyAsync(() => {
        scope[flag] = Boolean(metric && !metric.isRead)
      }),
    )
  }
}
