import { ReplaySubject } from 'rxjs'
import { CLIENT_VERSION } from '~/core-utilities/constants'
import { buildLogger } from '~/core-utilities/logging/logger'
import { type Services, withServices } from '~/platform/services'
import { findCameraOverrides, mergeCameraSettings } from './camera-settings'
import { moveOldSettings } from './old-settings'

const DEFAULTS = {
  autoRetryUploads: false,
  enablePushNotifications: true,
  allowCameraEditing: false,
  jpgQuality: 60,
  cameraResolution: 1600,
  correctOrientation: true,
  vidQuality: 1,
  copyToGallery: true,
  useAudioN10ns: true,
  audioN10nVolume: 100,
}

type SettingName = keyof typeof DEFAULTS

const SETTING_NAMES = Object.keys(DEFAULTS) as SettingName[]

const MAX_SUPPORTED = 0

const logger = buildLogger('settings')

const toNumber = (value: unknown) => (typeof value === 'string' ? Number.parseFloat(value) : value)

/** Sliders give their numbers as texts. */
const CONVERSIONS: Partial<Record<SettingName, (value: unknown) => unknown>> = {
  jpgQuality: toNumber,
  audioN10nVolume: toNumber,
}

const convert = (name: SettingName, value: unknown) => CONVERSIONS[name]?.(value) ?? value

/** A damaged entry reads as something of another kind. */
function restore(name: SettingName, stored: unknown) {
  const value = convert(name, stored)
  return typeof value === typeof DEFAULTS[name] && !Number.isNaN(value) ? value : DEFAULTS[name]
}

type Needs = Pick<Services, 'authCacheService' | '$ngRedux' | '$persistentCacheFactory'>

/**
 * The settings of this device. Each is a property: reading it gives the value in memory, absent until
 * the stored ones have been read; writing it stores the value at once.
 */
export class AppSettings {
  declare autoRetryUploads?: boolean
  declare enablePushNotifications?: boolean
  declare allowCameraEditing?: boolean
  /** In percent. */
  declare jpgQuality?: number
  /** The width and height of photos in pixels, or 0 for the largest that the camera supports. */
  declare cameraResolution?: number
  declare correctOrientation?: boolean
  declare vidQuality?: number
  declare copyToGallery?: boolean
  declare useAudioN10ns?: boolean
  /** In percent. */
  declare audioN10nVolume?: number

  readonly cameraResolutions = [
    { value: 1280, label: '1.3 Megapixels', resolution: '1280x1024' },
    { value: 1600, label: '2 Megapixels', resolution: '1600x1200' },
    { value: 2240, label: '4 Megapixels', resolution: '2240x1680' },
    { value: 2816, label: '6 Megapixels', resolution: '2816x2112' },
    { value: 3264, label: '8 Megapixels', resolution: '3264x2448' },
    { value: MAX_SUPPORTED, label: 'Max Supported' },
  ]
  readonly vidQualities = [
    { value: 0, label: 'Standard Quality' },
    { value: 1, label: 'High Quality' },
  ]
  readonly jpgQualityOptions = { floor: 0, ceil: 100 }
  readonly audioN10nVolumeOptions = { floor: 0, ceil: 100 }
  readonly audioN10nVolume$ = new ReplaySubject<number>(1)
  /** The stored values have been read. */
  readonly loaded: Promise<void>

  readonly #values: Partial<Record<SettingName, unknown>> = {}
  readonly #needs: Needs

  constructor(needs: Needs) {
    this.#needs = needs
    for (const name of SETTING_NAMES)
      Object.defineProperty(this, name, {
        enumerable: true,
        get: () => this.#values[name],
        set: (value: unknown) => this.#change(name, value),
      })
    this.loaded = this.#load()
  }

  /** A current project or organization may impose its own camera settings on the user. */
  getCameraSettings() {
    return mergeCameraSettings([...findCameraOverrides(this.#needs.$ngRedux.getState()), this])
  }

  #change(name: SettingName, value: unknown) {
    if (name === 'audioN10nVolume') this.#switchSounds(value)
    this.#values[name] = convert(name, value)
    this.#store(name, this.#values[name])
    if (name === 'audioN10nVolume') this.#tellVolume()
  }

  /** Turning the volume up from off turns the sounds on, and turning it down to 0 turns them off. */
  #switchSounds(given: unknown) {
    const isZero = given === '0' || (typeof given === 'number' && given < 0.001)
    const current = this.audioN10nVolume
    const isLouder = typeof current === 'number' && Number(toNumber(given)) > current
    if (!this.useAudioN10ns && isLouder) this.useAudioN10ns = true
    else if (this.useAudioN10ns && isZero) this.useAudioN10ns = false
  }

  #tellVolume() {
    this.audioN10nVolume$.next(this.audioN10nVolume as number)
  }

  #store(key: string, value: unknown) {
    this.#needs.authCacheService
      .setItem(key, value)
      .catch((err) => logger.warn({ err }, `The setting "${key}" could not be stored`))
  }

  async #load() {
    try {
      moveOldSettings(this.#needs)
    } catch (err) {
      logger.warn({ err }, 'The settings of an earlier version could not be moved')
    }
    const stored = await Promise.all(
      SETTING_NAMES.map((name) => this.#needs.authCacheService.getItem(name).catch(() => null)),
    )
    SETTING_NAMES.forEach((name, index) => {
      // What the user has changed meanwhile counts more than what was stored before.
      if (!(name in this.#values)) this.#values[name] = restore(name, stored[index])
    })
    this.#store('previousAppVersion', CLIENT_VERSION)
    this.#tellVolume()
  }
}

export class AppSettingsProvider {
  readonly SERVICE_NAME = '$settings'

  $get = withServices(
    ['authCacheService', '$ngRedux', '$persistentCacheFactory'],
    (services) => new AppSettings(services),
  )
}

declare module '~/platform/services' {
  interface Services {
    $settings: AppSettings
  }
}
