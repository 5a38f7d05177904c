import { useEffect, useState } from 'react'
import { combineLatest, distinctUntilChanged, map, startWith } from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'
import { FRAME, getWindowHeight, throttleLast, windowResizes$ } from '~/core-utilities/window-size'

/** The stylesheet gives the bars exactly these heights. */
const HEADER_HEIGHT = 44
const FOOTER_HEIGHT = 57

interface FrameSizes {
  keyboardHeight: number
  windowHeight: number
  /** The height of the element itself, as it was first drawn. */
  availableHeight: number
}

/** Where a dialog's frame stands: in the middle of what the keyboard leaves free, or filling it. */
export function placeFrame({ keyboardHeight, windowHeight, availableHeight }: FrameSizes) {
  if (!keyboardHeight || !windowHeight || !availableHeight) return {}
  const free = windowHeight - keyboardHeight
  return availableHeight >= free
    ? { className: 'Modal_keyboardOpen', style: { top: '0%', maxHeight: free } }
    : { style: { top: `${(100 - (100 * keyboardHeight) / windowHeight) / 2}%` } }
}

export const limitContent = ({ keyboardHeight, windowHeight, availableHeight }: FrameSizes) =>
  keyboardHeight && windowHeight && availableHeight
    ? { maxHeight: windowHeight - HEADER_HEIGHT - FOOTER_HEIGHT - keyboardHeight }
    : undefined

const watchWindowHeight = () =>
  windowResizes$.pipe(
    throttleLast(FRAME),
    startWith(null),
    map(getWindowHeight),
    distinctUntilChanged(),
  )

/** Follows the keyboard and the window for an element, which hands itself over as a `ref`. */
export function useFrameSizes() {
  const [element, setElement] = useState<HTMLElement | null>(null)
  const [sizes, setSizes] = useState<FrameSizes>({
    keyboardHeight: 0,
    windowHeight: 0,
    availableHeight: 0,
  })
  useEffect(() => {
    if (!element) return
    const availableHeight = element.offsetHeight
    const following = combineLatest([watchKeyboardHeight(), watchWindowHeight()]).subscribe(
      ([keyboardHeight, windowHeight]) =>
        setSizes({ keyboardHeight, windowHeight, availableHeight }),
    )
    return () => following.unsubscribe()
  }, [element])
  return { sizes, setElement }
}
