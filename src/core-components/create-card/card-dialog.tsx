/*
 * Draws its children over the page, in a portal on the body, and hands the keyboard focus to
 * holdFocus for as long as the dialog stands. The overlay supplies both the z-index and the test
 * for being on top.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { holdFocus } from '~/platform/dialogs/dialog-focus'
import { useOverlay } from '../helpers'

interface CardDialogProps {
  /** Escape or the back button. A tap beside the dialog would throw away what was typed. */
  onDismiss(): void
  children: ReactNode
}

export function CardDialog({ onDismiss, children }: CardDialogProps) {
  const root = useRef<HTMLDivElement>(null)
  // Read in the first render, before the effect below can move the focus, so it is the element
  // that had it beforehand.
  const [opener] = useState(() => document.activeElement)
  const overlay = useOverlay(onDismiss)
  useEffect(() => {
    // Without an overlay there is nothing to hold yet; the effect runs again when one arrives.
    if (!root.current || !overlay) return
    const { isOnTop } = overlay
    return holdFocus(root.current, { opener, isOnTop, focusFirstInput: !isPhoneBuild() })
  }, [opener, overlay])
  return createPortal(
    <div ref={root} className="modal-backdrop active" style={{ zIndex: overlay?.zIndex }}>
      {children}
    </div>,
    document.body,
  )
}
