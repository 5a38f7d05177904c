/*
 * Draws the parts of a dialog: box, title bar, scrolling body and button row. The box and the body
 * each measure themselves through `useFrameSizes` and are fitted to what the keyboard leaves free.
 */
import clsx from 'clsx'
import type { CSSProperties, ReactNode } from 'react'
import { limitContent, placeFrame, useFrameSizes } from './frame-size'
import { useEntered } from './modal-wrappers'

interface FramePartProps {
  className?: string
  children?: ReactNode
}

/** The box of a dialog. It keeps itself above the phone's keyboard. */
export const Modal = ({
  className,
  animation = 'slide_in_up',
  children,
}: FramePartProps & { animation?: string }) => {
  const { sizes, setElement } = useFrameSizes()
  // With a window of 800 and a keyboard of 300, a box of 400 gets `top: 31.25%`; one of 600
  // exceeds the free 500 and fills it from the top.
  const place = placeFrame(sizes)
  const enterClass = useEntered() && 'ng-enter-active'
  return (
    // biome-ignore lint/a11y: only keeps clicks from the backdrop, which would close the dialog
    <div
      ref={setElement}
      className={clsx('Modal ng-enter', place.className, className, animation, enterClass)}
      style={place.style}
      onClick={(event) => event.stopPropagation()}
    >
      {children}
    </div>
  )
}
Modal.displayName = 'Modal'

/** The body of a dialog, which scrolls. */
export const ModalContent = ({
  className,
  style,
  children,
}: FramePartProps & { style?: CSSProperties }) => {
  // In the same window the body gets a `maxHeight` of 800 - 44 - 57 - 300 = 399. It is spread
  // after `style` and so wins over a `maxHeight` given there.
  const { sizes, setElement } = useFrameSizes()
  return (
    <div
      ref={setElement}
      className={clsx('ModalContent', className)}
      style={{ ...style, ...limitContent(sizes) }}
    >
      {children}
    </div>
  )
}
ModalContent.displayName = 'ModalContent'

export const ModalHeader = ({
  className,
  modalHeaderLabel = 'Header',
}: {
  className?: string
  modalHeaderLabel?: ReactNode
}) => <div className={clsx('ModalHeader', className)}>{modalHeaderLabel}</div>
ModalHeader.displayName = 'ModalHeader'

export const ModalFooter = ({ className, children }: FramePartProps) => (
  <div className={clsx('ModalFooter', className)}>
    <div className="ModalFooter__buttons">{children}</div>
  </div>
)
ModalFooter.displayName = 'ModalFooter'
