import { type ReactNode, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useOverlay } from '~/core-components/helpers'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { holdFocus } from '~/platform/dialogs/dialog-focus'
import { OWN_EVENTS } from './body-layer'

interface DialogLayerProps {
  className: string
  /** Escape or the back button. A tap beside the dialog would throw away what was entered. */
  onDismiss(): void
  focusFirstInput?: boolean
  children: ReactNode
}

/** Holds a dialog that a component opens by itself, above all that was open before it. */
export function DialogLayer({
  className,
  onDismiss,
  focusFirstInput = !isPhoneBuild(),
  children,
}: DialogLayerProps) {
  const root = useRef<HTMLDivElement>(null)
  const [opener] = useState(() => document.activeElement)
  const overlay = useOverlay(onDismiss)
  useEffect(() => {
    if (!root.current || !overlay) return
    return holdFocus(root.current, { opener, isOnTop: overlay.isOnTop, focusFirstInput })
  }, [opener, overlay, focusFirstInput])
  return createPortal(
    <div {...OWN_EVENTS} ref={root} className={className} style={{ zIndex: overlay?.zIndex }}>
      {children}
    </div>,
    document.body,
  )
}
