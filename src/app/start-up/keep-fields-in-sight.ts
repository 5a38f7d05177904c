import { animationFrameScheduler, combineLatest, fromEvent, observeOn, startWith, tap } from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'

/** Between a field and the keyboard. */
const GAP = 16
/** In pages and in dialogs of both screen layers. */
const SCROLLERS = '.Page__scroll, .ModalContent, .modal .scroll-content'

/** Scrolls until the keyboard covers neither the field nor what is said beside it. */
function scrollClear(field: Element, scroller: HTMLElement, keyboardHeight: number) {
  const free = window.innerHeight - keyboardHeight
  const pane = scroller.getBoundingClientRect()
  // Where the keyboard lies over it, the last button can still be scrolled clear.
  scroller.style.paddingBottom = pane.bottom > free ? `${pane.bottom - free}px` : ''
  const { top, bottom } = (field.closest('.FormField') ?? field).getBoundingClientRect()
  const hidden = bottom + GAP - Math.min(pane.bottom, free)
  if (hidden > 0) scroller.scrollTop += Math.min(hidden, top - pane.top)
}

/**
 * Where the phone's keyboard lies over the page, whoever types still sees their field. The stylesheets
 * know its height as `--keyboard-height`. What makes room for the keyboard, such as dialogs and the chat,
 * has done so by the next frame.
 */
export function keepFieldsInSight() {
  let scroller: HTMLElement | null | undefined
  const keyboardHeight$ = watchKeyboardHeight().pipe(
    tap((height) => document.documentElement.style.setProperty('--keyboard-height', `${height}px`)),
  )
  return combineLatest([keyboardHeight$, fromEvent(document, 'focusin').pipe(startWith(null))])
    .pipe(observeOn(animationFrameScheduler))
    .subscribe(([keyboardHeight]) => {
      const field = document.activeElement
      const next = keyboardHeight ? field?.closest<HTMLElement>(SCROLLERS) : null
      if (scroller && scroller !== next) scroller.style.paddingBottom = ''
      scroller = next
      if (field && next) scrollClear(field, next, keyboardHeight)
      else if (keyboardHeight) field?.scrollIntoView({ block: 'nearest' })
    })
}
