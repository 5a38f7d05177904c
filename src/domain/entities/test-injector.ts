/*
 * Builds an AngularJS injector around the domain module, in which a test can replace services by
 * name and configure the domain provider. It returns a typed getter and the mock that receives
 * what is passed to the exception handler.
 */
import angular from 'angular'
import { vi } from 'vitest'
import type { ServiceName, Services } from '~/platform/services'
import { type DomainProvider, domainModule } from '.'

interface Options {
  modules?: string[]
  /** Takes the place of services of these names. */
  services?: { [Name in ServiceName]?: unknown }
  configure?($domain: DomainProvider): void
}

/** One run of the entity framework that never reaches a server. */
export function buildTestInjector({ modules = [], services = {}, configure }: Options = {}) {
  const report = vi.fn()
  const set = (
    $provide: angular.auto.IProvideService,
    database: { firebaseURL(url: string): void },
    $domain: DomainProvider,
  ) => {
    database.firebaseURL('http://localhost:1')
    configure?.($domain)
    // The given services are spread last, so a test's own `$exceptionHandler` displaces `report`,
    // which then records nothing.
    for (const [name, service] of Object.entries({ $exceptionHandler: report, ...services }))
      $provide.value(name, service)
  }
  set.$inject = ['$provide', 'FirebaseUtilProvider', '$domainProvider']
  // `set` comes last, so that its values replace the services that the modules before it
  // registered.
  const injector = angular.injector(['ng', domainModule, ...modules, set])
  return {
    report,
    get: <Name extends ServiceName>(name: Name) => injector.get<Services[Name]>(name),
  }
}
