import type { ComponentType } from 'react'
import type { Logger } from '~/core-utilities/logging/logger'
import type { RootState } from '~/state/root-state'
import { isFunction, isObjectLike, isText, requireOptions } from '~/state/syncing/options'
import { bindFace, type DialogFace } from './dialog-face'
import type { ModalWrapperProps } from './modal-hoc'
import {
  buildModalActions,
  buildModalReducer,
  type ModalActions,
  type ModalReducers,
  type ReactReduxModalState,
  type ShowExtras,
} from './modal-state'
import { ReactModal } from './modal-wrappers'
import {
  type EpicsOptions,
  ReactReduxModalEpics,
  type StoreBoundModalOptions,
} from './react-redux-modal-epics'
import type { StoreBoundModalProps } from './react-redux-modal-hoc'

/** The slice of a dialog: what the last show brought, for as long as it shows. */
export type ModalStateOf<Shown> =
  ({ isShowingModal: true } & Shown) | ({ isShowingModal: false } & Partial<Shown>)

/** Exactly what the show brought of a slice that shows. */
export function getShown<Shown>(slice: { isShowingModal: true } & Shown & ShowExtras): Shown {
  const { isShowingModal, onSuccessAction, onErrorAction, draft, newId, organizationId, ...shown } =
    slice
  // The compiler does not subtract from a type that it does not know.
  return shown as unknown as Shown
}

interface DialogOptions<Shown> {
  /** Stands before the action types; unique in the app. */
  prefix: string
  getState: (rootState: RootState) => ModalStateOf<Shown>
  logger: Logger
  modalOptions?: StoreBoundModalOptions
  ModalWrapper?: ComponentType<ModalWrapperProps>
  /** Further fields of the slice. */
  initialState?: Partial<Shown>
}

export type ReactReduxModalOptions<Shown> = DialogOptions<Shown> &
  DialogFace<ComponentType<StoreBoundModalProps<ModalActions<Shown>> & ModalStateOf<Shown>>>

export const getIsShowingModal = ({ isShowingModal }: ReactReduxModalState) => isShowingModal

/** One dialog of the component layer: dispatching its `showModal` opens it. */
export class ReactReduxModal<Shown extends object = object> {
  /** As given, but with the component wrapped as it opens. */
  readonly options: DialogOptions<Shown> & EpicsOptions
  readonly actions: ModalActions<Shown>
  readonly reducers: ModalReducers<ModalStateOf<Shown>>
  readonly epics: ReactReduxModalEpics<Shown>

  constructor(options: ReactReduxModalOptions<Shown>) {
    requireOptions('ReactReduxModal', [
      [isText(options.prefix), 'prefix'],
      [isFunction(options.getState), 'getState'],
      [isObjectLike(options.logger), 'logger'],
    ])
    const { prefix, logger, ModalWrapper = ReactModal } = options
    this.actions = buildModalActions(prefix)
    this.reducers = buildModalReducer(this.actions, options)
    const getState = (rootState: RootState) => this.options.getState(rootState)
    this.options = {
      ...options,
      ...bindFace(options, { actions: this.actions, getState, logger }, ModalWrapper),
    }
    this.epics = new ReactReduxModalEpics(this.actions, this.options)
  }

  get modalComponent() {
    return this.options.modalComponent
  }
}
