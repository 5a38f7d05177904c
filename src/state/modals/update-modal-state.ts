import type { ReduxAction, ReduxActionCreator } from '~/state/action'
import { makeActionCreators } from '~/state/action-creators'
import type { ModalActions, ModalReducers, ReactReduxModalState } from './modal-state'

export interface UpdateModalState extends ReactReduxModalState {
  isFetching: boolean
  showSuccess: boolean
  err: unknown
}

export interface UpdatePayload {
  body: unknown
  /** For the address, such as the record being edited. */
  data?: unknown
}

interface RequestActions {
  sendRequest: ReduxActionCreator<UpdatePayload>
  requestSuccess: ReduxActionCreator
  requestError: ReduxActionCreator<{ err: unknown }>
}

export type UpdateModalActions<Shown = object> = ModalActions<Shown> & RequestActions

/** The dialog's own actions with those of its request, in the one record that both then share. */
export const buildActions = <Shown>(
  { actions }: { actions: ModalActions<Shown> },
  { prefix }: { prefix: string },
): UpdateModalActions<Shown> =>
  makeActionCreators<
    { sendRequest: UpdatePayload; requestSuccess: object; requestError: { err: unknown } },
    ModalActions<Shown>
  >(
    prefix,
    [
      { name: 'sendRequest', type: 'SEND_REQUEST' },
      { name: 'requestSuccess', type: 'REQUEST_SUCCESS' },
      { name: 'requestError', type: 'REQUEST_ERROR' },
    ],
    actions,
  )

export function buildReducer<Shown, State extends ReactReduxModalState>(
  { reducers: modal }: { reducers: ModalReducers<State> },
  actions: UpdateModalActions<Shown>,
): ModalReducers<State & UpdateModalState> {
  if (typeof actions?.sendRequest?.TYPE !== 'string')
    throw new Error('update-modal/buildReducer missing required actions')

  type Both = State & UpdateModalState
  const idle = { isFetching: false, showSuccess: false, err: null }
  const initialState: Both = { ...idle, ...modal.initialState }
  const { sendRequest, requestSuccess, requestError, hideModal } = actions
  const changes: Record<string, (payload: { err?: unknown }) => Partial<UpdateModalState>> = {
    [sendRequest.TYPE]: () => ({ ...idle, isFetching: true }),
    [requestSuccess.TYPE]: () => ({ ...idle, showSuccess: true }),
    [requestError.TYPE]: ({ err }) => ({ isFetching: false, err }),
  }
  const reducer = (state: Both = initialState, action: ReduxAction): Both => {
    if (action.type === hideModal.TYPE) return initialState
    const change = changes[action.type]
    return change
      ? { ...state, ...change(action.payload as { err?: unknown }) }
      : (modal.reducer(state, action) as Both)
  }
  return { initialState, reducer }
}
