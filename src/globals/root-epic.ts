import { epics as shellEpics } from '~/app/shell/epics'
import { epics as systemEpics } from '~/app/system'
import { authEpics } from '~/auth'
import { epics as contextMenuEpics } from '~/core-components/overlays/context-menu'
import { onChangeLanguage } from '~/i18n/language'
import type { ServiceName } from '~/platform/services'
import { injectable } from '~/platform/services'
import type { Epic, EpicDependencies } from '~/state/epics/epic'
import { createEpicMiddleware } from '~/state/epics/epic-middleware'
import { epics as modalEpics } from '~/state/modals/on-location-change'
import { epics as serverPingEpics } from '~/state/server/ping-server-epics'
import { startShippingLogs } from '~/state/server/server-stream'
import { epics as userEpics } from '~/user'

/**
 * The epics of all features. Their order is behaviour: an epic further down sees what one above it
 * answers before it sees the action itself. The fixed order is: translation, app model and
 * navigation, assets, accounts, chat, context menus and access, modals, milestones, organizations,
 * people, priorities, projects, requirements, settings, system, tasks, timers, to-do messages, the
 * user's home, profile.
 */
const rootEpics: readonly Epic[] = [
  onChangeLanguage,
  ...shellEpics,
  ...authEpics,
  ...contextMenuEpics,
  ...modalEpics,
  startShippingLogs,
  ...serverPingEpics,
  ...systemEpics,
  ...userEpics,
]

/** The service names of all epics, each once, in the order of first appearance. */
export function collectServiceNames(epics: readonly Epic[]): ServiceName[] {
  const names = new Set<ServiceName>()
  for (const { $inject } of epics) {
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

const serviceNames = collectServiceNames(rootEpics)
const { promise, resolve } = withResolvers()
const dependencies = { $$injected: promise } as EpicDependencies

export const epicMiddleware = createEpicMiddleware(rootEpics, dependencies)

/** The run block that gives the epics their services. */
export const EpicMiddlewareInjector = injectable(['$injector'], ($injector) => {
  for (const name of serviceNames) Object.assign(dependencies, { [name]: $injector.get(name) })
  resolve()
})

function withResolvers() {
  let resolve = () => {}
  const promise = new Promise<void>((done) => {
    resolve = done
  })
  return { promise, resolve }
}
