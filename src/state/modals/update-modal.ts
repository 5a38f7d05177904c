/*
 * Assembles a dialog that sends a request: fills in the default settings, builds a
 * `ReactReduxModal`, and extends its actions, reducer and epics by those of the request. The steps
 * of the constructor build on one another, so their order matters. What comes out is one set of
 * actions, one slice and one set of epics for both halves.
 */
import type { ComponentType } from 'react'
import type { Logger } from '~/core-utilities/logging/logger'
import type { RootState } from '~/state/root-state'
import type { DialogFace } from './dialog-face'
import type { ModalReducers } from './modal-state'
import { IonicModal } from './modal-wrappers'
import {
  type ModalStateOf,
  ReactReduxModal,
  type ReactReduxModalOptions,
} from './react-redux-modal'
import type { StoreBoundModalOptions } from './react-redux-modal-epics'
import type { StoreBoundModalProps } from './react-redux-modal-hoc'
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

/**
 * Of the request's settings just the address is required; the others have defaults.
 */
export type UpdateModalOptions<Shown> = Partial<typeof DEFAULTS> &
  Pick<UpdateRequestSettings, 'requestUrl'> &
  DialogFace<ModalBody<Shown>> & {
    prefix: string
    /**
     * Has to find the very slice that `reducers` is mounted on.
     */
    getState: (rootState: RootState) => StateOf<Shown>
    logger: Logger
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
    // A shallow merge: `requestOptions` or `getHeaders` of a dialog replace the default as a
    // whole, and a member given as `undefined` does so too.
    this.options = { ...DEFAULTS, ...options }
    this.reduxModal = new ReactReduxModal<Shown>({
      // The dialog and its request share their actions and their slice.
      ...(options as unknown as ReactReduxModalOptions<Shown>),
      ModalWrapper: IonicModal,
    })
    // Comes before the reducer, which throws without `sendRequest`, and before the epics, which
    // listen for these actions.
    this.actions = buildActions(this.reduxModal, options)
    this.reducers = buildReducer(this.reduxModal, this.actions)
    this.epics = new UpdateModalEpics(this.actions, this.options)
    // Whoever runs `epics` thereby runs the dialog's own epics as well.
    this.epics.addEpics(this.reduxModal.epics.epics)
  }

  get modalComponent() {
    return this.reduxModal.modalComponent
  }
}
