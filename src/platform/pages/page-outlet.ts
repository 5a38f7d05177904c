import { type ActiveUIView, type PathNode, ResolveContext, type ViewConfig } from '@uirouter/core'
import angular from 'angular'
import { injectable, type Services } from '~/platform/services'
import { defineElements, type RouterOutlet } from '~/platform/ui-kit'
import { type Page, PageCache } from './page-cache'
import type { PageView } from './page-state'
import { VIEW_EVENTS } from './view-events'
import { type ViewDirection, ViewSwitcher } from './view-switcher'

export interface PageOutletSettings {
  capacity: number
  /** Asked at a page change without animation: whether the kept pages are dropped. */
  clearOnNone: (stateName: string, previousStateName: string) => boolean
}

declare module '~/platform/services' {
  interface Services {
    $view: import('@uirouter/core').ViewService
    pageOutletSettings: PageOutletSettings
    $viewSwitcher: ViewSwitcher
  }
}

interface OutletData {
  outlet: ActiveUIView
  config?: ViewConfig
}

const DATA_KEY = '$pageOutlet'

/** Only parameters that belong to this page's own part of the route tell one page from another. */
const keyOf = (path: PathNode[], stateName: string) =>
  `${stateName} ${JSON.stringify(path.map(({ paramValues }) => paramValues))}`

const last = <Value>(list: Value[]) => list[list.length - 1] as Value

const buildPage = (
  outlet: ActiveUIView,
  config: ViewConfig & { template?: string; controller?: unknown },
  parentScope: angular.IScope,
  { $compile, $controller }: Pick<Services, '$compile' | '$controller'>,
): Page => {
  const declaration = config.viewDecl as PageView
  const stateName = last(config.path).state.name
  const element = document.createElement('div')
  element.className = 'ion-page ion-page-invisible'
  element.innerHTML = config.template ?? ''
  const jqElement = angular.element(element)
  jqElement.data(DATA_KEY, { outlet, config } satisfies OutletData)

  const scope = parentScope.$new()
  const link = $compile(jqElement.contents())
  if (config.controller) {
    const context = new ResolveContext(config.path)
    const locals: Record<string, unknown> = { $scope: scope, $element: jqElement }
    for (const token of context.getTokens())
      if (typeof token === 'string') locals[token] = context.getResolvable(token).data
    const controller = $controller(config.controller as string, locals) as angular.IController
    if (declaration.controllerAs) Object.assign(scope, { [declaration.controllerAs]: controller })
    controller.$onInit?.()
  }
  link(scope)
  return {
    key: keyOf(config.path, stateName),
    stateName,
    element,
    scope,
    isRebuilt: declaration.cache === false,
  }
}

/**
 * `<page-outlet name="appContent">` shows the pages of the route states that fill the view of that
 * name. It builds each page once, keeps the last few alive with their scopes, and tells them when
 * they enter and leave.
 */
const pageOutlet = injectable(
  ['$view', '$compile', '$controller', '$viewSwitcher', 'pageOutletSettings', '$exceptionHandler'],
  ($view, $compile, $controller, switcher, settings, $exceptionHandler): angular.IDirective => {
    let count = 0
    return {
      restrict: 'E',
      link(scope, element, attrs) {
        defineElements.routerOutlet()
        const host = document.createElement('ion-router-outlet') as RouterOutlet
        element.append(host)

        const cache = new PageCache(settings.capacity)
        const history: string[] = []
        let current: Page | undefined
        let shown: ViewConfig | undefined
        let animation = Promise.resolve()

        /** Without a wish: a step to the page shown before this one is a step back. */
        const directionTo = ({ key }: Page, historyRoot = false): ViewDirection => {
          if (historyRoot) history.length = 0
          const isBack = history[history.length - 2] === key
          if (isBack) history.pop()
          else history.push(key)
          return history.length < 2 && !isBack ? 'none' : isBack ? 'back' : 'forward'
        }

        const show = (config: ViewConfig) => {
          const wishes = switcher.take()
          const leaving = current
          const key = keyOf(config.path, last(config.path).state.name)
          const entering =
            cache.find(key) ?? buildPage(outlet, config, scope, { $compile, $controller })
          const found = directionTo(entering, wishes.historyRoot)
          const direction = wishes.disableAnimate ? 'none' : (wishes.direction ?? found)
          current = entering
          entering.scope.$resume()
          if (
            leaving &&
            direction === 'none' &&
            settings.clearOnNone(entering.stateName, leaving.stateName)
          )
            cache.clear(leaving)

          animation = animation
            .then(async () => {
              // A newer page change has overtaken this one.
              if (current !== entering) return
              if (!entering.element.isConnected) host.append(entering.element)
              entering.scope.$broadcast(VIEW_EVENTS.BEFORE_ENTER)
              await host.commit(entering.element, leaving?.element, {
                duration: direction === 'none' || direction === 'swap' ? 0 : undefined,
                direction: direction === 'back' || direction === 'exit' ? 'back' : 'forward',
              })
              cache.show(entering)
              if (leaving && leaving !== entering) {
                leaving.scope.$broadcast(VIEW_EVENTS.LEAVE)
                leaving.scope.$suspend()
              }
              entering.scope.$broadcast(VIEW_EVENTS.ENTER)
            })
            .catch((error) => $exceptionHandler(error, `pageOutlet "${outlet.name}"`))
        }

        const parent: OutletData | undefined = element.inheritedData(DATA_KEY)
        const name = attrs.name || '$default'
        const outlet: ActiveUIView = {
          $type: 'ng1',
          id: count++,
          name,
          fqn: parent ? `${parent.outlet.fqn}.${name}` : name,
          config: null as unknown as ViewConfig,
          creationContext: parent?.config?.viewDecl.$context ?? $view._pluginapi._rootViewContext(),
          configUpdated(config) {
            // Registering an outlet inside this one's page reports this one's config again.
            if (config === shown) return
            shown = config
            // Without a config the page is on its way out with the page around it, and stays drawn.
            if (config) show(config)
          },
        }
        const unregister = $view.registerUIView(outlet)
        const stopListening = switcher.onClearCache(() => cache.clear(current))
        scope.$on('$destroy', () => {
          unregister()
          stopListening()
          cache.clear()
        })
      },
    }
  },
)

export const pageOutletModule = angular
  .module('page-outlet', ['ui.router'])
  .value('pageOutletSettings', { capacity: 5, clearOnNone: () => false })
  .service('$viewSwitcher', ViewSwitcher)
  .directive('pageOutlet', pageOutlet).name
