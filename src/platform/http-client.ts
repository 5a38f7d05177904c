import { map, type Observable } from 'rxjs'
import { type AjaxConfig, AjaxError, type AjaxResponse, ajax } from 'rxjs/ajax'
import { createWatchedRequest } from './http-progress'

export type HttpRequestConfig = AjaxConfig
export type HttpResponse<Body = unknown> = AjaxResponse<Body>
/** What a failed call gives; `status` is 0 when no answer came. */
export type HttpError = AjaxError

/**
 * One HTTP call for every subscription; unsubscribing aborts it. Only an answer from 200 to 299 is
 * given as a response, any other one (304 included) is the stream's error.
 */
export const sendHttpRequest = (config: HttpRequestConfig): Observable<HttpResponse> =>
  ajax<unknown>({ createXHR: createWatchedRequest, ...config }).pipe(
    map((response) => {
      const { status, type, xhr, request } = response
      // A connection cut during an upload ends in some browsers like an answer, with status 0.
      const isCut = type === 'download_load' && status < 200
      if (isCut || status > 299) throw new AjaxError(`ajax error ${status}`, xhr, request)
      return response
    }),
  )
