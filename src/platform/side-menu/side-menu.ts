import { type OpenOverlay, openOverlay } from '../overlay-order'
import { menuController } from '../ui-kit'

export const SIDE_MENU = 'main_menu'

/**
 * The menu at the left of the app. On wide windows it stands beside the page, and there is nothing to
 * open or close; else it slides over the page, as one more overlay.
 */
export class SideMenu {
  private overlay?: OpenOverlay
  private opener: Element | null = null

  isOpen() {
    return menuController.isOpen(SIDE_MENU)
  }

  toggle() {
    this.opener = document.activeElement
    return menuController.toggle(SIDE_MENU)
  }

  close() {
    return menuController.close(SIDE_MENU)
  }

  follow(menu: HTMLElement) {
    menu.addEventListener('ionWillOpen', () => {
      this.overlay ??= openOverlay({ onDismiss: () => this.close() })
    })
    menu.addEventListener('ionDidClose', () => this.letGo())
  }

  letGo() {
    this.overlay?.close()
    this.overlay = undefined
    // Whoever goes by keyboard is back where they were.
    if (document.activeElement === document.body && this.opener instanceof HTMLElement)
      this.opener.focus({ preventScroll: true })
    this.opener = null
  }
}
