import type { HttpResponse } from '~/platform/http-client'
import type { ReduxActionCreator } from '~/state/action'
import { makeActionCreator } from '~/state/action-creators'
import type { RequestStatus } from '~/state/enums'

export interface RequestSuccess<Request> {
  status: RequestStatus
  request: Request
  ajaxResponse: HttpResponse
}

export interface RequestFailure {
  err: unknown
  /** The name of the record that a delete was about, for its message. */
  label?: string
}

export interface ReduxRequestActions<Payload = object, Request = Payload> {
  resetRequest: ReduxActionCreator
  sendRequest: ReduxActionCreator<Payload>
  requestSuccess: ReduxActionCreator<RequestSuccess<Request>>
  requestError: ReduxActionCreator<RequestFailure>
}

export const buildActions = <Payload, Request>({
  prefix,
}: {
  prefix: string
}): ReduxRequestActions<Payload, Request> => ({
  resetRequest: makeActionCreator(prefix, 'RESET_REQUEST'),
  sendRequest: makeActionCreator(prefix, 'SEND_REQUEST'),
  requestSuccess: makeActionCreator(prefix, 'REQUEST_SUCCESS'),
  requestError: makeActionCreator(prefix, 'REQUEST_ERROR'),
})
