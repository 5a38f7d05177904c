import type { ActiveUIView, ViewConfig, ViewService } from '@uirouter/angularjs'
import angular from 'angular'
import { injectable } from '~/platform/services'
import { defineElements, type RouterOutlet } from '~/platform/ui-kit'
import { buildPage, findPageAround, keyOf, type LoadedView, type Page } from './page'
import { PageCache } from './page-cache'
import { focusPage, rememberFocus } from './page-focus'
import { PageHistory } from './page-history'
import { loadScreensOfNextPage } from './screens'
import { tellSlowPage } from './tell-wait'
import { VIEW_EVENTS } from './view-events'
import { type ViewDirection, ViewSwitcher } from './view-switcher'

interface PageOutletSettings {
  capacity: number
  /** Asked at a page change without animation: whether the kept pages are dropped. */
  clearOnNone: (stateName: string, previousStateName: string) => boolean
}

declare module '~/platform/services' {
  interface Services {
    $view: ViewService
    pageOutletSettings: PageOutletSettings
    $viewSwitcher: ViewSwitcher
  }
}

const { BEFORE_ENTER, ENTER, LEAVE } = VIEW_EVENTS

/** Which events of a page each event may follow. */
const FOLLOWS: Record<string, string[]> = {
  [BEFORE_ENTER]: [LEAVE],
  [ENTER]: [BEFORE_ENTER],
  [LEAVE]: [BEFORE_ENTER, ENTER],
}

const animationOf = (direction: ViewDirection) => ({
  duration: direction === 'none' || direction === 'swap' ? 0 : undefined,
  direction:
    direction === 'back' || direction === 'exit' ? ('back' as const) : ('forward' as const),
})

/**
 * Tells a page once what happens to it, also when both its outlet and the page around it report it.
 * A hidden page sleeps: it takes no part in the digest cycle.
 */
function tell(page: Page, event: string) {
  if (!FOLLOWS[event]?.includes(page.phase)) return
  page.phase = event
  page.presence.show(event !== LEAVE)
  if (event === BEFORE_ENTER) {
    page.scope.$resume()
    // It shows what has changed while it slept.
    page.scope.$applyAsync()
  }
  page.scope.$broadcast(event)
  if (event === LEAVE) page.scope.$suspend()
}

/**
 * `<page-outlet name="appContent">` shows the pages of the route states that fill the view of that
 * name. It builds each page once, keeps the last few alive with their scopes, and tells them when
 * they enter and leave.
 */
const pageOutlet = injectable(
  [
    '$rootScope',
    '$view',
    '$compile',
    '$controller',
    '$viewSwitcher',
    'pageOutletSettings',
    '$exceptionHandler',
  ],
  ($rootScope, $view, $compile, $controller, switcher, settings, report): angular.IDirective => {
    let count = 0
    return {
      restrict: 'E',
      link(scope, element, attrs) {
        defineElements.routerOutlet()
        const host = document.createElement('ion-router-outlet') as RouterOutlet
        element.append(host)

        const cache = new PageCache(settings.capacity)
        const history = new PageHistory()
        /** The page of the current route, and the one on screen while an animation still runs. */
        let wanted: Page | undefined
        let displayed: Page | undefined
        let animation = Promise.resolve()

        const build = (view: LoadedView) => {
          // Inherits from this outlet's page, but hears only the events that the outlet passes on. The
          // framework must not take it for destroyed as soon as the page around it begins to go.
          const pageScope = Object.assign(scope.$new(false, $rootScope), { $$destroyed: false })
          const builders = { $compile, $controller }
          const page = buildPage(outlet, view, pageScope, builders, parent?.presence)
          cache.add(page)
          return page
        }

        const change = async (entering: Page, direction: ViewDirection) => {
          const leaving = displayed
          // The page already shows.
          if (leaving === entering) return
          // A newer change has overtaken this one.
          if (wanted !== entering) return entering.presence.show(false)
          displayed = entering
          if (!entering.element.isConnected) host.append(entering.element)
          entering.element.classList.remove('ion-page-hidden')
          // The kit expects a page that was left by going back to be gone for good.
          entering.element.style.display = ''
          tell(entering, BEFORE_ENTER)
          // Nothing is drawn any more in what slides away.
          leaving?.presence.show(false)
          if (leaving) rememberFocus(leaving.element)
          await host.commit(entering.element, leaving?.element, animationOf(direction))
          if (leaving) {
            leaving.element.classList.add('ion-page-hidden')
            tell(leaving, LEAVE)
            if (direction === 'none' && settings.clearOnNone(entering.stateName, leaving.stateName))
              cache.clearIdle(wanted, entering)
          }
          cache.show(entering, wanted)
          focusPage(entering.element)
          tell(entering, ENTER)
        }

        const show = (view: LoadedView) => {
          const wishes = switcher.take()
          const entering = cache.find(keyOf(view)) ?? build(view)
          const found = history.visit(entering.key, wishes.historyRoot)
          const direction = wishes.disableAnimate ? 'none' : (wishes.direction ?? found)
          wanted = entering
          // It went with the page around it, and does not show again while that one comes in.
          if (displayed && displayed !== entering && displayed.phase === LEAVE) {
            displayed.element.classList.add('ion-page-hidden')
            displayed = undefined
          }
          animation = animation
            .then(() => change(entering, direction))
            .catch((error) => report(error, `page "${entering.stateName}"`))
        }

        const parent = findPageAround(element)
        const name = attrs.name || '$default'
        const id = count++
        let current: ViewConfig | undefined
        const outlet: ActiveUIView = {
          $type: 'ng1',
          id,
          name,
          // Kept pages may have outlets of the same name, and the router tells them apart by this.
          fqn: parent ? `${parent.outlet.fqn}-${id}.${name}` : name,
          config: null as unknown as ViewConfig,
          creationContext: parent?.view.viewDecl.$context ?? $view._pluginapi._rootViewContext(),
          configUpdated(config?: ViewConfig) {
            // Registering an outlet inside this one's page reports this one's config again.
            if (config === current) return
            current = config
            // Without a config the page is on its way out with the page around it, and stays drawn.
            if (!config) return
            try {
              show(config)
            } catch (error) {
              // The router would keep it to itself.
              report(error, `page "${config.path.at(-1)?.state.name}"`)
            }
          },
        }

        for (const event of Object.keys(FOLLOWS))
          scope.$on(event, () => displayed && tell(displayed, event))
        // Its next visit builds it anew, so it need not wait for that with the page around it.
        scope.$on(LEAVE, () => {
          if (current || !displayed?.isRebuilt) return
          cache.drop(displayed)
          displayed = undefined
        })
        const unregister = $view.registerUIView(outlet)
        const stopListening = switcher.onClearCache(() => cache.clear(wanted, displayed))
        scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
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
  .directive('pageOutlet', pageOutlet)
  .run(loadScreensOfNextPage)
  .run(tellSlowPage).name
