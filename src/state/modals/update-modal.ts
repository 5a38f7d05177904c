import type { ComponentType } from 'react'
import type { Logger } from '~/core-utilities/logging/logger'
import type { RootState } from '~/state/root-state'
import type { ModalReducers } from './modal-state'
import { IonicModal } from './modal-wrappers'
import { type ModalStateOf, ReactReduxModal } from './react-redux-modal'
import type { StoreBoundModalOptions } from './react-redux-modal-epics'
import { ReactReduxModalHOC, type StoreBoundModalProps } from './react-redux-modal-hoc'
import { UpdateModalEpics, type UpdateRequestSettings } from './update-modal-epics'
import {
  buildActions,
  buildReducer,
  type UpdateModalActions,
  type UpdateModalState,
} from './update-modal-state'

const DEFAULTS: Omit<UpdateRequestSettings, 'requestUrl'> = {
  requestMethod: 'POST',
  serializeBody: (body) => JSON.stringify(body),
  getHeaders: () => undefined,
  requestOptions: {},
  showMessageTime: 5000,
  hideOnError: false,
}

type StateOf<Shown> = UpdateModalState & ModalStateOf<Shown>
type ModalBody<Shown> = ComponentType<
  StoreBoundModalProps<UpdateModalActions<Shown>> & StateOf<Shown>
>

export interface UpdateModalOptions<Shown>
  extends Partial<typeof DEFAULTS>,
    Pick<UpdateRequestSettings, 'requestUrl'> {
  prefix: string
  getState: (rootState: RootState) => StateOf<Shown>
  logger: Logger
  /** One that comes with the screens is given to `setModal` instead. */
  modalComponent?: ModalBody<Shown>
  modalOptions?: StoreBoundModalOptions
}

/** A dialog that sends one request of its own, and keeps track of it in its one slice. */
export class UpdateModal<Shown extends object = object> {
  readonly options: UpdateModalOptions<Shown> & UpdateRequestSettings
  readonly actions: UpdateModalActions<Shown>
  readonly reducers: ModalReducers<StateOf<Shown>>
  readonly epics: UpdateModalEpics<Shown>
  private readonly reduxModal: ReactReduxModal<Shown>

  constructor(options: UpdateModalOptions<Shown>) {
    this.options = { ...DEFAULTS, ...options }
    const { prefix, getState, modalOptions, logger, modalComponent } = options
    this.reduxModal = new ReactReduxModal<Shown>({ prefix, getState, modalOptions, logger })
    this.actions = buildActions(this.reduxModal, options)
    this.reducers = buildReducer(this.reduxModal, this.actions)
    this.epics = new UpdateModalEpics(this.actions, this.options)
    this.epics.addEpics(this.reduxModal.epics.epics)
    if (modalComponent) this.setModal(modalComponent)
  }

  get modalComponent() {
    return this.reduxModal.modalComponent
  }

  /** Sets the dialog, before its first show. */
  setModal(modalComponent: ModalBody<Shown>) {
    const { actions } = this
    const { getState, logger } = this.options
    this.reduxModal.options.modalComponent = ReactReduxModalHOC(
      modalComponent,
      { actions, getState, logger },
      IonicModal,
    )
  }
}
