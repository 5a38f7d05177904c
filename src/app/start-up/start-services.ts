import { gather } from '~/globals/features'
import { platformReady } from '~/platform/phone-bridge'
import { injectable, type ServiceName } from '~/platform/services'

interface Startable {
  init(): unknown
}

/** What others lean on comes first; the rest follows in the order of the features. */
const FIRST: readonly ServiceName[] = [
  'FirebaseConnectionService',
  'mobilePushService',
  'ApiVersionCheckService',
  '$toast',
  'NotificationService',
  'userPresenceService',
]

const rankOf = (name: ServiceName) => (FIRST.includes(name) ? FIRST.indexOf(name) : FIRST.length)

/**
 * Starts the app-wide services once the gate opens, none waiting for another. A failure is told on
 * the console, and the app goes on without that service.
 */
export const startServices = injectable(
  ['$injector', 'AppBootstrapper'],
  async ($injector, bootstrapper) => {
    await platformReady()
    await bootstrapper.loaded()
    const names = gather(({ startUpServices }) => startUpServices)
    const inOrder = names.sort((a, b) => rankOf(a) - rankOf(b))
    const starts = inOrder.map(async (name) => {
      try {
        return $injector.get<Startable>(name).init()
      } catch (error) {
        console.warn(`Failed to init "${name}"`)
        console.error(error)
        throw error
      }
    })
    try {
      await Promise.all(starts)
    } catch (error) {
      console.warn('initialization failed')
      console.error(error)
    }
  },
)
