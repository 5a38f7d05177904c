import type { ReduxAction, ReduxActionCreator } from '~/state/action'
import { makeActionCreator } from '~/state/action'

export interface ReactReduxModalState {
  isShowingModal: boolean
}

/** Actions that go out with a dialog's result, or with what it failed for, as their payload. */
export interface OutcomeActions {
  onSuccessAction?: ReduxAction
  onErrorAction?: ReduxAction
}

/** What a show may bring beside the fields that its dialog is about. */
export interface ShowExtras extends OutcomeActions {
  /** What had been typed into the dialog's form when it last went, to go on with. */
  draft?: object
  /** The id under which a new record was sent then. */
  newId?: string
  /** The organization in which the dialog was first opened. */
  organizationId?: string | null
}

/** Takes a dialog's outcome as a promise's functions do. */
export interface ShowMeta {
  resolve?: (result: unknown) => void
  reject?: (reason: unknown) => void
}

export interface ModalActions<Shown = object> {
  /** The payload's fields become those of the slice, for as long as the dialog shows. */
  showModal: ReduxActionCreator<Shown & ShowExtras, ShowMeta>
  hideModal: ReduxActionCreator
}

export const buildModalActions = <Shown>(prefix: string): ModalActions<Shown> => ({
  showModal: makeActionCreator(prefix, 'SHOW_MODAL'),
  hideModal: makeActionCreator(prefix, 'HIDE_MODAL'),
})

export interface ModalReducers<State> {
  initialState: State
  reducer: (state: State | undefined, action: ReduxAction) => State
}

export function buildModalReducer<Shown, State extends ReactReduxModalState>(
  { showModal, hideModal }: ModalActions<Shown>,
  { initialState: extra = {} }: { initialState?: object },
): ModalReducers<State> {
  const initialState = { isShowingModal: false, ...extra } as State
  const reducer = (state: State = initialState, { type, payload }: ReduxAction): State => {
    if (type === showModal.TYPE) return { ...state, ...(payload as Shown), isShowingModal: true }
    return type === hideModal.TYPE ? initialState : state
  }
  return { initialState, reducer }
}
