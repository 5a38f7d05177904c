import { useEffect, useState } from 'react'
import { fromEvent, merge, scan, startWith } from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'

/** Between a menu and the edge of what is visible, in px; a search box takes 12 of them. */
const MARGIN = 20

const getVisibleBottom = (keyboardHeight: number) => {
  const { offsetTop = 0, height = innerHeight } = window.visualViewport ?? {}
  return Math.min(offsetTop + height, innerHeight - keyboardHeight)
}

/** The lower end of what the user sees of the page: the window's, or the phone's keyboard. */
export function useVisibleBottom() {
  const [bottom, setBottom] = useState(() => getVisibleBottom(0))
  useEffect(() => {
    const resizes$ = merge(
      fromEvent(window, 'resize'),
      window.visualViewport ? fromEvent(window.visualViewport, 'resize') : [],
    )
    const heights = merge(watchKeyboardHeight(), resizes$)
      .pipe(
        scan((last, next) => (typeof next === 'number' ? next : last), 0),
        startWith(0),
      )
      .subscribe((keyboardHeight) => setBottom(getVisibleBottom(keyboardHeight)))
    return () => heights.unsubscribe()
  }, [])
  return bottom
}

interface MenuHeights {
  height: number
  /** Its greatest height so far: moved up once, it stays there while its box is typed in. */
  reach: number
}

/** Below its control, as wide as it, and moved up as far as it would reach out of sight. */
export function placeMenu(offset: DOMRect, { height, reach }: MenuHeights, visibleBottom: number) {
  const top = offset.top + offset.height
  const room = visibleBottom - 2 * MARGIN
  const excess = top + Math.min(reach, room) + MARGIN - visibleBottom
  return {
    top,
    left: offset.left,
    width: offset.width,
    height: Math.min(height, room),
    ...(excess > 0 && { translate: `0 ${-excess}px` }),
  }
}
