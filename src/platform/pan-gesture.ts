import { createGesture } from '@ionic/core/components'
import './pan-gesture.css'

export interface PanNotices {
  onStart(): void
  /** How far the finger is from where the pan began, in px; to the left it is negative. */
  onMove(distance: number): void
  onEnd(distance: number): void
}

/**
 * Recognizes horizontal pans on an element, by touch and by mouse; vertical ones go on scrolling the
 * page. Of several recognizers, such as the side menu's, only one takes a pan. Gives a function that
 * ends it.
 */
export function recognizePans(element: HTMLElement, { onStart, onMove, onEnd }: PanNotices) {
  const gesture = createGesture({
    el: element,
    gestureName: 'row-swipe',
    gesturePriority: 100,
    direction: 'x',
    threshold: 10,
    onStart: () => onStart(),
    onMove: ({ deltaX }) => onMove(deltaX),
    onEnd: ({ deltaX }) => onEnd(deltaX),
  })
  gesture.enable()
  element.dataset.takesPans = ''
  return () => gesture.destroy()
}
