import { animationFrameScheduler, combineLatest, fromEvent, observeOn, startWith, tap } from 'rxjs'
import { watchKeyboardHeight } from '~/core-utilities/keyboard-height'

/** Between a field and the keyboard. */
const GAP = 16

/** Scrolls the page until the keyboard covers the field no more, and makes room at its end for that. */
function scrollClear(field: Element, scroller: HTMLElement, keyboardHeight: number) {
  const getHidden = () =>
    field.getBoundingClientRect().bottom + GAP - (window.innerHeight - keyboardHeight)
  if (getHidden() <= 0) return
  scroller.style.paddingBottom = `${keyboardHeight}px`
  scroller.scrollTop += getHidden()
}

/**
 * Where the phone's keyboard lies over the page, whoever types still sees their field. What makes
 * room for the keyboard itself, such as dialogs and the chat, has done so by the next frame.
 */
export function keepFieldsInSight() {
  let scroller: HTMLElement | null | undefined
  return combineLatest([
    watchKeyboardHeight(),
    fromEvent(document, 'focusin').pipe(startWith(null)),
  ])
    .pipe(
      // Dialogs take their height from it.
      tap(([height]) =>
        document.documentElement.style.setProperty('--keyboard-height', `${height}px`),
      ),
      observeOn(animationFrameScheduler),
    )
    .subscribe(([keyboardHeight]) => {
      const field = document.activeElement
      const next = keyboardHeight ? field?.closest<HTMLElement>('.Page__scroll') : null
      if (scroller && scroller !== next) scroller.style.paddingBottom = ''
      scroller = next
      if (field && next) scrollClear(field, next, keyboardHeight)
      else if (keyboardHeight) field?.scrollIntoView({ block: 'nearest' })
    })
}
