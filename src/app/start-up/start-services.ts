import { gather } from '~/globals/features'
import { platformReady } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'

interface Startable {
  init(): unknown
}

/**
 * Starts the app-wide services once the gate opens, none waiting for another. A failure is told on
 * the console, and the app goes on without that service.
 */
export const startServices = injectable(
  ['$injector', 'AppBootstrapper'],
  async ($injector, bootstrapper) => {
    await platformReady()
    await bootstrapper.loaded()
    const starts = gather(({ startUpServices }) => startUpServices).map(async (name) => {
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
