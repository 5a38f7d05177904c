import type { ComponentProps, ComponentType } from 'react'
import { createRoot } from 'react-dom/client'
import { Observable, Subject } from 'rxjs'
import { openOverlay } from '~/platform/overlay-order'
import { StoreProvider } from '~/state/components/fuse'
import { ModalManagerComponent } from './modal-manager-component'
import { type ModalOptions, type ModalRecord, ModalStack } from './modal-stack'

interface ModalManagerConfig {
  onOpen?: (manager: ModalManager, modal: ModalRecord) => void
  onClose?: (manager: ModalManager) => void
}

/**
 * Shows the dialogs of the component layer above the page, in an element of their own. A dialog is a
 * stream: subscribing opens it, its success is the one value, its cancel the error.
 */
export class ModalManager {
  readonly modals = new ModalStack()
  private lastKey = 0
  private show?: (modals: readonly ModalRecord[]) => void

  constructor(
    private readonly config: ModalManagerConfig = {},
    store: ComponentProps<typeof StoreProvider>['store'],
  ) {
    const host = document.createElement('div')
    host.className = 'ModalManager'
    document.body.append(host)
    createRoot(host).render(
      <StoreProvider store={store}>
        <ModalManagerComponent onInit={this.startShowing} />
      </StoreProvider>,
    )
  }

  // biome-ignore lint/suspicious/noExplicitAny: each dialog has properties of its own
  create<Result = unknown>(component: ComponentType<any>, config: ModalOptions = {}) {
    return new Observable<Result>((subscriber) => {
      const dismissed$ = new Subject<void>()
      const overlay = openOverlay({ onDismiss: () => dismissed$.next() })
      const modal: ModalRecord = {
        key: this.nextKey(),
        component,
        config,
        overlay: { ...overlay, dismissed$ },
        onSuccess(result) {
          subscriber.next(result as Result)
          subscriber.complete()
        },
        onCancel: (reason) => subscriber.error(reason),
      }
      this.config.onOpen?.(this, modal)
      this.modals.add(modal)
      this.show?.(this.modals.stack)
      return () => {
        overlay.close()
        this.close(modal.key)
        this.config.onClose?.(this)
      }
    })
  }

  // biome-ignore lint/suspicious/noExplicitAny: each dialog has properties of its own
  open<Result = unknown>(component: ComponentType<any>, config?: ModalOptions) {
    return new Promise<Result>((resolve, reject) => {
      this.create<Result>(component, config).subscribe({ next: resolve, error: reject })
    })
  }

  close(key: number) {
    this.modals.remove(key)
    this.show?.(this.modals.stack)
  }

  closeAll() {
    for (const modal of this.modals.stack) modal.onCancel()
  }

  /** After a route change: leaves the dialogs that ask to stay. */
  closeAllOnNav() {
    for (const { config, onCancel } of this.modals.stack) if (!config.keepOpenOnNav) onCancel()
  }

  private startShowing = (show: (modals: readonly ModalRecord[]) => void) => {
    this.show = show
    show(this.modals.stack)
  }

  private nextKey() {
    this.lastKey = Math.max(Date.now(), this.lastKey + 1)
    return this.lastKey
  }
}
