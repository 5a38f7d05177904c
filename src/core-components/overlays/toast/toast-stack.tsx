import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { type ToastId, toastHeight$ } from '~/core-utilities/toast'
import {
  loadToastWidget,
  type ToastContainerProps,
  type ToastContent,
  type ToastOptions,
} from '~/platform/toast-widget'

type StackedToast = ToastOptions & { replaces?: ToastId }

type Widget = Awaited<ReturnType<typeof loadToastWidget>>

/** The toasts on the page. Those shown before their widget has loaded wait for it, and count as shown. */
export class ToastStack {
  private widget?: Widget
  private mounting?: Promise<void>
  private readonly waiting = new Map<ToastId, { show(): void; onClose?(): void }>()
  private count = 0

  constructor(private readonly settings: ToastContainerProps) {}

  /** After a failure, such as a lost connection, the next toast tries again. */
  mount() {
    this.mounting ??= this.load().catch((error) => {
      this.mounting = undefined
      throw error
    })
    return this.mounting
  }

  show(content: ToastContent, { replaces, ...options }: StackedToast): ToastId {
    const toastId = `toast-${++this.count}`
    const show = () => this.widget?.toast(content, { toastId, ...options })
    if (replaces !== undefined && this.widget?.toast.isActive(replaces))
      this.widget.toast.update(replaces, { toastId, render: content, delay: null, ...options })
    else if (this.widget) show()
    else {
      if (replaces !== undefined) this.waiting.delete(replaces)
      this.waiting.set(toastId, { show, onClose: () => options.onClose?.() })
      this.mount().catch(() => {})
    }
    return toastId
  }

  isActive(id: ToastId) {
    return this.waiting.has(id) || (this.widget?.toast.isActive(id) ?? false)
  }

  dismiss(id?: ToastId) {
    for (const [waitingId, { onClose }] of this.waiting)
      if (id === undefined || id === waitingId) {
        this.waiting.delete(waitingId)
        onClose?.()
      }
    this.widget?.toast.dismiss(id)
  }

  /** The stylesheets leave room for them where something scrolls. */
  private measure(host: HTMLElement) {
    const height = host.querySelector<HTMLElement>('.ToastContainer')?.offsetHeight ?? 0
    if (height === toastHeight$.value) return
    document.documentElement.style.setProperty('--toasts-height', `${height}px`)
    toastHeight$.next(height)
  }

  private async load() {
    const widget = await loadToastWidget()
    const { ToastContainer } = widget
    const host = document.body.appendChild(document.createElement('div'))
    new MutationObserver(() => this.measure(host)).observe(host, { childList: true, subtree: true })
    const root = createRoot(host)
    // The container must stand before it is told of a toast.
    flushSync(() => root.render(<ToastContainer {...this.settings} />))
    this.widget = widget
    for (const { show } of this.waiting.values()) show()
    this.waiting.clear()
  }
}
