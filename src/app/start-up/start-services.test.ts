/*
 * Starts the services through a fake injector that notes each name as its init() runs, and
 * collects what is printed on the console. The services are stubs, but their names come from the
 * real list of features.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { startServices } from './start-services'

const consoleLines: unknown[] = []
const started: string[] = []

beforeEach(() => {
  // Emptied in place, because the console mocks and the injector hold on to these same arrays.
  for (const lines of [consoleLines, started]) lines.length = 0
  for (const level of ['warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation((line) => void consoleLines.push(line))
})

const start = (services: Record<string, () => unknown>, loaded: Promise<unknown>) => {
  const get = (name: string) => ({
    init() {
      started.push(name)
      return services[name]?.()
    },
  })
  return startServices({ get } as never, { loaded: () => loaded })
}

it('starts each service in order without waiting for the one before, and survives failures', async () => {
  const failure = new Error('no network')
  const services = {
    // Settles only after a timer, yet the services after it are started without that wait.
    FirebaseConnectionService: () => new Promise((done) => setTimeout(done)),
    mobilePushService: () => {
      throw failure
    },
  }
  await start(services, Promise.resolve())
  expect(started).toEqual([
    'FirebaseConnectionService',
    'mobilePushService',
    'ApiVersionCheckService',
    '$toast',
    'NotificationService',
    'userPresenceService',
    'MapsService',
    'PersistentUploaderService',
  ])
  // The failure is told twice: first by the service's own handler, which throws it again, then by
  // the one around all starts.
  expect(consoleLines).toEqual([
    'Failed to init "mobilePushService"',
    failure,
    'initialization failed',
    failure,
  ])
})

it('starts none before the app has loaded', async () => {
  // Not awaited, since it never settles; the timer below gives a wrong start the time to show.
  start({}, new Promise(() => {}))
  await new Promise((done) => setTimeout(done))
  expect(started).toEqual([])
})
