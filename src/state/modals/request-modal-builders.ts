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
import {
  type BuildOnSave,
  CreateFormModalContainerHOC,
  type FormModalFeed,
  UpdateFormModalContainerHOC,
} from './form-modal-containers'
import type { ModalBodyProps } from './modal-hoc'
import type { ModalOptions } from './modal-stack'
import { type ModalStateOf, ReactReduxModal } from './react-redux-modal'
import { ReduxRequestModal, type RequestModalState } from './redux-request-modal'

/** How form dialogs open. */
export const modalOptions: ModalOptions = {
  isLegacy: true,
  modalProps: { useScrollWrapper: false },
}

/** What the dialog of a form is given. */
export interface FormModalProps<Value, Model> extends FormModalFeed<Value> {
  model: Model
  className?: string
  onCancel?: ModalBodyProps['onCancel']
}

interface RequestModalConfig<Shown, Value, Model> {
  /** Stands before the action types of the dialog and of its command; unique in the app. */
  prefix: string
  getState: (rootState: RootState) => RequestModalState<Shown>
  /** The collection's path under the API base. */
  path: string
  logger: Logger
  modalComponent: ComponentType<FormModalProps<Value, Model>>
  modalOptions?: ModalOptions
}

/** Puts a command and its dialog together, the dialog fed by the given container. */
const joinRequestModal = <Shown extends object, Payload, Value, Model>(
  reduxRequest: ReduxRequest<Payload>,
  config: RequestModalConfig<Shown, Value, Model>,
  buildContainer: (
    getModalState: (rootState: RootState) => ModalStateOf<Shown>,
  ) => PropStream<object, FormModalFeed<Value> & { model: Model }>,
) => {
  const { prefix, getState, logger, modalComponent } = config
  const reduxModal = new ReactReduxModal<Shown>({
    prefix,
    getState: (rootState) => getState(rootState).modal,
    modalOptions: config.modalOptions ?? modalOptions,
    logger,
  })
  const requestModal = new ReduxRequestModal({ getState, reduxRequest, reduxModal, logger })
  requestModal.setModal(fuse(buildContainer(requestModal.getModalState))(modalComponent))
  return { reduxRequest, reduxModal, requestModal }
}

/**
 * A dialog that creates a record from the values of a form. `Shown` is what `showModal` brings, such
 * as the ids of the parents; `buildOnSave` can add them to the command.
 */
export const buildCreateRequestModal = <
  Value extends object,
  Shown extends object = object,
  Payload extends object = Value,
>(
  config: RequestModalConfig<Shown, Value, Partial<Value> | null> & {
    buildOnSave?: BuildOnSave<Payload, Value>
  },
) => {
  const { prefix, getState, path, logger, buildOnSave } = config
  const reduxRequest = buildCreateRequest<Payload>({
    prefix,
    getState: (rootState) => getState(rootState).request,
    path,
    logger,
  })
  return joinRequestModal(reduxRequest, config, (getModalState) =>
    CreateFormModalContainerHOC<Value, Partial<Value>, Payload>({
      reduxRequest,
      getModalState,
      buildOnSave,
    }),
  )
}

/** A dialog that changes the record that `showModal({ model })` brings. */
export const buildUpdateRequestModal = <
  Model extends { id: string },
  Value extends object = Partial<Model>,
>(
  config: RequestModalConfig<{ model: Model }, Value, Model | undefined> & {
    buildOnSave?: BuildOnSave<RecordUpdate<Value>, Value, [Observable<Model | undefined>]>
  },
) => {
  const { prefix, getState, path, logger, buildOnSave } = config
  const reduxRequest = buildUpdateRequest<Value>({
    prefix,
    getState: (rootState) => getState(rootState).request,
    path,
    logger,
  })
  return joinRequestModal(reduxRequest, config, (getModalState) =>
    UpdateFormModalContainerHOC<Value, Model>({ reduxRequest, getModalState, buildOnSave }),
  )
}
