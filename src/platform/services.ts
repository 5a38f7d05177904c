import type angular from 'angular'

/** Takes whatever was thrown, and says where: the cause may also be the error after a text. */
export type ReportException = (exception: unknown, cause?: unknown) => void

/**
 * Every injectable of the legacy layer by name. The module that registers a service adds it here by
 * declaration merging, so a misspelt name in an `$inject` list does not compile:
 *
 *   declare module '~/platform/services' {
 *     interface Services { $toast: ToastService }
 *   }
 */
export interface Services {
  $attrs: angular.IAttributes
  $compile: angular.ICompileService
  $controller: angular.IControllerService
  $element: JQLite
  $exceptionHandler: ReportException
  $injector: angular.auto.IInjectorService
  $location: angular.ILocationService
  $log: angular.ILogService
  $parse: angular.IParseService
  $q: angular.IQService
  $rootScope: angular.IRootScopeService
  $scope: angular.IScope
  $templateCache: angular.ITemplateCacheService
  $timeout: angular.ITimeoutService
  $window: angular.IWindowService
}

export type ServiceName = keyof Services & string

declare module 'angular' {
  namespace auto {
    interface IInjectorService {
      get<Name extends ServiceName>(name: Name): Services[Name]
    }
  }
}

type ServicesOf<Names extends readonly ServiceName[]> = {
  [Index in keyof Names]: Services[Names[Index]]
}

export const getServices = <Name extends ServiceName>(
  $injector: angular.auto.IInjectorService,
  names: readonly Name[],
) => Object.fromEntries(names.map((name) => [name, $injector.get(name)])) as Pick<Services, Name>

/** A function with the `$inject` list that strict injection asks for; the names give the types. */
export function injectable<const Names extends readonly ServiceName[], Result>(
  names: Names,
  build: (...services: ServicesOf<Names>) => Result,
) {
  return Object.assign(build, { $inject: [...names] as ServiceName[] })
}

/** The same for what takes its services as one record. */
export const withServices = <const Names extends readonly ServiceName[], Result>(
  names: Names,
  build: (services: Pick<Services, Names[number]>) => Result,
) =>
  injectable(names, (...services) =>
    build(
      Object.fromEntries(names.map((name, index) => [name, services[index]])) as Pick<
        Services,
        Names[number]
      >,
    ),
  )
