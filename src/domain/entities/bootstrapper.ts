import type angular from 'angular'
import { injectable, type ReportException } from '~/platform/services'

type BootstrapCommand = ($injector: angular.auto.IInjectorService) => void

/**
 * Does the wiring between entity classes that needs classes which are not built yet: the commands
 * wait until every module has run.
 */
export class DomainBootstrapper {
  private readonly pending: BootstrapCommand[] = []
  private readonly start: angular.IDeferred<void>
  private applicationIsLoaded = false

  constructor(
    private readonly $injector: angular.auto.IInjectorService,
    $q: angular.IQService,
    private readonly report: ReportException,
  ) {
    this.start = $q.defer()
  }

  queue(command: BootstrapCommand) {
    if (typeof command !== 'function')
      throw new Error('Invalid Domain Class relationship definition: ')
    this.pending.push(command)
    if (this.applicationIsLoaded) setTimeout(() => this.drain())
  }

  init() {
    this.applicationIsLoaded = true
    this.drain()
    this.start.resolve()
  }

  loaded() {
    return this.start.promise
  }

  /** A command may define a class that queues commands of its own; they come before the older ones. */
  private drain() {
    for (let command = this.pending.pop(); command; command = this.pending.pop())
      try {
        command(this.$injector)
      } catch (error) {
        // The app starts without that one link or list.
        this.report(error, 'DomainBootstrapper: a class could not be wired')
      }
  }
}

export const buildBootstrapper = injectable(
  ['$injector', '$q', '$exceptionHandler'],
  ($injector, $q, report) => new DomainBootstrapper($injector, $q, report),
)

export const DomainBootstrapperRun = injectable(
  ['DomainBootstrapper', '$domain'],
  (bootstrapper, { $$classNames }) => {
    for (const name of $$classNames) bootstrapper.queue(($injector) => $injector.get(name))
    setTimeout(() => bootstrapper.init())
  },
)

declare module '~/platform/services' {
  interface Services {
    DomainBootstrapper: DomainBootstrapper
  }
}
