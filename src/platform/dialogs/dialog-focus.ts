import { controlsOf } from '~/platform/controls'
import { focusOnceThere } from '~/platform/late-focus'

const INPUTS = 'input:not([type=hidden], [readonly]), select, textarea:not([readonly])'
/** The present choice, in a dialog with nothing but a choice. */
const WANTED = '[data-first-focus]'
const HEADERS = '.ModalHeader, .mini-modal-header, .bar-header .title, h1, h2'

interface DialogFocusOptions {
  /** What had the focus before the dialog was built, and gets it back. */
  opener: Element | null
  /** While something opened later lies above the dialog, it leaves the keyboard alone. */
  isOnTop(): boolean
  /** Goes straight to the first input; on a phone that would bring up the keyboard. */
  focusFirstInput: boolean
}

let headerCount = 0

function nameDialog(dialog: HTMLElement) {
  const bar = dialog.querySelector(HEADERS)
  if (!bar || dialog.hasAttribute('aria-label')) return
  // Beside the title there may be buttons.
  const header = bar.querySelector('h1, h2') ?? bar
  header.id ||= `dialog-header-${++headerCount}`
  dialog.setAttribute('aria-labelledby', header.id)
}

/**
 * Moves the focus into a dialog and keeps the Tab key inside it. What it returns lets go, and gives
 * the focus back.
 */
export function holdFocus(
  dialog: HTMLElement,
  { opener, isOnTop, focusFirstInput }: DialogFocusOptions,
): () => void {
  dialog.setAttribute('role', 'dialog')
  dialog.setAttribute('aria-modal', 'true')
  dialog.tabIndex = -1
  nameDialog(dialog)
  // The header may come with what the dialog loads first.
  const naming = new MutationObserver(() => nameDialog(dialog))
  naming.observe(dialog, { childList: true, subtree: true })
  const isLeftBehind = () =>
    document.activeElement === document.body || dialog.contains(document.activeElement)
  // The side menu closes below a dialog that it has opened, and gives the focus back before.
  const goal = isLeftBehind() ? opener : document.activeElement
  const stopWaiting = dialog.contains(document.activeElement)
    ? undefined
    : focusOnceThere(dialog, () => {
        const [wanted] = controlsOf(dialog, WANTED)
        return wanted ?? (focusFirstInput ? controlsOf(dialog, INPUTS)[0] : undefined)
      })

  const onTab = (event: KeyboardEvent) => {
    if (event.key !== 'Tab' || !isOnTop()) return
    const controls = controlsOf(dialog)
    const [first, last] = event.shiftKey
      ? [controls.at(-1), controls[0]]
      : [controls[0], controls.at(-1)]
    const { activeElement } = document
    const isInside = dialog.contains(activeElement) && activeElement !== dialog
    if (isInside && activeElement !== last) return
    event.preventDefault()
    ;(first ?? dialog).focus()
  }
  // A page that comes in below the dialog takes the focus for itself.
  const onFocusIn = ({ target, relatedTarget: last }: FocusEvent) => {
    const isTaken = last instanceof HTMLElement && dialog.contains(last)
    if (!isTaken || dialog.contains(target as Node) || !isOnTop()) return
    if (!dialog.hasAttribute('data-closing')) last.focus({ preventScroll: true })
  }
  document.addEventListener('keydown', onTab)
  document.addEventListener('focusin', onFocusIn)

  return () => {
    naming.disconnect()
    stopWaiting?.()
    document.removeEventListener('keydown', onTab)
    document.removeEventListener('focusin', onFocusIn)
    if (isLeftBehind() && goal instanceof HTMLElement && goal.isConnected)
      goal.focus({ preventScroll: true })
  }
}
