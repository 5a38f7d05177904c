import type { HttpMethod } from '~/state/enums'
import { AjaxFactory, type AjaxFactoryOptions } from '~/state/requests/ajax-factory'

/** How the requests of a list or record reach the server. */
export interface RestOptions extends Pick<AjaxFactoryOptions<never>, 'crossDomain' | 'getToken'> {
  /** Stands before every path, followed by "/". */
  baseApiUrl: string
}

export type RequestFactory<Request> = Pick<AjaxFactory<Request>, 'sendRequest'>

/** The factory of one kind of call; the request's `body`, if it has one, is all that is sent. */
export const buildRestFactory = <Request extends object>(
  { crossDomain, getToken }: RestOptions,
  method: HttpMethod,
  url: (request: Request) => string,
  others: Partial<AjaxFactoryOptions<Request>> = {},
) =>
  new AjaxFactory<Request>({
    crossDomain,
    getToken,
    method,
    url,
    useBody: method === 'POST',
    serializeBody: (request) => JSON.stringify((request as { body?: object }).body),
    ...others,
  })
