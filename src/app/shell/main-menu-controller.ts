import type angular from 'angular'
import type { AppModel } from '~/app/model/app-model'
import type { ModelState } from '~/app/model/model-state'
import type { PermissionsService } from '~/core-utilities/permissions'
import { VIEW_EVENTS } from '~/platform/pages/view-events'

interface MenuScope extends angular.IScope {
  registerCloseMenu(close: () => void): void
  onCloseMenu(): void
  unseenChat: boolean
  unseenPriority: boolean
  permissions: { canViewForms?: boolean }
}

/** What the menu takes from features that the app may do without. */
interface LaterServices {
  userMetricsService: { init(user: ModelState['user']): () => void }
}

/** What came to the user last in a conversation, or as a priority. */
interface Metric {
  isRead?: boolean
}

/** Hands the menu what the legacy layer knows: what is unread, what is allowed, and how to close it. */
export class MainMenuController {
  static readonly $inject = [
    '$scope',
    '$rootScope',
    '$injector',
    '$model',
    '$permissions',
    'currentUser',
  ]

  constructor(
    private readonly scope: MenuScope,
    private readonly $rootScope: angular.IRootScopeService,
    private readonly $injector: angular.auto.IInjectorService,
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
      this.watchUnseen('unseenChat', 'User:NewConversationEvent'),
      this.watchUnseen('unseenPriority', 'User:NewPriorityEvent'),
      this.find('userMetricsService')?.init(currentUser),
    ]
    scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      for (const end of endings) end?.()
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

  private find<Name extends keyof LaterServices>(name: Name) {
    return this.$injector.has(name) ? this.$injector.get<LaterServices[Name]>(name) : null
  }
}
