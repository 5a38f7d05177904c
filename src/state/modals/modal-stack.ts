import type { ComponentType } from 'react'
import type { Observable } from 'rxjs'
import type { OpenOverlay } from '~/platform/overlay-order'

/** How one dialog behaves. All of it also reaches the dialog's component as properties. */
export interface ModalOptions {
  /** The page below takes no taps while the dialog is open. */
  isLegacy?: boolean
  backdropClickToClose?: boolean
  /** The phone's back button and the Escape key. */
  hardwareBackButtonClose?: boolean
  /** The dialog survives route changes. */
  keepOpenOnNav?: boolean
  /** Properties of the view around the dialog's body. */
  modalProps?: object
  effect?: { transition: { duration: number } }
}

/** The dialog's place above all that was open before it, in either screen layer. */
export interface ModalOverlay extends OpenOverlay {
  /** Escape or the back button, while the dialog is on top. */
  dismissed$: Observable<void>
}

/** One open dialog. */
export interface ModalRecord {
  /** The time of its opening in milliseconds, moved on where two would share it. */
  key: number
  // biome-ignore lint/suspicious/noExplicitAny: each dialog has properties of its own
  component: ComponentType<any>
  config: ModalOptions
  overlay: ModalOverlay
  onSuccess(result?: unknown): void
  onCancel(reason?: unknown): void
}

/** The open dialogs, the top one last. A list once handed out never changes. */
export class ModalStack {
  stack: readonly ModalRecord[] = []

  add(modal: ModalRecord) {
    this.stack = [...this.stack, modal]
  }

  remove(key: number) {
    if (this.stack.some((modal) => modal.key === key))
      this.stack = this.stack.filter((modal) => modal.key !== key)
  }

  clear() {
    this.stack = []
  }

  isHighest(modal: ModalRecord | number) {
    const top = this.stack.at(-1)
    return top !== undefined && (typeof modal === 'number' ? top.key === modal : top === modal)
  }
}
