import { initialize } from '@ionic/core/components'
import { defineCustomElement as defineRouterOutlet } from '@ionic/core/components/ion-router-outlet.js'
import { defineCustomElement as defineSpinner } from '@ionic/core/components/ion-spinner.js'

export type { AlertInput as PopupInput } from '@ionic/core'
export { isPlatform } from '@ionic/core/components'

export type RouterOutlet = HTMLIonRouterOutletElement

/** Each element is brought in and defined by itself: the first page pays only for what it draws. */
export const defineElements = {
  routerOutlet: defineRouterOutlet,
  spinner: defineSpinner,
}

export const startUiKit = (options: { isPhone: boolean }) =>
  initialize({
    mode: 'md',
    hardwareBackButton: options.isPhone,
    innerHTMLTemplatesEnabled: true,
    animated: !matchMedia('(prefers-reduced-motion: reduce)').matches,
    _testing: false,
  })
