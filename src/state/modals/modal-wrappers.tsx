import clsx from 'clsx'
import { useEffect, useState } from 'react'
import type { ModalWrapperProps } from './modal-hoc'
import './modal-wrappers.css'

/** A bare backdrop. The frame inside it keeps its own clicks. */
export const ReactModal = ({ rootProps, onClickBackdrop, children }: ModalWrapperProps) => (
  // biome-ignore lint/a11y: the keyboard's way to close a dialog is Escape
  <div {...rootProps} className="modal-backdrop active" onClick={onClickBackdrop}>
    {children}
  </div>
)
ReactModal.displayName = 'ReactModal'

interface IonicModalProps extends ModalWrapperProps {
  useScrollWrapper?: boolean
  modalClass?: string
  animation?: string
}

/** When the entry animation begins, once the first drawing of the dialog is done. */
export const ENTER_DELAY = 50

export function useEntered() {
  const [entered, setEntered] = useState(false)
  useEffect(() => {
    const entering = setTimeout(() => setEntered(true), ENTER_DELAY)
    return () => clearTimeout(entering)
  }, [])
  return entered
}

/** The markup of the legacy layer's dialogs, which slide in and fill the screen of a phone. */
export const IonicModal = ({
  rootProps,
  onClickBackdrop,
  useScrollWrapper,
  modalClass,
  animation = 'slide-in-up',
  children,
}: IonicModalProps) => {
  const enterClass = useEntered() && 'ng-enter-active'
  return (
    // biome-ignore lint/a11y: the keyboard's way to close a dialog is Escape
    <div {...rootProps} className="modal-backdrop active" onClick={onClickBackdrop}>
      <div className="modal-wrapper">
        <div className={clsx(modalClass, animation, 'modal ng-enter active', enterClass)}>
          {useScrollWrapper ? (
            <div className="scroll-content ionic-scroll scroll-content-false">{children}</div>
          ) : (
            children
          )}
        </div>
      </div>
    </div>
  )
}
IonicModal.displayName = 'IonicModal'
