import { catchError } from 'rxjs'
import { type HttpError, type HttpRequestConfig, sendHttpRequest } from '~/platform/http-client'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { AjaxFactory } from '~/state/requests/ajax-factory'

/** A failed call travels far, into the store and the logs: what was sent stays behind. */
const withoutSecrets = ({ name, message, status, response, request }: HttpError) =>
  Object.assign(new Error(message), {
    name,
    status,
    response,
    request: { method: request?.method, url: request?.url },
  })

class SignInAjaxFactory<Request> extends AjaxFactory<Request> {
  override ajax = (config: HttpRequestConfig) =>
    sendHttpRequest(config).pipe(
      catchError((error: HttpError) => {
        throw withoutSecrets(error)
      }),
    )
}

/** Posts to one of the sign-in paths. No token goes with it. */
export const buildSignInFactory = <Request>(
  path: string,
  { crossDomain, baseApiUrl } = BASE_REDUX_LIST_OPTIONS,
): AjaxFactory<Request> =>
  new SignInAjaxFactory<Request>({
    crossDomain,
    method: 'POST',
    responseType: 'json',
    url: `${baseApiUrl}${path}`,
    useBody: true,
  })
