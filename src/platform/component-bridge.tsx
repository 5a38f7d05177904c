import angular from 'angular'
import { type ComponentType, createElement, type ReactNode } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { findPageAround } from '~/platform/pages/page'
import { NO_PAGE, PresenceContext } from '~/platform/pages/page-presence'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { buildHandlerWrapper } from './digested-handlers'
import { injectable } from './services'

type AnyComponent = ComponentType<Record<string, unknown>>

declare module '~/platform/services' {
  interface Services {
    /** Puts what every embedded component needs around it, such as the store's context. */
    componentWrapper: (component: ReactNode) => ReactNode
  }
}

type Bridge = Pick<import('./services').Services, 'componentWrapper' | '$exceptionHandler'>

/**
 * Keeps a component of the component layer drawn inside an element for as long as its scope lives,
 * and lets it know whether its page is on screen.
 */
function mount(
  scope: angular.IScope,
  element: JQLite,
  component: AnyComponent,
  { componentWrapper, $exceptionHandler }: Bridge,
) {
  const host = element[0] as HTMLElement
  const report = (error: unknown) => $exceptionHandler(error, `component in <${host.localName}>`)
  const root = createRoot(host, { onUncaughtError: report, onCaughtError: report })
  // A root may not be removed while the same library is drawing another one.
  scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => queueMicrotask(() => root.unmount()))
  const presence = findPageAround(element)?.presence ?? NO_PAGE
  const wrapHandlers = buildHandlerWrapper(scope)
  const draw = (props: Record<string, unknown>) =>
    root.render(
      <PresenceContext value={presence}>
        {componentWrapper(createElement(component, wrapHandlers(props)))}
      </PresenceContext>,
    )
  let isDrawn = false
  return (props: Record<string, unknown>) => {
    if (isDrawn) return draw(props)
    isDrawn = true
    // The page around it shows as soon as it has been built, and is whole then.
    flushSync(() => draw(props))
  }
}

/**
 * What a template writes between the tags of a component, for the component to put in its place. The
 * nodes stay the template's own: what it repeats comes and goes beside them, so they always have a parent.
 */
function takeContent(host: Element): ReactNode {
  const content = document.createDocumentFragment()
  content.append(...host.childNodes)
  const isEmpty = [...content.childNodes].every((it) => it instanceof Text && !it.data.trim())
  if (isEmpty) return undefined
  const fill = (box: HTMLElement | null) => {
    box?.append(content)
    return () => content.append(...(box?.childNodes ?? []))
  }
  return <div ref={fill} style={{ display: 'contents' }} />
}

/**
 * `<react-component name="AppNavigationOrgs" props="{id: vm.id}">` draws the component that is
 * registered in the injector under that name. `props` and its members are watched by reference, and
 * what stands between its tags becomes the component's `children`.
 */
const reactComponent = injectable(
  ['$injector', 'componentWrapper', '$exceptionHandler'],
  ($injector, componentWrapper, $exceptionHandler): angular.IDirective => ({
    restrict: 'E',
    link(scope, element, attrs) {
      const component = $injector.get<AnyComponent>(attrs.name as string)
      const content = takeContent(element[0] as Element)
      const children = content && { children: content }
      const draw = mount(scope, element, component, { componentWrapper, $exceptionHandler })
      if (!attrs.props) return draw({ ...children })
      scope.$watchCollection(attrs.props, (props?: Record<string, unknown>) =>
        draw({ ...props, ...children }),
      )
    },
  }),
)

/**
 * A directive for one component. Its attributes become the component's properties, watched by
 * reference, and what stands between its tags becomes the component's `children`.
 */
export const componentDirective = (
  component: ComponentType<never>,
  properties: readonly string[],
) =>
  injectable(
    ['componentWrapper', '$exceptionHandler'],
    (componentWrapper, $exceptionHandler): angular.IDirective => ({
      restrict: 'E',
      link(scope, element, attrs) {
        const children = takeContent(element[0] as Element)
        const draw = mount(scope, element, component as unknown as AnyComponent, {
          componentWrapper,
          $exceptionHandler,
        })
        scope.$watchGroup(
          properties.map((property) => attrs[property]),
          (values) =>
            draw({
              ...Object.fromEntries(properties.map((name, i) => [name, values[i]])),
              children,
            }),
        )
      },
    }),
  )

export const componentBridgeModule = angular
  .module('component-bridge', [])
  .value('componentWrapper', (component: ReactNode) => component)
  .directive('reactComponent', reactComponent).name
