import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { type OpenOverlay, openOverlay } from '~/platform/overlay-order'

/**
 * Keeps what a component draws above all that was open before it, for as long as it lives. Absent in
 * the first drawing, which nobody sees.
 */
export function useOverlay(onDismiss: () => void) {
  const dismiss = useEffectEvent(onDismiss)
  const [overlay, setOverlay] = useState<OpenOverlay>()
  useLayoutEffect(() => {
    const opened = openOverlay({ onDismiss: () => dismiss() })
    setOverlay(opened)
    return opened.close
  }, [])
  return overlay
}
