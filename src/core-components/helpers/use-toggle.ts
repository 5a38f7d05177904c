import { useEffect, useState } from 'react'
import { NEVER } from 'rxjs'
import { createToggleState } from './toggle-state'

/** A boolean and what flips it; a burst of presses counts as its first and its last. */
export function useToggle() {
  const [{ stream, handler }] = useState(() => createToggleState(NEVER))
  const [isOn, setIsOn] = useState(false)
  useEffect(() => {
    const following = stream.subscribe(setIsOn)
    return () => following.unsubscribe()
  }, [stream])
  return [isOn, handler] as const
}
