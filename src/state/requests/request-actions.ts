import type { HttpResponse } from '~/platform/http-client'
import type { ReduxAction, ReduxActionCreator } from '~/state/action'
import { makeActionCreator } from '~/state/action'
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

export interface SendMeta {
  /** Nobody waits for the outcome any more, so it leaves the slice to the command sent next. */
  isLeft?: boolean
  /**
   * How a failure that nobody saw is made good; the same command goes out again when absent. Settled as soon
   * as something else holds what was entered.
   */
  retry?: () => PromiseLike<void>
}

export type SendAction<Payload> = ReduxAction<Payload, SendMeta>

export interface OutcomeMeta<Payload> extends Pick<SendMeta, 'isLeft'> {
  /** The command that this is the outcome of. */
  sent: SendAction<Payload>
}

export interface ReduxRequestActions<Payload = object, Request = Payload> {
  resetRequest: ReduxActionCreator
  /** Whoever sent the command has gone. It goes on to its end; the slice is free for the next one. */
  leaveRequest: ReduxActionCreator<object, SendMeta>
  sendRequest: ReduxActionCreator<Payload, SendMeta>
  requestSuccess: ReduxActionCreator<RequestSuccess<Request>, OutcomeMeta<Payload>>
  requestError: ReduxActionCreator<RequestFailure, OutcomeMeta<Payload>>
}

export const buildActions = <Payload, Request>({
  prefix,
}: {
  prefix: string
}): ReduxRequestActions<Payload, Request> => ({
  resetRequest: makeActionCreator(prefix, 'RESET_REQUEST'),
  leaveRequest: makeActionCreator(prefix, 'LEAVE_REQUEST'),
  sendRequest: makeActionCreator(prefix, 'SEND_REQUEST'),
  requestSuccess: makeActionCreator(prefix, 'REQUEST_SUCCESS'),
  requestError: makeActionCreator(prefix, 'REQUEST_ERROR'),
})
