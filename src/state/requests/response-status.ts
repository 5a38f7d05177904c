import type { HttpResponse } from '~/platform/http-client'
import { RequestStatus } from '~/state/enums'

export const getSuccessOnlyResponseStatus = () => RequestStatus.SUCCESS

/** For answers that hold a list: an empty one is a result of its own. */
export const getListResultResponseStatus = (
  _request: unknown,
  { responseType, response }: Pick<HttpResponse, 'responseType' | 'response'>,
) => {
  const list = responseType === 'json' && (response as { list?: unknown } | null)?.list
  return Array.isArray(list) && list.length ? RequestStatus.SUCCESS : RequestStatus.NO_RESULTS
}
