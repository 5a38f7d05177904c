import {
  type ComponentType,
  type CSSProperties,
  createContext,
  type PointerEvent,
  type ReactNode,
  type Ref,
  type RefObject,
  type SyntheticEvent,
  useContext,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { holdFocus } from '~/platform/dialogs/dialog-focus'
import { endTaps } from '~/platform/dialogs/end-taps'
import type { ModalOptions, ModalOverlay } from './modal-stack'
import { guardEntries, type HasEntries, leaveEntries } from './unsaved-entries'

/** What every dialog's body is given. */
export interface ModalBodyProps<Result = unknown> {
  className?: string
  /** Closes the dialog with a result. */
  onSuccess(result?: Result): void
  /** Closes the dialog without one; a reason counts as an error. */
  onCancel(reason?: unknown): void
  onSubmit(event: SyntheticEvent): void
}

/** Belongs on the outermost element of a dialog. */
export interface ModalRootProps {
  ref: Ref<HTMLDivElement>
  style: CSSProperties
  onPointerDown(event: PointerEvent): void
  'data-closing'?: true
}

export interface ModalWrapperProps extends Pick<ModalBodyProps, 'onSuccess' | 'onCancel'> {
  rootProps: ModalRootProps
  onClickBackdrop(event: SyntheticEvent): void
  children?: ReactNode
}

interface ModalProps extends ModalOptions, Omit<ModalBodyProps, 'onSubmit'> {
  isOnTop: boolean
  overlay: ModalOverlay
}

const stopEvent = (event: SyntheticEvent) => {
  event.preventDefault()
  event.stopPropagation()
}

interface DialogStand {
  /** What its body holds. */
  entries: Set<HasEntries>
  /** From the moment on in which it begins to close. */
  hasLeft(): boolean
}

const Stand = createContext<DialogStand>({ entries: new Set(), hasLeft: () => false })

/** For what may take longer than its dialog is there: tells whether it has left. */
export const useHasLeft = () => useContext(Stand).hasLeft

/** For what stands in a dialog: while it holds entries, the dialog asks before it goes with them. */
export function useUnsavedEntries(isHolding: boolean) {
  const { entries } = useContext(Stand)
  const hasEntries = useEffectEvent(() => isHolding)
  useEffect(() => {
    const ask = () => hasEntries()
    entries.add(ask)
    return () => void entries.delete(ask)
  }, [entries])
}

/** Runs a callback once the dialog has faded out; at once when it was never seen. */
function useClosing(root: RefObject<HTMLElement | null>, duration: number) {
  const phase = useRef<'new' | 'open' | 'closing'>('new')
  const end = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [isClosing, setIsClosing] = useState(false)
  useEffect(
    () => () => {
      phase.current = 'closing'
      clearTimeout(end.current)
    },
    [],
  )

  return {
    isClosing,
    hasLeft: () => phase.current === 'closing',
    markOpen() {
      phase.current = 'open'
    },
    close(andThen: () => void) {
      if (phase.current === 'new') return andThen()
      if (phase.current === 'closing') return
      phase.current = 'closing'
      if (root.current) endTaps(root.current)
      setIsClosing(true)
      end.current = setTimeout(andThen, duration)
    },
  }
}

/** Makes a dialog of a wrapper view and a body, with the behaviour that all dialogs share. */
export function ModalHOC<Wrapper extends ModalWrapperProps, Body extends ModalBodyProps>(
  ModalWrapper: ComponentType<Wrapper>,
  ModalBody: ComponentType<Body>,
) {
  const Wrapper = ModalWrapper as ComponentType<ModalWrapperProps>
  const Body = ModalBody as unknown as ComponentType<ModalBodyProps>

  const Dialog = ({
    className,
    overlay,
    onSuccess,
    onCancel,
    backdropClickToClose = true,
    hardwareBackButtonClose = true,
    effect = { transition: { duration: 300 } },
    modalProps = {},
  }: ModalProps) => {
    const root = useRef<HTMLDivElement>(null)
    const pressed = useRef<EventTarget>(null)
    const [opener] = useState(() => document.activeElement)
    const { isClosing, hasLeft, markOpen, close } = useClosing(root, effect.transition.duration)
    const [stand] = useState(() => ({ entries: new Set<HasEntries>(), hasLeft }))
    const [hasEntries] = useState(() => () => [...stand.entries].some((isHolding) => isHolding()))
    const succeed = (result?: unknown) => close(() => onSuccess(result))
    const cancel = (reason?: unknown) => close(() => onCancel(reason))
    const dismiss = useEffectEvent(() => {
      if (hardwareBackButtonClose) leaveEntries(hasEntries, cancel)
    })

    // biome-ignore lint/correctness/useExhaustiveDependencies: a dialog opens once
    useEffect(() => {
      const dismissing = overlay.dismissed$.subscribe(() => dismiss())
      const endGuard = guardEntries(hasEntries)
      let release = () => {}
      const opening = setTimeout(() => {
        markOpen()
        const { isOnTop } = overlay
        const focusFirstInput = !isPhoneBuild()
        if (root.current) release = holdFocus(root.current, { opener, isOnTop, focusFirstInput })
      })
      return () => {
        dismissing.unsubscribe()
        clearTimeout(opening)
        endGuard()
        release()
      }
    }, [overlay])

    return (
      <Wrapper
        rootProps={{
          ref: root,
          style: { zIndex: overlay.zIndex },
          onPointerDown: ({ target }) => {
            pressed.current = target
          },
          ...(isClosing ? { 'data-closing': true } : {}),
        }}
        onSuccess={succeed}
        onCancel={cancel}
        onClickBackdrop={({ target }) => {
          // Text marked in the dialog may end beside it: that is no wish to close.
          const isTap = !pressed.current || pressed.current === target
          if (backdropClickToClose && isTap) leaveEntries(hasEntries, cancel)
        }}
        {...modalProps}
      >
        <Stand value={stand}>
          <Body className={className} onSuccess={succeed} onCancel={cancel} onSubmit={stopEvent} />
        </Stand>
      </Wrapper>
    )
  }
  Dialog.displayName = `ModalHOC(${ModalBody.displayName ?? ModalBody.name})`
  return Dialog
}
