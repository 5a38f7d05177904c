import { catchError, map, of } from 'rxjs'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { apiUrl, getApiToken } from '~/core-utilities/rest-access'
import { sendHttpRequest } from '~/platform/http-client'

/** In ms. Whoever saves waits no longer to hear what others have changed. */
const PATIENCE = 10_000

/** As the server has it now; null once it is gone. */
export const readRecord = <Item>(collection: string, id: string) =>
  sendHttpRequest({
    method: 'GET',
    url: apiUrl(collection, id),
    headers: { Accept: 'application/json', Authorization: `Bearer ${getApiToken()}` },
    responseType: 'json',
    crossDomain: true,
    timeout: PATIENCE,
  }).pipe(
    map(({ response }) => (response as { item?: Item } | null)?.item ?? null),
    catchError((error) => {
      if (getErrorStatus(error) === 404) return of(null)
      throw error
    }),
  )
