import { useEffect, useState } from 'react'
import { type FilterDialogOptions, matchesDefaultOptions } from './default-options'

const PULSE = 1000

/** The marker of options that differ from the defaults; it pulses for a moment when they start to. */
export function useMarker(searchOnly?: boolean, options?: FilterDialogOptions<never> | null) {
  const matches = searchOnly || matchesDefaultOptions(options)
  const [isDefault, setIsDefault] = useState(matches)
  const [isPulsing, setIsPulsing] = useState(false)
  if (options !== undefined && matches !== isDefault) setIsDefault(matches)

  useEffect(() => {
    if (isDefault) return
    setIsPulsing(true)
    const end = setTimeout(() => setIsPulsing(false), PULSE)
    return () => {
      clearTimeout(end)
      setIsPulsing(false)
    }
  }, [isDefault])
  return { matchesDefaultOptions: isDefault, isAnimating: isPulsing }
}
