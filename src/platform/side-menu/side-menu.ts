import { type OpenOverlay, openOverlay } from '~/platform/overlay-order'
import { focusPage } from '~/platform/pages/page-focus'

/**
 * The menu at the left of the app. On wide windows it stands beside the page, and there is nothing to
 * open or close; else it slides over the page, as one more overlay.
 */
export class SideMenu {
  private menu?: HTMLIonMenuElement
  private overlay?: OpenOverlay
  private opening?: Promise<unknown>
  /** What had the keyboard when the menu was asked for, and gets it back. */
  private asker: Element | null = null
  private opener: Element | null = null
  private page: HTMLElement | null = null

  async isOpen() {
    return Boolean(await this.menu?.isOpen())
  }

  /** Does nothing while the menu moves, as at the second tap of a double tap. */
  toggle() {
    this.asker = document.activeElement
    const toggled = this.toggleMenu()
    this.opening ??= toggled.finally(() => {
      this.opening = undefined
    })
    return toggled
  }

  /** Also a menu that is still on its way in. */
  async close() {
    await this.opening
    return Boolean(await this.menu?.close())
  }

  follow(menu: HTMLIonMenuElement) {
    this.menu = menu
    menu.addEventListener('ionWillOpen', () => {
      this.opener = this.asker
      this.overlay ??= openOverlay({
        onDismiss: () => this.close(),
        // The kit's open menu would keep the keyboard from the dialog above it.
        onCover: async () => {
          await this.opening
          menu.close(false)
        },
      })
      this.page = document.getElementById(menu.getAttribute('content-id') ?? '')
      // Nor does the keyboard get there; the kit keeps only the pointer away.
      this.page?.toggleAttribute('inert', true)
    })
    menu.addEventListener('ionDidClose', () => this.letGo())
  }

  letGo() {
    this.overlay?.close()
    this.overlay = undefined
    this.page?.removeAttribute('inert')
    if (document.activeElement === document.body) this.returnFocus()
    this.opener = null
  }

  private async toggleMenu() {
    return Boolean(await this.menu?.toggle())
  }

  /** To what opened the menu, or to the page that has come in its place. */
  private returnFocus() {
    if (this.opener instanceof HTMLElement && this.opener.checkVisibility())
      this.opener.focus({ preventScroll: true })
    else if (this.page) focusPage(this.page)
  }
}
