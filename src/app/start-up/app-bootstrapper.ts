import { injectable, type ServiceName } from '~/platform/services'

/** What must have settled before the app works: each gate's `loaded()` never rejects. */
const GATES: readonly ServiceName[] = ['DomainBootstrapper', 'ReduxBootstrapper']

/** The one gate of start-up that sign-in, routes and the app-wide services wait on. */
export const buildAppBootstrapper = injectable(['$q', '$injector'], ($q, $injector) => {
  const gates = GATES.map((name) => $injector.get<{ loaded(): PromiseLike<unknown> }>(name))
  const loaded = $q.all(gates.map((gate) => gate.loaded())).then(() => {})
  return { loaded: () => loaded }
})
