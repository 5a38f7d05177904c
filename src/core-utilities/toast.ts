import { BehaviorSubject } from 'rxjs'

/** How high the toasts stand at the foot of the screen, in px; 0 while there is none. */
export const toastHeight$ = new BehaviorSubject(0)

/** What the app asks of its toasts; the service itself belongs to the legacy view kit. */
export const TOAST_TYPES = {
  error: 'error',
  info: 'info',
  remove: 'remove',
  success: 'success',
  warning: 'warning',
} as const

export type ToastType = keyof typeof TOAST_TYPES

export type ToastId = string | number

export interface ToastAction {
  className?: string
  label: string
  handler(): void
}

export interface ToastOptions {
  action?: ToastAction
  onCloseButton?(): void
  /**
   * `autoClose` in ms; false keeps the toast until the user closes it. `replaces` names one whose place
   * this takes while it is still there. `onClose` gets a reason when the user has closed it.
   */
  toastOptions?: {
    autoClose?: number | false
    replaces?: ToastId
    onClose?(reason?: unknown): void
  }
}

export interface I18nToast extends Omit<ToastOptions, 'onCloseButton'> {
  type?: ToastType
  messageId?: string
  messageParams?: object
  i18nMessageParams?: Record<string, string>
  titleId?: string
  titleParams?: object
}

type ShowMessage<Result> = (
  message?: string | null,
  title?: string | null,
  type?: ToastType,
  options?: ToastOptions,
) => Result

export interface ToastService {
  TOAST_TYPES: typeof TOAST_TYPES
  init(): unknown
  /** Anything else than these four shows as "info". */
  isAvailableType(type: unknown): type is 'info' | 'success' | 'error' | 'warning'
  isActive(id: ToastId): boolean
  showMessageSync: ShowMessage<ToastId>
  showMessage: ShowMessage<PromiseLike<ToastId>>
  showI18nMessage(toast: I18nToast): PromiseLike<ToastId>
  dismiss(id?: ToastId): void
}

declare module '~/platform/services' {
  interface Services {
    $toast: ToastService
    TOAST_TYPES: typeof TOAST_TYPES
  }
}
