/*
 * Adds the state of one request to that of a dialog, in a single slice. The request's actions are
 * put into the dialog's own record of actions, and the reducer lets the dialog's reducer go first
 * and then applies the request's cases to its result.
 */
import type { ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import {
  buildActions as buildRequestActions,
  type ReduxRequestActions,
  type SendMeta,
} from '~/state/requests/request-actions'
import type { ModalActions, ModalReducers, ReactReduxModalState } from './modal-state'

export interface UpdateModalState extends ReactReduxModalState {
  isFetching: boolean
  showSuccess: boolean
  /**
   * `null` unless the last request failed: then `{ status, response }` for a refusal, or what was
   * thrown.
   */
  err: unknown
}

export interface UpdatePayload {
  body: unknown
  /** For the address, such as the record being edited. */
  data?: unknown
}

type RequestActions = Pick<
  ReduxRequestActions<UpdatePayload>,
  'sendRequest' | 'requestSuccess' | 'requestError'
>

export type UpdateModalActions<Shown = object> = ModalActions<Shown> & RequestActions

/** The dialog's own actions with those of its request, in the one record that both then share. */
export function buildActions<Shown>(
  { actions }: { actions: ModalActions<Shown> },
  { prefix }: { prefix: string },
): UpdateModalActions<Shown> {
  const request = buildRequestActions<UpdatePayload, UpdatePayload>({ prefix })
  const { sendRequest, requestSuccess, requestError } = request
  // Changes the given record instead of copying it, so whoever holds the dialog's `actions` sees
  // the request's as well.
  return Object.assign(actions, { sendRequest, requestSuccess, requestError })
}

export function buildReducer<Shown, State extends ReactReduxModalState>(
  { reducers: modal }: { reducers: ModalReducers<State> },
  actions: UpdateModalActions<Shown>,
): ModalReducers<State & UpdateModalState> {
  // Fails while the dialog is built, not at the first dispatch.
  if (typeof actions?.sendRequest?.TYPE !== 'string')
    throw new Error('update-modal/buildReducer missing required actions')

  type Both = State & UpdateModalState
  const idle = { isFetching: false, showSuccess: false, err: null }
  const initialState: Both = { ...idle, ...modal.initialState }
  const { sendRequest, requestSuccess, requestError, hideModal } = actions
  const reduceRequest = reduceCases<Both>([
    on(sendRequest, (state) => ({ ...state, ...idle, isFetching: true })),
    on(requestSuccess, (state) => ({ ...state, ...idle, showSuccess: true })),
    on(requestError, (state, { err }) => ({ ...state, isFetching: false, err })),
    on(hideModal, () => initialState),
  ])
  // The outcome of a left request passes by both reducers: the slice may belong to a newly opened
  // dialog by then.
  const reducer = (state: Both = initialState, action: ReduxAction): Both =>
    (action.meta as SendMeta | undefined)?.isLeft
      ? state
      : reduceRequest(modal.reducer(state, action) as Both, action)
  return { initialState, reducer }
}
