import type { User } from '~/auth/auth-service'
import type { PushToken } from '~/auth/domain/user'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { isRecord } from '~/core-utilities/is-record'
import { getId } from '~/core-utilities/links'
import { buildLogger } from '~/core-utilities/logger'
import { GlobalEvents } from '~/core-utilities/misc'
import { digestSoon } from '~/domain/realtime/digest-soon'
import { type PushClient, type PushMessage, phoneBridge } from '~/platform/phone-bridge'
import { type Services, withServices } from '~/platform/services'
import { DeviceMessages } from './device-messages'
import { KnownDevice } from './known-device'
import { hasWebPush, registerServiceWorker } from './push-worker'
import { subscribeToPush, unsubscribeFromPush } from './web-push'

const logger = buildLogger('push-notifications')

const CALL_ACTIONS = [
  { event: 'acceptCall', title: 'Accept', opensApp: true, isDestructive: false },
  { event: 'rejectCall', title: 'Reject', opensApp: false, isDestructive: true },
]

const SERVICES = [
  '$injector',
  '$ngRedux',
  '$rootScope',
  '$settings',
  '$toast',
  'EventBus',
  'UserDomain',
  'fetchUtils',
] as const

/** Lets the server reach the member on this device: by the phone's pushes, or by the browser's. */
export class MobilePushService {
  /** Who wants pushes here. */
  private userId: string | null = null
  private client?: PushClient
  private isAsked = false
  private token?: PushToken
  private readonly messages: DeviceMessages
  private readonly device: KnownDevice

  constructor(private readonly services: Pick<Services, (typeof SERVICES)[number]>) {
    const { UserDomain } = services
    this.messages = new DeviceMessages(services)
    this.device = new KnownDevice((userId, token) =>
      isPhoneBuild()
        ? UserDomain.removePushToken(userId, token)
        : UserDomain.removeWebPushToken(userId, String(token)),
    )
  }

  init() {
    // The next subscription tries again, and tells of a failure.
    if (hasWebPush()) registerServiceWorker().catch(() => {})
    const { EventBus, $settings } = this.services
    EventBus.on<User>(GlobalEvents.UserAvailable, async (_event, user) => {
      await $settings.loaded
      const userId = getId(user)
      if (userId && $settings.enablePushNotifications) this.enablePush(userId)
    })
  }

  /** Never fails: where pushes can't be had, the setting goes off, on a phone also later. */
  async enablePush(userId: string) {
    this.userId = userId
    if (isPhoneBuild()) this.enableOnPhone()
    else await this.enableInBrowser(userId)
    return null
  }

  disablePush(userId: string) {
    this.userId = null
    this.isAsked = false
    if (!isPhoneBuild()) this.unsubscribe()
    return this.device.forget(userId)
  }

  /** The server may be out of reach, and the next one at this browser is somebody else. */
  private async unsubscribe() {
    try {
      await unsubscribeFromPush()
    } catch (err) {
      logger.warn({ err }, 'The browser still takes pushes')
    }
  }

  private async enableInBrowser(userId: string) {
    try {
      const subscription = await subscribeToPush()
      if (!this.userId) return await this.unsubscribe()
      if (subscription && this.userId === userId)
        await this.tell('subscribeDesktopUser', userId, subscription.endpoint, () =>
          this.services.UserDomain.addWebPushToken(userId, JSON.stringify(subscription)),
        )
    } catch (err) {
      // Nobody has said no: the browser waits for a tap before it asks.
      if (Notification.permission !== 'default') this.giveUp('initChromePush', err)
    }
  }

  /**
   * A later sign-in only tells the server what it doesn't know yet. The phone is asked again for whoever has
   * switched pushes off and on: they may have allowed them in its settings since.
   */
  private enableOnPhone() {
    if (this.token) return this.tellToken(this.token)
    if (this.isAsked) return
    this.client = phoneBridge.push?.register(
      { iconColor: '#343434', categories: { videoCall: CALL_ACTIONS } },
      {
        onToken: (token) => this.tellToken(token),
        onMessage: (message) => this.receive(message),
        onAction: (event, message) => this.act(event, message),
        onError: (err) => this.report(err),
      },
    )
    this.isAsked = this.client !== undefined
  }

  private tellToken(token: PushToken) {
    const { userId } = this
    this.token = token
    if (!userId) return
    this.tell('initPush', userId, token, () => this.services.UserDomain.addPushToken(userId, token))
  }

  private async tell(step: string, ...device: Parameters<KnownDevice['add']>) {
    try {
      await this.device.add(...device)
    } catch (err) {
      this.giveUp(step, err)
    }
  }

  private giveUp(step: string, err: unknown) {
    logger.error({ err }, `Failed to register for push notifications at ${step}`)
    this.services.$settings.enablePushNotifications = false
    // The page of the settings shows it.
    digestSoon(this.services.$rootScope)
  }

  private receive(message: PushMessage) {
    try {
      this.messages.receive(message)
    } catch (err) {
      logger.error({ err }, 'onNotification failed')
    }
  }

  private act(event: string, { data }: PushMessage) {
    if (event === 'acceptCall') this.messages.accept(data)
    else this.messages.reject(data)
    const { notId } = isRecord<{ notId?: unknown }>(data) ? data : {}
    this.client?.finish(Number(notId) || 1)
  }

  private report(err: unknown) {
    const { userId } = this
    this.services.fetchUtils.logFallbackUsage({
      msg: 'push.onError',
      isWebView: true,
      userId,
      err,
    })(null)
  }
}

export const buildMobilePushService = withServices(
  SERVICES,
  (services) => new MobilePushService(services),
)

declare module '~/platform/services' {
  interface Services {
    mobilePushService: MobilePushService
  }
}
