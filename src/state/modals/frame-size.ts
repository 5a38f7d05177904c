import { useEffect, useState } from 'react'
import {
  asyncScheduler,
  combineLatest,
  distinctUntilChanged,
  fromEvent,
  map,
  startWith,
  throttleTime,
} from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'

/** The stylesheet gives the bars exactly these heights. */
const HEADER_HEIGHT = 44
const FOOTER_HEIGHT = 57
const RESIZE_PAUSE = 1000 / 30

export interface FrameSizes {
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
  fromEvent(window, 'resize', { passive: true }).pipe(
    throttleTime(RESIZE_PAUSE, asyncScheduler, { leading: false, trailing: true }),
    startWith(null),
    map(() => window.innerHeight),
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
