export type {
  CloseButtonProps,
  ToastContainerProps,
  ToastContent,
  ToastOptions,
} from 'react-toastify'

/** The stack of toasts is no part of the first page. */
export const loadToastWidget = () => import('react-toastify')
