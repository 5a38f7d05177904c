/*
 * Shows the tasks of one project live, with the app's own domain classes and realtime service in a
 * small Angular module. At its start the module signs in, then binds the project's task list to
 * the root scope, from where changes reach the screen. The measurement outside calls
 * window.watchFrames to learn the longest frame.
 */
import angular from 'angular'
import { domainClass, domainModule, type ServiceOf } from '~/domain/entities'
import type { FirebaseUtilProvider } from '~/domain/realtime'
import { injectable } from '~/platform/services'

/** A screen as the app has many: a list of records that one record's list names, on a scope. */

const BenchProjectProvider = domainClass({
  className: 'BenchProject',
  collection: 'bench-projects',
  fields: { tasks: { type: 'DomainCollection', domainClass: 'BenchTask' } },
})

const BenchTaskProvider = domainClass({
  className: 'BenchTask',
  collection: 'bench-tasks',
  fields: {
    name: { type: 'string' },
    status: { type: 'string' },
    description: { type: 'string', nullable: true },
    priority: { type: 'number' },
    isPrivate: { type: 'boolean' },
    lastUpdated: { type: 'Date', nullable: true },
    assignee: { type: 'DomainLink', nullable: true },
  },
})

declare module '~/platform/services' {
  interface Services {
    BenchProject: ServiceOf<typeof BenchProjectProvider>
    BenchTask: ServiceOf<typeof BenchTaskProvider>
  }
}

/**
 * Runs while Angular configures its providers, so the address is set before the database service
 * is created. It is the server that this page came from.
 */
const useOwnHost = (provider: FirebaseUtilProvider) => {
  provider.firebaseURL(location.origin)
}
// The module starts with strictDi, which refuses a function that does not name its dependencies.
useOwnHost.$inject = ['FirebaseUtilProvider']

const showTasks = injectable(
  ['BenchProject', 'DomainBootstrapper', 'FirebaseUtil', '$rootScope'],
  async (BenchProject, bootstrapper, database, $rootScope) => {
    // The order counts: the domain classes have to be loaded and the user signed in before the
    // list is asked for. The hash without its # is the token.
    await bootstrapper.loaded()
    await database.signIn(location.hash.slice(1))
    BenchProject.$getTasksList('p1').$bindToScope($rootScope, { property: 'tasks', asArray: true })
  },
)

const benchModule = angular
  .module('bench', [domainModule])
  .provider('BenchProject', BenchProjectProvider)
  .provider('BenchTask', BenchTaskProvider)
  .config(useOwnHost)
  .run(showTasks).name

window.watchFrames = (oldStatus) =>
  new Promise((resolve) => {
    let longest = 0
    let last = performance.now()
    const onFrame = (now: number) => {
      longest = Math.max(longest, now - last)
      last = now
      // Looked up after the frame is counted, so the frame that removes the last record with the
      // old status is still part of the result.
      if (document.querySelector(`.${oldStatus}`)) requestAnimationFrame(onFrame)
      else resolve(longest)
    }
    requestAnimationFrame(onFrame)
  })

angular.bootstrap(document.body, [benchModule], { strictDi: true })
