import type { ComponentType } from 'react'
import type { Logger } from '~/core-utilities/logging/logger'
import type { RootState } from '~/state/root-state'
import { isFunction, isObjectLike, isText, requireOptions } from '~/state/syncing/options'
import type { ModalRecord } from './modal-stack'
import {
  buildModalActions,
  buildModalReducer,
  type ModalActions,
  type ModalReducers,
  type ReactReduxModalState,
  type ShowExtras,
} from './modal-state'
import { ReactModal } from './modal-wrappers'
import { ReactReduxModalEpics, type StoreBoundModalOptions } from './react-redux-modal-epics'
import { ReactReduxModalHOC, type StoreBoundModalProps } from './react-redux-modal-hoc'

/** The slice of a dialog: what the last show brought, for as long as it shows. */
export type ModalStateOf<Shown> =
  ({ isShowingModal: true } & Shown) | ({ isShowingModal: false } & Partial<Shown>)

/** Exactly what the show brought of a slice that shows. */
export function getShown<Shown>(slice: { isShowingModal: true } & Shown & ShowExtras): Shown {
  const { isShowingModal, onSuccessAction, onErrorAction, draft, ...shown } = slice
  // The compiler does not subtract from a type that it does not know.
  return shown as unknown as Shown
}

export interface ReactReduxModalOptions<Shown> {
  /** Stands before the action types; unique in the app. */
  prefix: string
  getState: (rootState: RootState) => ModalStateOf<Shown>
  logger: Logger
  /** The dialog; one that is set later must come wrapped, before the first show. */
  modalComponent?: ComponentType<StoreBoundModalProps<ModalActions<Shown>> & ModalStateOf<Shown>>
  modalOptions?: StoreBoundModalOptions
  /** Further fields of the slice. */
  initialState?: Partial<Shown>
}

export const getIsShowingModal = ({ isShowingModal }: ReactReduxModalState) => isShowingModal

/** One dialog of the component layer: dispatching its `showModal` opens it. */
export class ReactReduxModal<Shown extends object = object> {
  /** As given, but `modalComponent` is the wrapped one that opens; it may also be set later. */
  readonly options: Omit<ReactReduxModalOptions<Shown>, 'modalComponent'> & {
    modalComponent?: ModalRecord['component']
  }
  readonly actions: ModalActions<Shown>
  readonly reducers: ModalReducers<ModalStateOf<Shown>>
  readonly epics: ReactReduxModalEpics<Shown>

  constructor({ modalComponent, ...options }: ReactReduxModalOptions<Shown>) {
    requireOptions('ReactReduxModal', [
      [isText(options.prefix), 'prefix'],
      [isFunction(options.getState), 'getState'],
      [isObjectLike(options.logger), 'logger'],
    ])
    this.options = options
    this.actions = buildModalActions(options.prefix)
    this.reducers = buildModalReducer(this.actions, options)
    this.epics = new ReactReduxModalEpics(this.actions, this.options)
    if (modalComponent)
      this.options.modalComponent = ReactReduxModalHOC(
        modalComponent,
        {
          actions: this.actions,
          getState: (rootState) => this.options.getState(rootState),
          logger: options.logger,
        },
        ReactModal,
      )
  }

  get modalComponent() {
    return this.options.modalComponent
  }
}
