import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { isRecord } from '~/core-utilities/is-record'

const NOT_READY = 201

const statusOf = (error: unknown) => getErrorStatus(error) ?? Object(error).code

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms))

/**
 * Repeats a request with growing waits until it succeeds or has failed as often as given. An answer
 * that says "not ready" is asked for again without end. With a code to retry on, any other failure
 * ends it at once.
 */
export async function doExpBackoff<Result>(
  requestFn: () => PromiseLike<Result>,
  tries: number,
  initTimeout: number,
  retryOnErrorCode?: number,
): Promise<Result> {
  let failures = 0
  for (let delay = initTimeout; ; delay = 3 * delay + 250) {
    if (delay) await wait(delay)
    try {
      const result = await requestFn()
      if (!isRecord<{ statusCode?: unknown }>(result) || result.statusCode !== NOT_READY)
        return result
    } catch (error) {
      failures += 1
      const mayPass = retryOnErrorCode === undefined || statusOf(error) === retryOnErrorCode
      if (!mayPass || failures >= tries) throw error
    }
  }
}
