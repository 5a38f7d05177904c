/*
 * Backs the settings page: device values go straight into `$settings`, while push and e-mail
 * notifications are asked of services that may fail. The template reaches the controller as `vm`
 * on the scope. A switch is not trusted to show the outcome, so two watches compare it with what
 * is stored: one follows the e-mail flag of the preferences record, the other the push setting.
 * Work done after an `await` asks for a digest itself, because AngularJS would not notice the
 * change. Logout first tries to finish unsent work, and asks the member when some is left.
 */
import type angular from 'angular'
import { getAuthProfile } from '~/auth/selectors'
import { askInTurn } from '~/core-components/overlays/ask-in-turn'
import { LOSS } from '~/core-components/overlays/popup'
import { CLIENT_VERSION } from '~/core-utilities/constants'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { InstanceNamed } from '~/domain/entities'
import { digestSoon } from '~/domain/realtime/digest-soon'
import type { Services } from '~/platform/services'
import { buildLogger } from '~/settings/logger'
import { tellUnsent } from '~/state/unsent/name-work'
import type { UnsentWork } from '~/state/unsent/unsent-work'

const logger = buildLogger('screens')

/**
 * AngularJS injects by position, so this order has to be that of the constructor's parameters. A
 * name added here needs its parameter at the same place.
 */
const SERVICES = [
  '$scope',
  '$settings',
  '$ngRedux',
  '$popup',
  '$toast',
  'AuthService',
  'DeviceServices',
  'mobilePushService',
  'unsentWork',
  '$translate',
] as const

type Preferences = InstanceNamed<'UserPreferenceDomain'>

/** The settings of this device, and those that the member has on all of them. */
export class AppSettingsController {
  static readonly $inject = SERVICES

  readonly CLIENT_VERSION = CLIENT_VERSION
  readonly cameraResolutions: Services['$settings']['cameraResolutions']
  readonly showMobileSettings: boolean
  readonly showOrientationMode: boolean
  readonly isSocial: boolean
  enableEmailNotifications?: boolean
  isLeaving = false
  /** As the switch was turned last, until it turns back. */
  private wantsPush?: boolean
  /**
   * Null until the record has been read, and also when nobody is signed in or the reading failed;
   * e-mail then shows as off.
   */
  private preferences: Preferences | null = null

  constructor(
    private readonly $scope: angular.IScope,
    readonly settings: Services['$settings'],
    store: Services['$ngRedux'],
    private readonly $popup: Services['$popup'],
    private readonly $toast: Services['$toast'],
    private readonly auth: Services['AuthService'],
    devices: Services['DeviceServices'],
    private readonly push: Services['mobilePushService'],
    private readonly unsentWork: Services['unsentWork'],
    private readonly $translate: Services['$translate'],
  ) {
    this.cameraResolutions = settings.cameraResolutions
    this.showMobileSettings = devices.isWebView()
    this.showOrientationMode = devices.getDeviceType() === devices.DEVICE_TYPES.ANDROID
    // Only the first identity counts, and a profile without identities gives false.
    this.isSocial = getAuthProfile(store.getState())?.identities?.[0]?.isSocial === true
    Object.assign($scope, { vm: this })
    // The record tells what is stored, sooner or later than the reply to a change.
    $scope.$watch(
      () => this.preferences?.notifications?.email?.enabled,
      () => this.showStoredEmail(),
    )
    // Where pushes can't be had, the setting goes off by itself, and on a phone only after a while.
    $scope.$watch(
      () => settings.enablePushNotifications,
      () => this.tellTurnedBack(),
    )
    auth
      .getCurrentUser()
      .then((user) => user?.$getPreferences())
      .then((preferences) => {
        this.preferences = (preferences as Preferences | undefined) ?? null
      })
      .catch((err) => logger.warn({ err }, 'The preferences could not be read'))
  }

  setJpgQuality = (value: number) => {
    this.settings.jpgQuality = value
  }

  setVolume = (value: number) => {
    this.settings.audioN10nVolume = value
  }

  async updatePush(isOn: boolean) {
    const { settings } = this
    // Noted before the first `await`, so that the watch can already compare if the setting changes
    // while the service is still at work.
    this.wantsPush = isOn
    try {
      const user = await this.auth.getCurrentUser()
      if (!user) throw new Error('Nobody is signed in')
      await (isOn ? this.push.enablePush(user.$id) : this.push.disablePush(user.$id))
    } catch (err) {
      logger.warn({ err }, 'Push notifications could not be switched')
      // This change is what makes the push watch tell the member: after a failed switching on,
      // `wantsPush` is true and the setting false. A toast here as well would tell it twice.
      settings.enablePushNotifications = !isOn
      digestSoon(this.$scope)
    }
  }

  updateEmail(isOn: boolean) {
    return this.auth
      .getCurrentUser()
      .then((user) => user?.updateEmailNotifications(isOn))
      .catch((err) => {
        logger.warn({ err }, 'E-mail notifications could not be switched')
        this.$toast.showMessage('Failed to update settings', null, TOAST_TYPES.error)
        // The stored flag did not change, so its watch stays quiet and the switch has to be put
        // back by hand.
        this.showStoredEmail()
      })
  }

  /** What can't be sent now does not outlive a logout, so members are asked first. */
  async logout() {
    this.isLeaving = true
    const found = await this.unsentWork.finish()
    // With nothing left the logout goes on without a question.
    const mayGo =
      found.length === 0 ||
      (await askInTurn(async (isLater) => {
        // A later turn looks again at what is left, as some of it may have been sent in the
        // meantime; if nothing is, the popup is spared.
        const left = isLater ? await this.unsentWork.findLeft() : found
        return left.length === 0 || this.askToGiveUp(left)
      }))
    if (mayGo) return this.auth.logout()
    // Only a member who stays gets the page back; on the way out `isLeaving` remains true.
    digestSoon(this.$scope, () => {
      this.isLeaving = false
    })
  }

  private askToGiveUp(left: readonly UnsentWork[]) {
    const { $translate } = this
    const warning = $translate.text('unsent.logout.message')
    const template = `${tellUnsent(left, $translate)} ${warning}`
    return this.$popup.confirm({ title: 'Log Out', template, cssClass: LOSS })
  }

  private tellTurnedBack() {
    const { settings, wantsPush } = this
    // Undefined means that no turn of the switch is waiting for its outcome, which also keeps the
    // watch's first call silent. A setting that equals the wish is no failure.
    if (wantsPush === undefined || settings.enablePushNotifications === wantsPush) return
    // Forgotten before the toast, so that one turn of the switch is reported at most once.
    this.wantsPush = undefined
    const messageId = 'app.settings.notifications.push.error'
    this.$toast.showI18nMessage({ messageId, type: TOAST_TYPES.error })
  }

  private showStoredEmail() {
    // Anything but a stored true counts as off, so the switch has a definite value even before the
    // record arrives.
    this.enableEmailNotifications = this.preferences?.notifications?.email?.enabled === true
  }
}
