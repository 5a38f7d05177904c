import { type OpenOverlay, openOverlay } from '../overlay-order'
import { menuController } from '../ui-kit'

export const SIDE_MENU = 'main_menu'

/**
 * The menu at the left of the app. On wide windows it stands beside the page, and there is nothing to
 * open or close; else it slides over the page, as one more overlay.
 */
export class SideMenu {
  private overlay?: OpenOverlay
  private opening?: Promise<unknown>
  /** What had the keyboard when the menu was asked for, and gets it back. */
  private asker: Element | null = null
  private opener: Element | null = null

  isOpen() {
    return menuController.isOpen(SIDE_MENU)
  }

  /** Does nothing while the menu moves, as at the second tap of a double tap. */
  toggle() {
    this.asker = document.activeElement
    const toggled = menuController.toggle(SIDE_MENU)
    this.opening ??= toggled.finally(() => {
      this.opening = undefined
    })
    return toggled
  }

  /** Also a menu that is still on its way in. */
  async close() {
    await this.opening
    return menuController.close(SIDE_MENU)
  }

  follow(menu: HTMLElement) {
    menu.addEventListener('ionWillOpen', () => {
      this.opener = this.asker
      this.overlay ??= openOverlay({ onDismiss: () => this.close() })
    })
    menu.addEventListener('ionDidClose', () => this.letGo())
  }

  letGo() {
    this.overlay?.close()
    this.overlay = undefined
    if (document.activeElement === document.body && this.opener instanceof HTMLElement)
      this.opener.focus({ preventScroll: true })
    this.opener = null
  }
}
