import { isPhoneBuild } from '~/core-utilities/build-target'
import { CLIENT_VERSION } from '~/core-utilities/constants'
import { getBuildAwareDeviceType } from '~/core-utilities/device-services'
import { NEW_VERSION } from '~/core-utilities/fresh-page'
import { GlobalEvents } from '~/core-utilities/misc'
import type { ToastId, ToastService, ToastType } from '~/core-utilities/toast'
import { injectable } from '~/platform/services'
import { compareVersions, Version } from './client-version'

type Platform = 'ios' | 'android' | 'web'

/** What the operators publish in the realtime database. */
interface PublishedVersions {
  minimum: Record<Platform, string>
  available: Record<Platform, string>
}

type Finding = keyof PublishedVersions

interface Notice {
  type: ToastType
  phoneText: string
  webText: string
  buttonClass: string
}

const NOTICES: Record<Finding, Notice> = {
  minimum: {
    type: 'warning',
    phoneText: 'Your app version is no longer supported. Please install the latest version.',
    webText:
      'Your app version is no longer supported. You may need to hard refresh the page to get the latest version',
    buttonClass: 'button button-small button-assertive',
  },
  available: {
    type: 'info',
    phoneText: 'A new version is available to install from the app store!',
    webText: NEW_VERSION,
    buttonClass: 'button button-small button-balanced',
  },
}

const STAYS_OPEN = { autoClose: false } as const

/** The web app has versions of its own, in a phone's browser too. */
function getPlatform(): Platform {
  const device = getBuildAwareDeviceType()
  return device === 'ios' || device === 'android' ? device : 'web'
}

/** Which published version the running client falls behind, if any. */
function findOutdated(published: PublishedVersions, key: Platform): Finding | undefined {
  const client = Version(CLIENT_VERSION)
  const minimum = Version(published.minimum[key])
  const available = Version(published.available[key])
  if (compareVersions(client, minimum) < 0) return 'minimum'
  return compareVersions(client, available) < 0 ? 'available' : undefined
}

/** Tells the user when this client is no longer supported, or when there is a newer one. */
export const buildApiVersionCheckService = injectable(
  ['FirebaseUtil', 'EventBus', '$injector'],
  (FirebaseUtil, EventBus, $injector) => {
    const shown: Partial<Record<Finding, ToastId>> = {}

    const notify = (finding: Finding) => {
      const $toast = $injector.get<ToastService>('$toast')
      const { type, phoneText, webText, buttonClass } = NOTICES[finding]
      if (isPhoneBuild())
        return $toast.showMessage(phoneText, undefined, type, { toastOptions: STAYS_OPEN })
      const earlier = shown[finding]
      if (earlier !== undefined && $toast.isActive(earlier)) return
      shown[finding] = $toast.showMessageSync(webText, undefined, type, {
        action: { className: buttonClass, label: 'Update', handler: () => location.reload() },
        toastOptions: STAYS_OPEN,
      })
    }

    const check = (published: unknown) => {
      try {
        const finding = findOutdated(published as PublishedVersions, getPlatform())
        if (finding) notify(finding)
      } catch {
        // Versions that are missing or malformed are the operators' matter, not the user's.
      }
    }

    let isSubscribed = false
    const subscribe = () => {
      if (isSubscribed) return
      isSubscribed = true
      FirebaseUtil.firebaseRef('_client-version').on(
        'value',
        (snapshot) => check(snapshot.val()),
        () => {
          isSubscribed = false
        },
      )
    }

    return {
      init() {
        subscribe()
        // The database may refuse the read before sign-in, and then ends the subscription.
        EventBus.on(GlobalEvents.UserAvailable, subscribe)
      },
    }
  },
)

declare module '~/platform/services' {
  interface Services {
    ApiVersionCheckService: { init(): void }
  }
}
