import type { ComponentType } from 'react'
import type { ModalWrapperProps } from './modal-hoc'
import type { ModalActions, ReactReduxModalState } from './modal-state'
import type { EpicsOptions } from './react-redux-modal-epics'
import {
  ReactReduxModalHOC,
  type ReactReduxModalHOCOptions,
  type StoreBoundModalProps,
} from './react-redux-modal-hoc'

/** A dialog has its component from the start, or fetches it when it is first shown. */
export type DialogFace<Component> =
  | { modalComponent: Component; loadComponent?: never }
  | { modalComponent?: never; loadComponent: () => Promise<Component> }

/** Ties the component of a dialog to its slice, as soon as it is there. */
export function bindFace<
  State extends ReactReduxModalState,
  Actions extends Pick<ModalActions, 'hideModal'>,
>(
  {
    modalComponent,
    loadComponent,
  }: DialogFace<ComponentType<StoreBoundModalProps<Actions> & State>>,
  slice: ReactReduxModalHOCOptions<State, Actions>,
  ModalWrapper?: ComponentType<ModalWrapperProps>,
): Pick<EpicsOptions, 'modalComponent' | 'loadComponent'> {
  return modalComponent
    ? { modalComponent: ReactReduxModalHOC(modalComponent, slice, ModalWrapper) }
    : {
        loadComponent: async () => ReactReduxModalHOC(await loadComponent(), slice, ModalWrapper),
      }
}
