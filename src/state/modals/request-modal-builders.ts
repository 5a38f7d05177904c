import type { ComponentType } from 'react'
import type { Observable } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  buildCreateRequest,
  buildUpdateRequest,
  type RecordUpdate,
} from '~/state/requests/record-requests'
import type { ReduxRequest } from '~/state/requests/redux-request'
import type { RootState } from '~/state/root-state'
import type { DialogFace } from './dialog-face'
import {
  type BuildOnSave,
  CreateFormModalContainerHOC,
  type DialogOptions,
  type FormDialogSupply,
  type ModelOf,
  UpdateFormModalContainerHOC,
} from './form-modal-containers'
import type { ModalBodyProps } from './modal-hoc'
import type { ModalOptions } from './modal-stack'
import { ReactReduxModal } from './react-redux-modal'
import { ReduxRequestModal, type RequestModalState } from './redux-request-modal'

/** How form dialogs open. */
export const modalOptions: ModalOptions = {
  isLegacy: true,
  modalProps: { useScrollWrapper: false },
}

/** What the dialog of a form is given. */
export interface FormModalProps<Value, Model> extends FormDialogSupply<Value, Model> {
  /** What had been typed when the dialog last went, if it comes back for it. */
  draft?: object
  className?: string
  onCancel?: ModalBodyProps['onCancel']
}

type RequestModalConfig<Shown extends object, Value, Payload> = Pick<
  DialogOptions<Shown, Value, Payload>,
  'buildBody'
> &
  DialogFace<ComponentType<FormModalProps<Value, ModelOf<Shown>>>> & {
    /** Stands before the action types of the dialog and of its command; unique in the app. */
    prefix: string
    /** The slice says what `showModal` brings: the record to edit, the ids of a new one's parents. */
    getState: (rootState: RootState) => RequestModalState<Shown>
    /** The collection's path under the API base. */
    path: string
    logger: Logger
    modalOptions?: ModalOptions
  }

/** Puts a command and its dialog together, the dialog supplied by the given container. */
const joinRequestModal = <Shown extends object, Value, Payload>(
  reduxRequest: ReduxRequest<Payload>,
  config: RequestModalConfig<Shown, Value, Payload>,
  buildContainer: (
    options: DialogOptions<Shown, Value, Payload>,
  ) => PropStream<object, FormDialogSupply<Value, ModelOf<Shown>>>,
) => {
  const { prefix, getState, logger, modalComponent, loadComponent, buildBody } = config
  const getModalState = (rootState: RootState) => getState(rootState).modal
  const supply = (Form: ComponentType<FormModalProps<Value, ModelOf<Shown>>>) => {
    const { showModal } = reduxModal.actions
    return fuse(buildContainer({ reduxRequest, getModalState, showModal, buildBody }))(Form)
  }
  const reduxModal: ReactReduxModal<Shown> = new ReactReduxModal<Shown>({
    prefix,
    getState: getModalState,
    modalOptions: config.modalOptions ?? modalOptions,
    logger,
    loadComponent: async () => supply(modalComponent ?? (await loadComponent())),
  })
  const requestModal = new ReduxRequestModal({ getState, reduxRequest, reduxModal, logger })
  if (modalComponent) requestModal.setModal(supply(modalComponent))
  return { reduxRequest, reduxModal, requestModal }
}

export type CreateModalConfig<Shown extends object, Value> = RequestModalConfig<
  Shown,
  Value,
  object
> & { buildOnSave?: BuildOnSave<object, Value> }

export type UpdateModalConfig<Shown extends object, Value> = RequestModalConfig<
  Shown,
  Value,
  RecordUpdate<object>
> & {
  buildOnSave?: BuildOnSave<RecordUpdate<object>, Value, [Observable<ModelOf<Shown> | undefined>]>
}

/** A dialog that creates a record from the values of a form. */
export const buildCreateRequestModal = <Shown extends object, Value extends object>({
  buildOnSave,
  ...config
}: CreateModalConfig<Shown, Value>) => {
  const getState = (rootState: RootState) => config.getState(rootState).request
  return joinRequestModal(buildCreateRequest({ ...config, getState }), config, (options) =>
    CreateFormModalContainerHOC({ ...options, buildOnSave }),
  )
}

/** A dialog that changes the record that `showModal({ model })` brings. */
export const buildUpdateRequestModal = <
  Shown extends { model: { id: string } },
  Value extends object,
>({
  buildOnSave,
  ...config
}: UpdateModalConfig<Shown, Value>) => {
  const getState = (rootState: RootState) => config.getState(rootState).request
  return joinRequestModal(buildUpdateRequest({ ...config, getState }), config, (options) =>
    UpdateFormModalContainerHOC({ ...options, buildOnSave, collection: config.path }),
  )
}
