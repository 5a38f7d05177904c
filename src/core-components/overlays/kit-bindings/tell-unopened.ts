import { OFFLINE } from '~/core-utilities/failures'
import type { ToastService } from '~/core-utilities/toast'
import type { KitOverlay } from '~/platform/kit-overlay'

/** An overlay whose code is not there yet cannot open without a network: its user must know. */
export const tellUnopened = ($toast: ToastService, { opened }: Pick<KitOverlay, 'opened'>) =>
  opened.catch(() => {
    $toast.showI18nMessage({ type: 'error', messageId: OFFLINE.code })
  })
