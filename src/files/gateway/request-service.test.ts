/*
 * Runs the gateway client against a replaced HTTP layer and a fake clock, to pin how often a
 * request goes out, when it gives up and what the caller gets. `net` supplies the answers and
 * records a path for each subscription, so a repeat counts as a request of its own. The hooks
 * reset the paths and the online state but not the answers, so a test that sends sets its own.
 */
import angular from 'angular'
import { defer, of, throwError } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { provideApiToken } from '~/core-utilities/rest-access'
import type { HttpRequestConfig } from '~/platform/http-client'
import { AwsS3RequestService } from './request-service'

/**
 * `vi.mock` is moved above the imports, so what its factory uses has to be hoisted as well.
 */
const net = vi.hoisted(() => ({
  /** What the gateway answers, one after another; the last one stays. */
  answers: [] as { status: number; response?: unknown }[],
  urls: [] as string[],
}))
vi.mock('~/platform/http-client', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  sendHttpRequest: ({ url }: HttpRequestConfig) =>
    defer(() => {
      net.urls.push(url.replace(/.*\/file-gateway\//, ''))
      const answer = (net.answers.length > 1 ? net.answers.shift() : net.answers[0]) ?? {
        status: 200,
      }
      // A 201 passes as an ordinary answer; anything outside 2xx becomes a stream error, which is
      // what sets off the retries.
      return answer.status >= 200 && answer.status < 300 ? of(answer) : throwError(() => answer)
    }),
}))

const serverStatus = { isOnline: true }

/**
 * Takes a new injector each time, because `$cacheFactory` refuses a second cache of the same name.
 */
const build = () =>
  new AwsS3RequestService(
    { getState: () => ({ settings: { serverStatus } }) } as never,
    angular.injector(['ng']).get('$cacheFactory'),
  )

beforeEach(() => {
  vi.useFakeTimers()
  provideApiToken(() => 'token')
  net.urls.length = 0
  serverStatus.isOnline = true
})
afterEach(() => vi.useRealTimers())

const expiring = (url: string, seconds: number) => ({
  status: 200,
  response: { url, expires: Date.now() + seconds * 1000 },
})

// The first address works for 60 s. After 46 s it has 14 left, less than the buffer of 15, so the
// cached one is passed over.
it('hands out an address as long as it works, and asks for the next one in time', async () => {
  const service = build()
  net.answers = [expiring('one', 60), expiring('two', 3600)]
  expect([await service.getFileUrl('a/b'), await service.getFileUrl('a/b')]).toEqual(['one', 'one'])
  vi.advanceTimersByTime(46_000)
  expect(await service.getFileUrl('a/b')).toBe('two')
  expect(net.urls).toEqual(['files/a%2Fb', 'files/a%2Fb'])
})

describe('a request', () => {
  const report = { name: 'o1/f1' } as never
  const operations = {
    getFileUrl: (service: AwsS3RequestService) => service.getFileUrl('f1'),
    getPreview: (service: AwsS3RequestService) => service.getFilePreviewUrl('f1', 'crop', 'a&b'),
    requestUploadUrl: (service: AwsS3RequestService) => service.requestUploadUrl(report),
    reportUploadSuccess: (service: AwsS3RequestService) => service.reportUploadSuccess(report),
  }

  // A failure that may pass is given up 75 s after the first try. A 201 is asked for again without
  // waiting, and gives null after six. Refusals give null for files and previews but reach the
  // caller of an upload request. A 404 to a success report is no refusal, hence six tries.
  it.each([
    ['getFileUrl', 404, 1, null],
    ['getFileUrl', 500, 6, { status: 500 }],
    ['getPreview', 403, 1, null],
    ['getPreview', 201, 6, null],
    ['requestUploadUrl', 404, 1, { status: 404 }],
    ['reportUploadSuccess', 404, 6, { status: 404 }],
    ['reportUploadSuccess', 403, 1, { status: 403 }],
  ] as const)('%s answered %i is sent %i times', async (name, status, times, outcome) => {
    net.answers = [{ status }]
    // Takes success and failure alike, so the last column holds either the value or the error.
    const settled = vi.fn()
    operations[name](build()).then(settled, settled)
    await vi.advanceTimersByTimeAsync(74_999)
    expect(settled).toHaveBeenCalledTimes(times === 6 && status !== 201 ? 0 : 1)
    await vi.advanceTimersByTimeAsync(1)
    expect(settled.mock.calls).toEqual([[outcome]])
    expect(net.urls).toHaveLength(times)
  })

  // Status 0 is not among the refusals, so here the offline state alone prevents a second try.
  it('is not repeated while the server is known to be away', async () => {
    serverStatus.isOnline = false
    net.answers = [{ status: 0 }]
    await expect(build().requestUploadUrl(report)).rejects.toEqual({ status: 0 })
    expect(net.urls).toEqual(['request-upload'])
  })

  it('keeps to its place in an address', async () => {
    net.answers = [{ status: 200, response: { url: 'preview' } }]
    expect(await operations.getPreview(build())).toBe('preview')
    expect(net.urls).toEqual(['files/f1/preview?type=tb&preview=a%26b'])
  })

  it('is not sent without a token', async () => {
    provideApiToken(() => null)
    await expect(build().getFileUrl('f1')).rejects.toThrow(
      'Cannot send request without auth token!',
    )
    expect(net.urls).toEqual([])
  })
})
