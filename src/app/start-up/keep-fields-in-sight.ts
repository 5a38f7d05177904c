import {
  animationFrameScheduler,
  combineLatest,
  fromEvent,
  merge,
  observeOn,
  Subject,
  startWith,
  tap,
} from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'
import { toastHeight$ } from '~/core-utilities/toast'
import { windowResizes$ } from '~/core-utilities/window-size'

/** Between a field and what would cover it. */
const GAP = 16
const FIELDS = 'input, textarea, [contenteditable=true]'
/** In pages and in dialogs of both screen layers. */
const SCROLLERS = '.Page__scroll, .ModalContent, .modal .scroll-content'

/** Scrolls until neither the field nor what is said beside it is covered. */
function scrollClear(field: Element, scroller: HTMLElement, keyboardHeight: number) {
  const pane = scroller.getBoundingClientRect()
  // A dialog that slides in is still below its place.
  const slide = Math.max(pane.bottom - window.innerHeight, 0)
  const free = window.innerHeight - keyboardHeight + slide
  // Where the keyboard lies over it, the last button can still be scrolled clear.
  scroller.style.paddingBottom = pane.bottom > free ? `${pane.bottom - free}px` : ''
  const toasts = document.querySelector('.ToastContainer')?.getBoundingClientRect()
  const { right } = field.getBoundingClientRect()
  const end = Math.min(pane.bottom, free, toasts && toasts.left < right ? toasts.top + slide : free)
  const whole = field.closest<HTMLElement>('.FormField')
  // On a phone that is held sideways there may be room for the field alone.
  const isRoomy = whole && whole.offsetHeight <= end - pane.top
  const { top, bottom } = (isRoomy ? whole : field).getBoundingClientRect()
  const hidden = bottom + GAP - end
  if (hidden > 0) scroller.scrollTop += Math.min(hidden, top - pane.top)
}

/**
 * Whoever types sees their field, also where the phone's keyboard lies over the page, and toasts above that.
 * The stylesheets know its height as `--keyboard-height`.
 */
export function keepFieldsInSight() {
  let scroller: HTMLElement | null | undefined
  const keyboardHeight$ = watchKeyboardHeight().pipe(
    tap((height) => document.documentElement.style.setProperty('--keyboard-height', `${height}px`)),
  )
  const focus$ = fromEvent(document, 'focusin').pipe(startWith(null))
  const paneResizes$ = new Subject<Pick<Event, 'type'>>()
  const observer = new ResizeObserver(() => paneResizes$.next({ type: 'resize' }))
  // An Android phone makes the page smaller for its keyboard, and dialogs make room for that of an iPhone.
  const changes$ = merge(focus$, windowResizes$, paneResizes$)
  return combineLatest([keyboardHeight$, toastHeight$, changes$])
    .pipe(observeOn(animationFrameScheduler))
    .subscribe(([keyboardHeight, toastHeight, change]) => {
      const field = document.activeElement?.matches(FIELDS) ? document.activeElement : null
      const isCovered = keyboardHeight || toastHeight || change?.type === 'resize'
      const next = isCovered ? field?.closest<HTMLElement>(SCROLLERS) : null
      if (scroller !== next) {
        if (scroller) scroller.style.paddingBottom = ''
        observer.disconnect()
        if (next) observer.observe(next)
      }
      scroller = next
      if (field && next) scrollClear(field, next, keyboardHeight)
      else if (keyboardHeight) field?.scrollIntoView({ block: 'nearest' })
    })
}
