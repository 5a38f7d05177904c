import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Calls back when an element stops being shown, as when its page goes to the background. */
export function useWhenHidden(element: RefObject<Element | null>, onHidden: () => void) {
  const tell = useEffectEvent(onHidden)
  useEffect(() => {
    const watched = element.current
    if (!watched) return
    const observer = new ResizeObserver(() => {
      if (!watched.getClientRects().length) tell()
    })
    observer.observe(watched)
    return () => observer.disconnect()
  }, [element])
}
