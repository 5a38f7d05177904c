/*
 * Sends REST calls through `fetch` and gives their decoded replies as `$q` promises. The public
 * request methods choose the headers and share one private sender, which ends a call that gets no
 * answer and tells the rest of the app whether the server answered. Failures reach the caller as
 * thrown values, which can then be shown as a toast or, where a command goes through the queue
 * instead, be noted in the database.
 */
import type angular from 'angular'
import { apiAnswer$, apiSilence$, awaitAnswer, outage$ } from '~/core-utilities/api-answers'
import { getTokenClaims, hasValidToken } from '~/core-utilities/api-token'
import { API_URL } from '~/core-utilities/constants'
import { EDITING_GOES_ON, hasNoAnswer, NoAnswer } from '~/core-utilities/failures'
import { getErrorStatus, getNamedMessage } from '~/core-utilities/i18n/error-messages'
import { isRecord } from '~/core-utilities/is-record'
import { getApiToken } from '~/core-utilities/rest-access'
import { buildLogger } from '~/domain/logger'
import type { FirebaseUtil } from '~/domain/realtime'

const logger = buildLogger('rest')

/** In ms. On some lines a connection stands, and nothing comes. */
const LONGEST_REQUEST = 60_000

export interface ErrorToast {
  TOAST_TYPES: { error: string }
  showI18nMessage(message: {
    messageId: string
    type: string
    titleId?: string
    titleParams?: object
  }): unknown
}

/**
 * Decodes by content type: JSON is parsed, anything else is read as text. A JSON failure is thrown
 * as the parsed body itself, not as an `Error`, so callers can read its `code`.
 */
export async function getResponse(response: Response): Promise<unknown> {
  const isJson = response.headers.get('content-type')?.includes('application/json')
  if (response.ok) return isJson ? response.json() : response.text()
  // Without JSON the body is ignored: a 502 with an HTML page becomes an `Error` with the status
  // text.
  const failure = isJson ? await response.json() : new Error(response.statusText)
  // Not everybody who answers for the server repeats it in the body.
  if (isRecord(failure) && getErrorStatus(failure) === undefined)
    Object.defineProperty(failure, 'status', { value: response.status })
  throw failure
}

const messageOf = (error: unknown) =>
  hasNoAnswer(error)
    ? 'default.error.offline.message'
    : (getNamedMessage(error) ?? 'default.error.message')

/** Calls of the REST API for the legacy layer. */
export class FetchUtils {
  static readonly getResponse = getResponse
  readonly API_URL = API_URL
  readonly getResponse = getResponse
  readonly hasValidToken = hasValidToken

  constructor(
    private readonly $q: angular.IQService,
    private readonly database: FirebaseUtil,
    private readonly getToast: () => ErrorToast,
  ) {}

  getHeaders() {
    return new Headers({
      Accept: 'application/json',
      'Cache-Control': 'no-cache',
      Authorization: `Bearer ${getApiToken()}`,
    })
  }

  request<Reply = unknown>(url: string, init: RequestInit = {}) {
    return this.send<Reply>(url, init, new Headers({ Accept: 'application/json' }))
  }

  /** Sends nothing without a valid API token. */
  requestWithAuth<Reply = unknown>(url: string, init: RequestInit = {}): angular.IPromise<Reply> {
    if (!hasValidToken()) return this.$q.reject(new Error('Authentication Expired'))
    return this.send<Reply>(url, init, this.getHeaders())
  }

  /** Shows a failed call to the user, with the name of what it was about where others may fail too. */
  notificationErrorHandler = (error: unknown, name?: string) => {
    // Compared by identity: this value means that the user cancelled the save, so there is no
    // failure to show.
    if (error === EDITING_GOES_ON) return
    const toast = this.getToast()
    toast.showI18nMessage({
      messageId: messageOf(error),
      type: toast.TOAST_TYPES.error,
      ...(name && { titleId: 'default.named.title', titleParams: { name } }),
    })
  }

  /**
   * Gives a function that notes on the server that a command took the queue's road, and returns its
   * argument.
   */
  logFallbackUsage(data: unknown) {
    // Read when the function is made, so the note holds the token of that moment even if the value
    // comes later.
    const token = getTokenClaims()
    return <Value>(value: Value) => {
      // Not awaited: the value is passed on at once, and a failed note is only logged.
      this.database
        .push('_debug_data_', JSON.stringify({ date: new Date(), data, token }))
        .catch((err) => logger.warn({ err }, 'The use of a fallback was not noted'))
      return value
    }
  }

  private send<Reply>(url: string, init: RequestInit, ours: Headers) {
    const headers = new Headers(init.headers)
    // Ours are set last and replace a caller's header of the same name; the caller's other headers
    // stay.
    ours.forEach((value, name) => {
      headers.set(name, value)
    })
    // One controller joins three reasons to stop: the time limit, an outage, and the caller's own
    // signal.
    const waiting = new AbortController()
    const { signal } = waiting
    const end = () => waiting.abort()
    const stopDoubting = awaitAnswer()
    const timer = setTimeout(end, LONGEST_REQUEST)
    const watchingLine = outage$.subscribe(end)
    init.signal?.addEventListener('abort', end)
    // `headers` and `signal` must follow `init`, or the caller's would replace the merged ones.
    const options: RequestInit = { mode: 'cors', cache: 'default', ...init, headers, signal }
    const reply = fetch(url, options).then(getResponse) as Promise<Reply>
    return this.$q.resolve(
      reply
        .then((value) => {
          apiAnswer$.next()
          return value
        })
        .catch((error) => {
          // A call that its caller aborted says nothing about the line, so it does not count as
          // silence.
          if (!init.signal?.aborted && (signal.aborted || hasNoAnswer(error))) apiSilence$.next()
          // Whatever caused the abort, the caller gets a `NoAnswer` rather than the browser's
          // abort error.
          throw signal.aborted ? new NoAnswer(`No answer to ${url}`) : error
        })
        .finally(() => {
          // Runs after success and failure alike; otherwise the timer and the outage subscription
          // would outlive the call.
          stopDoubting()
          clearTimeout(timer)
          watchingLine.unsubscribe()
        }),
    )
  }
}
