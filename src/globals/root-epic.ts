/*
 * Starts the epics before AngularJS can supply their services. The middleware is created on import
 * with a `dependencies` object that holds only a promise; the run block later fills that same
 * object and resolves the promise.
 */
import type { ServiceName } from '~/platform/services'
import { injectable } from '~/platform/services'
import type { Epic, EpicDependencies } from '~/state/epics/epic'
import { createEpicMiddleware } from '~/state/epics/epic-middleware'
import { gather } from './features'

/** The service names of all epics, each once, in the order of first appearance. */
export function collectServiceNames(epics: readonly Epic[]): ServiceName[] {
  const names = new Set<ServiceName>()
  for (const { $inject } of epics) {
    // An epic without `$inject` needs no services.
    if ($inject === undefined) continue
    if (!Array.isArray($inject))
      throw new Error('Expected epic $inject to be an array of strings. Received invalid $inject.')
    for (const name of $inject) {
      if (typeof name !== 'string')
        throw new Error(
          'Expected epic $inject to be an array of strings. Received invalid $inject element.',
        )
      names.add(name as ServiceName)
    }
  }
  return [...names]
}

const rootEpics = gather(({ epics }) => epics)
const serviceNames = collectServiceNames(rootEpics)
const { promise, resolve } = withResolvers()
const dependencies = { $$injected: promise } as EpicDependencies

export const epicMiddleware = createEpicMiddleware(rootEpics, dependencies)

/** The run block that gives the epics their services. */
export const EpicMiddlewareInjector = injectable(['$injector'], ($injector) => {
  // The object is changed in place because the middleware already holds it. All services are set
  // before the promise resolves; an unknown name throws here and leaves it pending.
  for (const name of serviceNames) Object.assign(dependencies, { [name]: $injector.get(name) })
  resolve()
})

function withResolvers() {
  // A promise runs its executor at once, so the placeholder is replaced before the return.
  let resolve = () => {}
  const promise = new Promise<void>((done) => {
    resolve = done
  })
  return { promise, resolve }
}
