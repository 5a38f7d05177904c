import '@uirouter/angularjs'
import angular from 'angular'
import { english } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { translationModule } from '~/platform/translation'
import { startUiKit } from '~/platform/ui-kit'

const configure = ($translateProvider: angular.translate.ITranslateProvider) => {
  $translateProvider.translations('en', english).preferredLanguage('en')
}
configure.$inject = ['$translateProvider']

const rethrow = (error: Error) => {
  throw error
}

/** For tests: runs modules of the legacy layer with English texts, some services replaced. */
export function startLegacy(modules: string[], services: Partial<Services> = {}) {
  const app = angular.module('test', [translationModule, ...modules]).config(configure)
  const $rootElement = angular.element(document.createElement('div'))
  const all = { $rootElement, $exceptionHandler: rethrow, ...services }
  for (const [name, service] of Object.entries(all)) app.value(name, service)
  const injector = angular.injector(['ng', app.name], true)
  const get = <Name extends keyof Services>(name: Name) => injector.get<Services[Name]>(name)
  const scope = get('$rootScope').$new()
  return {
    get,
    scope,
    /** Puts a template on the page, its scope holding the given values. */
    draw(template: string, values: object = {}) {
      const host = document.body.appendChild(document.createElement('div'))
      host.innerHTML = template
      get('$compile')(host)(Object.assign(scope, values))
      scope.$digest()
      return host
    },
  }
}

/** For tests of what the UI kit draws, on a page that knows no media. */
export function startKit() {
  globalThis.matchMedia ??= () => ({ matches: false }) as MediaQueryList
  startUiKit({ isPhone: false })
}

/** Lets the UI kit's overlays come and go. */
export const rest = (duration = 30) => new Promise((done) => setTimeout(done, duration))

/** Waits until the check no longer throws. */
export async function until<Result>(check: () => Result, patience = 1000): Promise<Result> {
  try {
    return check()
  } catch (error) {
    if (!patience) throw error
    await rest(20)
    return until(check, patience - 1)
  }
}
