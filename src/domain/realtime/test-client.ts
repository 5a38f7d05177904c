import angular from 'angular'
import { vi } from 'vitest'
import { queueModule } from '~/domain/queue'
import { openRealtimeDatabase } from '~/platform/realtime-database'
import type { ServiceName, Services } from '~/platform/services'
import type { TestServer } from '../../../services/test-server'
import { type FirebaseUtilProvider, realtimeModule } from '.'

/** Waits for what the server has told the app, on a busy machine too. */
export const eventually = <Result>(check: () => Result) => vi.waitFor(check)

/** One run of the app's database layer, signed in to a local server. */
export async function startTestClient(
  server: TestServer,
  customToken: string,
  modules: string[] = [],
) {
  const database = openRealtimeDatabase(server.url)
  await database.signIn(customToken)
  const reports: [error: unknown, cause?: string][] = []

  const configure = ($provide: angular.auto.IProvideService, provider: FirebaseUtilProvider) => {
    provider.firebaseURL(server.url)
    provider.firebaseRootReference(database.root)
    $provide.value('$exceptionHandler', (...report: [unknown, string?]) => reports.push(report))
  }
  configure.$inject = ['$provide', 'FirebaseUtilProvider']
  const injector = angular.injector(['ng', realtimeModule, queueModule, configure, ...modules])

  return {
    ...database,
    reports,
    get: <Name extends ServiceName>(name: Name) => injector.get<Services[Name]>(name),
  }
}
