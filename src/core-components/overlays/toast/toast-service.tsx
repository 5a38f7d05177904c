import { Button } from '~/core-components/buttons/button'
import { isRecord } from '~/core-utilities/is-record'
import {
  type I18nToast,
  TOAST_TYPES,
  type ToastOptions,
  type ToastService,
  type ToastType,
} from '~/core-utilities/toast'
import { injectable } from '~/platform/services'
import type { CloseButtonProps } from '~/platform/toast-widget'
import { whenIdle } from '~/platform/when-idle'
import { endToast, ToastMessageView } from './toast-message'
import { ToastStack } from './toast-stack'

const AVAILABLE_TYPES = ['info', 'success', 'error', 'warning'] as const
type AvailableType = (typeof AVAILABLE_TYPES)[number]

const NO_OPTIONS =
  '$toast.showI18nMessage expects an object with the properties: messageId, messageParams, titleId, titleParams, type'

const isAvailableType = (type: unknown): type is AvailableType =>
  AVAILABLE_TYPES.includes(type as AvailableType)

export const buildToastService = injectable(
  ['$q', '$log', '$translate'],
  ($q, $log, $translate): ToastService => {
    const closeButton =
      (onCloseButton?: () => void) =>
      ({ closeToast }: CloseButtonProps) => (
        <Button
          className="ToastContainer__close"
          iconClass="ion-android-close"
          title={$translate.text('default.close.label')}
          onClick={(event) => {
            endToast(event)
            onCloseButton?.()
            closeToast(true)
          }}
        />
      )

    const stack = new ToastStack({
      className: 'ToastContainer',
      // No alert: the widget reads out all that its stack takes in, and would say it twice.
      role: 'group',
      autoClose: 5000,
      hideProgressBar: true,
      pauseOnHover: true,
      position: 'bottom-right',
      closeButton: closeButton(),
    })

    const chooseType = (type?: ToastType) => {
      if (isAvailableType(type)) return type
      $log.warn(`Provided invalid type "${type}". Using default "${TOAST_TYPES.info}"`)
      return TOAST_TYPES.info
    }

    const showMessageSync = (
      message?: string | null,
      title?: string | null,
      givenType?: ToastType,
      { action, onCloseButton, toastOptions }: ToastOptions = {},
    ) => {
      const type = chooseType(givenType)
      const text = message ? { title, message } : { message: title }
      return stack.show(
        ({ closeToast }) => (
          <ToastMessageView
            {...text}
            type={type}
            action={action}
            closeToast={closeToast}
            onClick={onCloseButton}
          />
        ),
        {
          type,
          // The message of a failure has an icon of its own.
          icon: type === TOAST_TYPES.error ? false : undefined,
          ...toastOptions,
          ...(onCloseButton && { closeButton: closeButton(onCloseButton) }),
        },
      )
    }

    const showMessage: ToastService['showMessage'] = (...message) =>
      $q.resolve(showMessageSync(...message))

    const translate = (key: unknown, params?: object) =>
      typeof key === 'string' ? $translate.text(key, params) : undefined

    const showI18nMessage = (toast: I18nToast) => {
      if (!isRecord(toast)) throw new Error(NO_OPTIONS)
      const { titleId, titleParams, messageId, i18nMessageParams, type, action, toastOptions } =
        toast
      const messageParams = isRecord(toast.messageParams) ? toast.messageParams : {}
      for (const [name, key] of Object.entries(i18nMessageParams ?? {}))
        Object.assign(messageParams, { [name]: translate(key) })
      return showMessage(
        translate(messageId, messageParams),
        translate(titleId, titleParams),
        type,
        {
          action,
          toastOptions,
        },
      )
    }

    return {
      TOAST_TYPES,
      // The first toast brings its widget along, if it comes earlier or this fails.
      init: () => whenIdle(() => void stack.mount().catch(() => {})),
      isAvailableType,
      isActive: (id) => stack.isActive(id),
      showMessageSync,
      showMessage,
      showI18nMessage,
      dismiss: (id) => stack.dismiss(id),
    }
  },
)
