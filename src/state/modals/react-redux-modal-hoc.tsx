import {
  type ComponentType,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { asyncScheduler, catchError, distinctUntilChanged, map, observeOn } from 'rxjs'
import type { Logger } from '~/core-utilities/logging/logger'
import { currentOf } from '~/core-utilities/streams/current-of'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { useStoreContext } from '~/state/components/fuse'
import type { RootState } from '~/state/root-state'
import { type ModalBodyProps, ModalHOC, type ModalWrapperProps } from './modal-hoc'
import type { ModalActions, ReactReduxModalState } from './modal-state'
import { IonicModal } from './modal-wrappers'

/** What a dialog is given that belongs to a slice of the store; the slice's fields come with it. */
export interface StoreBoundModalProps<Actions = unknown> extends ModalBodyProps {
  /** For a close button: stops the event and cancels. */
  onClose(event: SyntheticEvent): void
  actions: Actions
}

export interface ReactReduxModalHOCOptions<State, Actions> {
  actions: Actions
  getState: (rootState: RootState) => State
  logger: Logger
}

/**
 * Ties a dialog's body to its slice: the body shows the slice's fields, hiding the slice closes the
 * dialog, and the dialog hides the slice when it leaves the screen.
 */
export function ReactReduxModalHOC<
  State extends ReactReduxModalState,
  Actions extends Pick<ModalActions, 'hideModal'>,
  Wrapper extends ModalWrapperProps = ModalWrapperProps,
>(
  WrappedComponent: ComponentType<StoreBoundModalProps<Actions> & State>,
  { actions, getState, logger }: ReactReduxModalHOCOptions<State, Actions>,
  ModalWrapper: ComponentType<Wrapper> = IonicModal as unknown as ComponentType<Wrapper>,
) {
  if (!actions) throw new Error('ReactReduxModalHOC missing required actions')
  if (!logger) throw new Error('ReactReduxModalHOC missing required logger')

  let opened = 0

  const StoreBoundBody = (props: ModalBodyProps) => {
    const { state$, dispatch } = useStoreContext()
    const [slice, setSlice] = useState(() => getState(currentOf(state$)))
    const [order] = useState(() => ++opened)
    const { onCancel } = props
    const latest = useRef(props)
    useEffect(() => {
      latest.current = props
    })

    // The slice is hidden in the same turn in which the dialog goes: a new show comes before or after.
    useLayoutEffect(() => {
      const following = state$
        .pipe(
          map(getState),
          distinctUntilChanged(),
          catchError(epicErrorHandler(logger, 'ReactReduxModalHOC.state$')),
          observeOn(asyncScheduler),
        )
        .subscribe((next) => {
          if (!next.isShowingModal) latest.current.onSuccess()
          setSlice(next)
        })
      return () => {
        following.unsubscribe()
        // The slice belongs to the dialog that was shown last.
        if (order === opened) dispatch(actions.hideModal())
      }
    }, [state$, dispatch, order])

    return (
      <WrappedComponent
        {...props}
        onClose={(event) => {
          event.preventDefault()
          event.stopPropagation()
          onCancel()
        }}
        actions={actions}
        {...slice}
      />
    )
  }
  StoreBoundBody.displayName = `ReactReduxModalHOC(${WrappedComponent.displayName ?? WrappedComponent.name})`
  return ModalHOC(ModalWrapper, StoreBoundBody)
}
