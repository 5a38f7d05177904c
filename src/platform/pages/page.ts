import {
  type ActiveUIView,
  type PathNode,
  ResolveContext,
  type ViewConfig,
} from '@uirouter/angularjs'
import angular from 'angular'
import type { Services } from '~/platform/services'
import { ComingAndGoing, type PagePresence } from './page-presence'
import type { PageView } from './page-state'
import { VIEW_EVENTS } from './view-events'

export interface Page {
  key: string
  stateName: string
  element: HTMLElement
  scope: angular.IScope
  presence: ComingAndGoing
  /** The last event that the page was told. */
  phase: string
  /** Built anew at every visit. */
  isRebuilt: boolean
  destroy(): void
}

/** What the router's view service knows of a route state's view once it has loaded it. */
export type LoadedView = ViewConfig & { template?: string; controller?: string }

interface PageAround {
  outlet: ActiveUIView
  view: LoadedView
  presence: PagePresence
}

const PAGE_DATA = '$pageOutlet'

/** The page that an element stands in. */
export const findPageAround = (element: JQLite): PageAround | undefined =>
  element.inheritedData(PAGE_DATA)

const stateNameOf = (path: PathNode[]) => (path.at(-1) as PathNode).state.name

/** The same page with other parameters is another page. */
export const keyOf = ({ path }: LoadedView) =>
  `${stateNameOf(path)} ${JSON.stringify(path.map(({ paramValues }) => paramValues))}`

const localsOf = ({ path }: LoadedView) => {
  const context = new ResolveContext(path)
  const names = context.getTokens().filter((token) => typeof token === 'string')
  return Object.fromEntries(names.map((name) => [name, context.getResolvable(name).data]))
}

type Builders = Pick<Services, '$compile' | '$controller'>

export function buildPage(
  outlet: ActiveUIView,
  view: LoadedView,
  scope: angular.IScope,
  { $compile, $controller }: Builders,
  around?: PagePresence,
): Page {
  const declaration = view.viewDecl as PageView
  const element = document.createElement('div')
  element.className = 'ion-page ion-page-invisible'
  element.innerHTML = view.template ?? ''
  const $element = angular.element(element)
  const presence = new ComingAndGoing(around)
  $element.data(PAGE_DATA, { outlet, view, presence } satisfies PageAround)

  const destroy = () => {
    presence.end()
    scope.$destroy()
    // Not by the element itself: the framework keeps what it knows of an element until told.
    $element.remove()
  }
  try {
    const link = $compile($element.contents())
    if (view.controller) {
      const locals = { ...localsOf(view), $scope: scope, $element }
      const controller = $controller<angular.IController>(view.controller, locals)
      if (declaration.controllerAs) Object.assign(scope, { [declaration.controllerAs]: controller })
      controller.$onInit?.()
    }
    link(scope)
  } catch (error) {
    destroy()
    throw error
  }
  return {
    key: keyOf(view),
    stateName: stateNameOf(view.path),
    element,
    scope,
    presence,
    phase: VIEW_EVENTS.LEAVE,
    isRebuilt: declaration.cache === false,
    destroy,
  }
}
