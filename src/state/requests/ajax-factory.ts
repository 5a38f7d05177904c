import { type Observable, tap } from 'rxjs'
import { apiAnswer$, apiSilence$ } from '~/core-utilities/api-answers'
import { hasNoAnswer } from '~/core-utilities/failures'
import { type HttpRequestConfig, type HttpResponse, sendHttpRequest } from '~/platform/http-client'
import type { HttpMethod } from '~/state/enums'
import type { RootState } from '~/state/root-state'

type Headers = Record<string, string>
type ResponseType = 'json' | 'blob' | 'text'
type PerRequest<Request, Value> = Value | ((request: Request) => Value)

export interface AjaxFactoryOptions<Request> {
  /** The whole address; callers put the API base before it. */
  url: PerRequest<Request, string>
  method: PerRequest<Request, HttpMethod>
  responseType?: PerRequest<Request, ResponseType>
  crossDomain?: boolean
  /** Milliseconds; 0 means none. */
  requestTimeout?: number
  useBody?: boolean
  /** The JSON text of the whole request value when absent. */
  serializeBody?: (request: Request) => unknown
  modifyHeaders?: (headers: Headers, request: Request) => Headers
  /** Its result takes the place of the whole config. */
  modifyRequestConfig?: (config: HttpRequestConfig, request: Request) => HttpRequestConfig
  /** When set, no call goes out without a token. */
  getToken?: (rootState: RootState) => string | null | undefined
}

const valueFor = <Request, Value extends string>(
  setting: PerRequest<Request, Value>,
  request: Request,
) => (typeof setting === 'function' ? setting(request) : setting)

/** Forms and sends the calls to one REST endpoint, each from a request value of the caller's choice. */
export class AjaxFactory<Request = unknown> {
  static readonly NO_AUTH = 'Cannot send request without auth token!'
  static readonly jsonResponseType = () => 'json' as const

  ajax = sendHttpRequest

  constructor(private readonly options: AjaxFactoryOptions<Request>) {}

  /**
   * The stream of one call, sent anew for each subscription. The call is formed here and now, so a
   * missing token throws before there is a stream.
   */
  sendRequest(request: Request, rootState: RootState): Observable<HttpResponse> {
    return this.ajax(this.getRequestConfig(request, rootState)).pipe(
      tap({
        next: () => apiAnswer$.next(),
        error: (error) => hasNoAnswer(error) && apiSilence$.next(),
      }),
    )
  }

  hasRequiredAuth(rootState: RootState) {
    const { getToken } = this.options
    return !getToken || Boolean(getToken(rootState))
  }

  getRequestConfig(request: Request, rootState: RootState): HttpRequestConfig {
    const { crossDomain = false, requestTimeout = 0, useBody, modifyRequestConfig } = this.options
    const config: HttpRequestConfig = {
      crossDomain,
      headers: this.getHeaders(request, rootState),
      method: this.getMethod(request),
      responseType: this.getResponseType(request),
      timeout: requestTimeout,
      url: this.getUrl(request),
      ...(useBody ? { body: this.getBody(request) } : {}),
    }
    return modifyRequestConfig ? modifyRequestConfig(config, request) : config
  }

  getHeaders(request: Request, rootState: RootState): Headers {
    const { getToken, modifyHeaders } = this.options
    const headers: Headers = { Accept: 'application/json' }
    if (getToken) {
      const token = getToken(rootState)
      if (!token) throw new Error(AjaxFactory.NO_AUTH)
      headers.Authorization = `Bearer ${token}`
    }
    return modifyHeaders ? modifyHeaders(headers, request) : headers
  }

  getMethod(request: Request) {
    return valueFor(this.options.method, request)
  }

  getUrl(request: Request) {
    return valueFor(this.options.url, request)
  }

  getResponseType(request: Request) {
    return valueFor(this.options.responseType ?? 'json', request)
  }

  getBody(request: Request): unknown {
    const { serializeBody = JSON.stringify } = this.options
    return serializeBody(request)
  }
}
