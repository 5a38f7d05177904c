import { openOverlay } from './overlay-order'
import { defineElements } from './ui-kit'

const DEFINE = {
  'ion-alert': defineElements.alert,
  'ion-action-sheet': defineElements.actionSheet,
  'ion-popover': defineElements.popover,
}

type KitElements = Pick<HTMLElementTagNameMap, keyof typeof DEFINE>

export interface KitOverlay<Element = HTMLElement> {
  element: Element
  /** Takes no more taps and gives the focus back at once; resolves when the overlay has gone. */
  close(): Promise<void>
}

/** To what asks for the focus, else to a popover's first row, else to the overlay as a whole. */
function focusInside(element: HTMLElement) {
  const wanted = element.querySelector<HTMLElement>('[autofocus]')
  if (!wanted && element.contains(document.activeElement)) return
  const firstRow = element.shadowRoot && element.querySelector<HTMLElement>('button')
  const target = wanted ?? firstRow ?? element
  target.focus({ preventScroll: true })
}

/**
 * Shows a popup, a menu or a popover of the UI kit in the app's one order of overlays. Only with
 * `onLeave` can the user also leave it by the backdrop, Escape or the back button.
 */
export function showKitOverlay<Name extends keyof KitElements>(
  name: Name,
  properties: Partial<KitElements[Name]>,
  onLeave?: () => void,
): KitOverlay<KitElements[Name]> {
  DEFINE[name]()
  const element = document.createElement(name) as KitElements[Name]
  Object.assign(element, {
    backdropDismiss: Boolean(onLeave),
    // The kit would take the focus from a dialog that opens before the overlay has gone.
    keyboardClose: false,
    ...properties,
  })

  const opener = document.activeElement instanceof HTMLElement ? document.activeElement : undefined
  let gone: Promise<void> | undefined
  let isPresented = false
  const close = () => {
    if (gone) return gone
    order.close()
    // The kit ends the entrance before it lets an overlay go.
    if (!isPresented) element.style.visibility = 'hidden'
    element.style.pointerEvents = 'none'
    element.classList.add('ion-disable-focus-trap')
    const { activeElement } = document
    if (activeElement === document.body || element.contains(activeElement))
      opener?.focus({ preventScroll: true })
    gone = element.dismiss().then(() => element.remove())
    return gone
  }
  const leave = () => {
    if (gone || !onLeave) return
    close()
    onLeave()
  }

  const order = openOverlay({ onDismiss: leave })
  element.style.setProperty('--overlay-z-index', String(order.zIndex))
  element.addEventListener('willDismiss', leave)
  opener?.blur()
  document.body.append(element)
  element.present().then(() => {
    isPresented = true
    if (!gone && order.isOnTop()) focusInside(element)
  })
  return { element, close }
}
