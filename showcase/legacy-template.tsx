import angular from 'angular'
import { useEffect, useRef } from 'react'
import { showcaseModule } from './start-services'

interface Properties {
  template: string
  /** The modules whose directives, filters and services the template uses. */
  modules?: string[]
  /** What the template finds in its scope. */
  scope?: Record<string, unknown>
}

/** Shows a template of the legacy layer, running in an injector of its own. */
export function LegacyTemplate({ template, modules = [], scope = {} }: Properties) {
  const host = useRef<HTMLDivElement>(null)
  // The template runs as it was first given: a section's values are written anew at every drawing.
  const first = useRef({ template, modules, scope }).current
  useEffect(() => {
    const element = document.createElement('div')
    host.current?.append(element)
    let scope: angular.IScope | undefined
    // Its components cannot be drawn while this one is.
    queueMicrotask(() => {
      if (!element.isConnected) return
      const modules = ['ng', showcaseModule, ...first.modules]
      const injector = angular.bootstrap(element, modules, { strictDi: true })
      scope = Object.assign(injector.get('$rootScope').$new(), first.scope)
      element.innerHTML = first.template
      injector.get('$compile')(angular.element(element).contents())(scope)
      scope.$digest()
    })
    return () => {
      // The injector lives on: components of the page may have taken its services.
      scope?.$destroy()
      element.remove()
    }
  }, [first])
  return <div ref={host} />
}
