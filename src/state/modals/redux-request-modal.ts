/*
 * Joins a request and a dialog into one unit whose state lies in a single slice, under the keys
 * `request` and `modal`. The constructor merges the action creators of both parts, combines their
 * reducers and points the `getState` of each part at its own sub-state, so the order of use is:
 * build the parts, join them here, then give `reducers` and `epics` to the store. The link between
 * the two, which closes the dialog after a result, lies in the epics.
 */
import type { ComponentType } from 'react'
import { combineReducers } from 'redux'
import type { Logger } from '~/core-utilities/logging/logger'
import type { ReduxRequest, ReduxRequestState } from '~/state/requests/redux-request'
import type { ReduxRequestActions } from '~/state/requests/request-actions'
import type { RootState } from '~/state/root-state'
import { isFunction, isObjectLike, requireOptions } from '~/state/syncing/options'
import type { ModalActions } from './modal-state'
import { ReactModal } from './modal-wrappers'
import type { ModalStateOf, ReactReduxModal } from './react-redux-modal'
import { ReactReduxModalHOC, type StoreBoundModalProps } from './react-redux-modal-hoc'
import { ReduxRequestModalEpics } from './redux-request-modal-epics'

export interface RequestModalState<Shown> {
  request: ReduxRequestState
  modal: ModalStateOf<Shown>
}

export const getRequestSubState = <Shown>({ request }: RequestModalState<Shown>) => request
export const getModalSubState = <Shown>({ modal }: RequestModalState<Shown>) => modal

export interface ReduxRequestModalOptions<Shown extends object, Payload, Request> {
  getState: (rootState: RootState) => RequestModalState<Shown>
  reduxRequest: ReduxRequest<Payload, Request>
  reduxModal: ReactReduxModal<Shown>
  logger: Logger
  /** Closes the dialog after a failed request too. */
  hideOnError?: boolean
}

/** A dialog that sends one command, under one slice. It closes once the command has succeeded. */
export class ReduxRequestModal<Shown extends object = object, Payload = object, Request = Payload> {
  readonly actions: ReduxRequestActions<Payload, Request> & ModalActions<Shown>
  readonly reducers
  readonly epics: ReduxRequestModalEpics<Shown, Payload, Request>

  constructor(readonly options: ReduxRequestModalOptions<Shown, Payload, Request>) {
    const { reduxRequest, reduxModal } = options
    // The checks run in this order and the first that fails names the error. They stand before the
    // parts are read, where a missing one would fail with a vaguer TypeError.
    requireOptions('ReduxRequestModal', [
      [isFunction(options.getState), 'getState'],
      [isObjectLike(options.logger), 'logger'],
      [isObjectLike(reduxRequest), 'reduxRequest'],
      [isObjectLike(reduxModal), 'reduxModal'],
    ])
    // The dialog's creators are spread last, so on an equal name they would win.
    this.actions = { ...reduxRequest.actions, ...reduxModal.actions }
    // This changes the option objects of the parts themselves, so a request or dialog can belong
    // to one joint modal at a time. The getters are class fields, set before this body runs.
    reduxRequest.options.getState = this.getRequestState
    reduxModal.options.getState = this.getModalState
    this.reducers = {
      reducer: combineReducers({
        request: reduxRequest.reducers.reducer,
        modal: reduxModal.reducers.reducer,
      }),
      getRequestState: this.getRequestState,
      getModalState: this.getModalState,
    }
    this.epics = new ReduxRequestModalEpics(reduxRequest, reduxModal, options)
  }

  /**
   * Arrow functions, because they are handed to the parts and to `reducers` without their object.
   */
  getRequestState = (rootState: RootState) => getRequestSubState(this.options.getState(rootState))
  getModalState = (rootState: RootState) => getModalSubState(this.options.getState(rootState))

  /** Sets the dialog, before its first show. */
  setModal(
    modalComponent: ComponentType<
      StoreBoundModalProps<ReduxRequestActions<Payload, Request> & ModalActions<Shown>> &
        ModalStateOf<Shown>
    >,
  ) {
    // The component gets the merged actions, so it can send the command as well as hide itself,
    // while its state is the `modal` half alone.
    const { reduxModal, logger } = this.options
    const { actions, getModalState: getState } = this
    reduxModal.options.modalComponent = ReactReduxModalHOC(
      modalComponent,
      { actions, getState, logger },
      ReactModal,
    )
  }
}
