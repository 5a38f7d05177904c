import { beforeEach, expect, it, vi } from 'vitest'
import { gather } from '~/globals/features'
import { startServices } from './start-services'

const [first, second, ...others] = gather(({ startUpServices }) => startUpServices)
const consoleLines: unknown[] = []
const started: string[] = []

beforeEach(() => {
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
    [first as string]: () => new Promise((done) => setTimeout(done)),
    [second as string]: () => {
      throw failure
    },
  }
  await start(services, Promise.resolve())
  expect(started).toEqual([first, second, ...others])
  expect(consoleLines).toEqual([
    `Failed to init "${second}"`,
    failure,
    'initialization failed',
    failure,
  ])
})

it('starts none before the app has loaded', async () => {
  start({}, new Promise(() => {}))
  await new Promise((done) => setTimeout(done))
  expect(started).toEqual([])
})
