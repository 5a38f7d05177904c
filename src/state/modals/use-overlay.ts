import { useLayoutEffect, useRef, useState } from 'react'
import { type OpenOverlay, openOverlay } from '~/platform/overlay-order'

/**
 * Keeps what a component draws above all that was open before it, for as long as it is mounted.
 * Absent in the first render, which nobody sees.
 */
export function useOverlay(onDismiss: () => void) {
  const latest = useRef(onDismiss)
  const [overlay, setOverlay] = useState<OpenOverlay>()

  useLayoutEffect(() => {
    latest.current = onDismiss
  })
  useLayoutEffect(() => {
    const opened = openOverlay({ onDismiss: () => latest.current() })
    setOverlay(opened)
    return opened.close
  }, [])
  return overlay
}
