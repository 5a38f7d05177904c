import { injectable } from '~/platform/services'

/** What must have settled before the app works: each gate's `loaded()` never rejects. */
const GATES = ['DomainBootstrapper', 'ReduxBootstrapper'] as const

/** The one gate of start-up that sign-in, routes and the app-wide services wait on. */
export const buildAppBootstrapper = injectable(['$q', '$injector'], ($q, $injector) => {
  const loaded = $q.all(GATES.map((name) => $injector.get(name).loaded())).then(() => {})
  return { loaded: () => loaded }
})
