/*
 * Checks which uploads may begin when several want to go at once, and when a signed address is
 * renewed. The stubbed gateway numbers its addresses, and the stubbed upload stays open until
 * `end` settles it, so a test decides when a turn becomes free. The turns themselves are the real
 * ones, kept in sets that outlast a single test.
 */
import { EMPTY } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { buildAwsS3GatewayService } from './gateway-service'
import type { TransferRequest } from './upload'

const MB = 1_000_000

/** A gateway that signs addresses of one host, and storage that takes each file until it is told to end. */
function build(host: string) {
  let signed = 0
  const requests = {
    requestUploadUrl: vi.fn(async ({ filename }: { filename: string }) => {
      signed += 1
      return { firebaseId: filename, name: filename, url: `${host}/storage?${signed}`, headers: {} }
    }),
    reportUploadSuccess: async () => ({}),
    reportUploadError: async () => ({}),
  }
  const service = buildAwsS3GatewayService({} as never, requests as never)
  const running = new Map<string, { url: string; end: (error?: Error) => void }>()
  // `addFile` calls `upload` on this same object, so replacing it here takes effect.
  service.upload = ({ file, url }: TransferRequest) => {
    const promise = new Promise<void>((resolve, reject) => {
      const end = (error?: Error) => {
        running.delete(file.name)
        return error ? reject(error) : resolve()
      }
      running.set(file.name, { url, end })
    })
    return { promise, observable: EMPTY }
  }
  return {
    running,
    async end(name: string, error?: Error) {
      running.get(name)?.end(error)
      // Lets pending promise callbacks run, so that the next file has begun before the names are
      // read.
      await vi.advanceTimersByTimeAsync(0)
      return [...running.keys()]
    },
    async send(name: string, size: number) {
      const file = { name, size, type: 'image/jpeg' } as File
      const attempt = service.addFile({ file, path: 'o1', org: 'o1', filename: name } as never)
      // A test may end this file with an error, which would otherwise be an unhandled rejection.
      attempt.catch(() => {})
      await vi.advanceTimersByTimeAsync(0)
      return [...running.keys()]
    },
  }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

// Both videos are above the limit of 25 MB, so the longer one waits although a second place is
// free, and north takes that. When north fails, east gets its place, as video is still running.
it('leaves room on the way to the page’s own host, where photos pass long videos', async () => {
  const { send, end } = build(location.origin)
  await send('video', 300 * MB)
  await send('longer video', 500 * MB)
  expect(await send('north', 4 * MB)).toEqual(['video', 'north'])
  expect(await send('east', 4 * MB)).toEqual(['video', 'north'])
  expect(await end('north', new Error('cut'))).toEqual(['video', 'east'])
  expect(await end('video')).toEqual(['east', 'longer video'])
  expect(await end('east')).toEqual(['longer video'])
  expect(await end('longer video')).toEqual([])
})

it('sends all at once to any other storage', async () => {
  const { send } = build('https://storage.example')
  await send('north', 4 * MB)
  await send('east', 4 * MB)
  expect(await send('south', 4 * MB)).toHaveLength(3)
})

// The four addresses are signed before any waiting, as 1 to 4. West begins an hour later, beyond
// the ten minutes allowed, and so gets a fifth. South and west still hold both turns at the end,
// which a later test on this host would meet.
it('has the address of a file that has waited long signed anew', async () => {
  const { send, end, running } = build(location.origin)
  for (const name of ['north', 'east', 'south', 'west']) await send(name, 4 * MB)
  await end('north')
  expect(running.get('south')?.url).toMatch(/\?3$/)
  await vi.advanceTimersByTimeAsync(3600_000)
  await end('east')
  expect(running.get('west')?.url).toMatch(/\?5$/)
})
