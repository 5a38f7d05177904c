import { blockClicks } from './dialogs/click-block'
import { endTaps } from './dialogs/end-taps'
import type { OverlayElements } from './overlay-elements'
import { openOverlay } from './overlay-order'

/** The kit's overlays are no part of the first page. */
export const loadOverlays = () => import('./overlay-elements')

/**
 * In ms: how close the taps of an impatient finger follow each other. The second must hit neither what
 * has just opened under it, nor what lay below.
 */
const DOUBLE_TAP = 350

export interface KitOverlay<Element = object> {
  /** Fails when the kit's elements cannot be loaded. */
  opened: Promise<void>
  update(properties: Partial<Element>): void
  /** Takes no more taps and gives the focus back at once; resolves when the overlay has gone. */
  close(): Promise<void>
}

interface KitOverlayOptions {
  content?: HTMLElement
  /** For a screen reader, where no title says what has opened. */
  label?: string
  /** Only with it can the user leave the overlay by the backdrop, Escape or the back button. */
  onLeave?(): void
  /** Escape or the back button, where the overlay does not just go. */
  onDismiss?(): void
}

/** What asks for the focus, or the present choice in a list. */
const WANTED = '[autofocus], [role=menuitemradio][aria-checked=true]'

/** To what is wanted, else to a popover's first row, else to the overlay as a whole. */
function focusInside(element: HTMLElement) {
  const wanted = element.querySelector<HTMLElement>(WANTED)
  if (!wanted && element.contains(document.activeElement)) return
  const firstRow = element.shadowRoot && element.querySelector<HTMLElement>('button')
  const target = wanted ?? firstRow ?? element
  target.focus()
}

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }

/** The arrow keys walk through the rows of a menu, and around its ends. */
function walkRows(event: KeyboardEvent) {
  const step = STEPS[event.key]
  if (!step) return
  event.preventDefault()
  const menu = event.currentTarget as HTMLElement
  const rows = [...menu.querySelectorAll<HTMLElement>('button:not(:disabled)')]
  const place = rows.indexOf(document.activeElement as HTMLElement)
  const next = place < 0 && step < 0 ? step : place + step
  rows.at(next % rows.length)?.focus()
}

/** Two overlays that leave at once each count on the other to give the page back. */
function unlockPage() {
  if (document.querySelector('ion-alert, ion-action-sheet, ion-popover')) return
  const page = document.querySelector('ion-router-outlet, #ion-view-container-root')
  page?.removeAttribute('aria-hidden')
  document.body.classList.remove('backdrop-no-scroll')
}

/** Shows a popup, a menu or a popover of the UI kit in the app's one order of overlays. */
export function showKitOverlay<Name extends keyof OverlayElements>(
  name: Name,
  properties: Partial<OverlayElements[Name]>,
  { content, label, onLeave, onDismiss }: KitOverlayOptions = {},
): KitOverlay<OverlayElements[Name]> {
  const opener = document.activeElement instanceof HTMLElement ? document.activeElement : undefined
  const latest = { ...properties }
  let element: OverlayElements[Name] | undefined
  let isPresented = false
  let gone: Promise<void> | undefined

  /** The kit keeps the focus in its newest overlay, also under a dialog that is newer still. */
  const holdFocusOnTop = () => element?.classList.toggle('ion-disable-focus-trap', !order.isOnTop())

  const close = () => {
    if (gone) return gone
    blockClicks(DOUBLE_TAP)
    order.close()
    holdFocusOnTop()
    if (element) {
      // The kit ends the entrance before it lets an overlay go.
      if (!isPresented) element.style.visibility = 'hidden'
      endTaps(element)
    }
    const { activeElement } = document
    if (activeElement === document.body || element?.contains(activeElement))
      opener?.focus({ preventScroll: true })
    gone = Promise.resolve(element?.dismiss()).then(() => {
      element?.remove()
      unlockPage()
    })
    return gone
  }
  const leave = () => {
    if (gone || !onLeave) return
    close()
    onLeave()
  }
  const order = openOverlay({ onDismiss: onDismiss ?? leave, onCover: holdFocusOnTop })
  opener?.blur()
  blockClicks(DOUBLE_TAP)

  const open = async () => {
    const { buildOverlay } = await loadOverlays()
    if (gone) return
    element = buildOverlay(name, {
      backdropDismiss: Boolean(onLeave),
      // The kit would take the focus from a dialog that opens before the overlay has gone.
      keyboardClose: false,
      ...latest,
    })
    element.style.setProperty('--overlay-z-index', String(order.zIndex))
    element.addEventListener('willDismiss', leave)
    holdFocusOnTop()
    if (name !== 'ion-alert') element.addEventListener('keydown', walkRows)
    if (content) element.append(content)
    if (label) element.ariaLabel = label
    document.body.append(element)
    await element.present()
    isPresented = true
    if (!gone && order.isOnTop()) focusInside(element)
  }
  const opened = open()
  opened.catch(close)

  return {
    opened,
    update(changes) {
      Object.assign(element ?? latest, changes)
    },
    close,
  }
}
