/*
 * Answers what kind of device the app runs on and what it supports, from the build target, the UI
 * kit, the browser and the phone bridge. Apart from the constants, the answers are functions:
 * nothing is asked while the module loads, and each call looks anew.
 */
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import { phoneBridge } from '~/platform/phone-bridge'
import { isPlatform } from '~/platform/ui-kit'

export const DEVICE_TYPES = { ANDROID: 'android', IOS: 'ios', CHROME: 'chrome' } as const

type DeviceType = (typeof DEVICE_TYPES)[keyof typeof DEVICE_TYPES]

/** Times in ms: how long a request may take, and how old a cached position may be. */
export const GPS_OPTIONS = {
  HIGH: { timeout: 5000, maximumAge: 90_000, enableHighAccuracy: true },
  NORMAL: { timeout: 5000, maximumAge: 120_000, enableHighAccuracy: true },
  LOW: { timeout: 5000, maximumAge: 300_000, enableHighAccuracy: false },
  CACHED: { timeout: 60_000, maximumAge: 300_000, enableHighAccuracy: false },
} as const

export const isWebView = isPhoneBuild

export const platform = {
  isWebView,
  isIPad: () => isPlatform('ipad'),
  isIOS: () => isPlatform('ios'),
  isAndroid: () => isPlatform('android'),
  /** Whether the page also lies below the phone's status bar. */
  isFullScreen: false,
}

export const supportsCamera = () => Boolean(phoneBridge.camera)
/**
 * A recorder alone is not enough: without a camera this gives false.
 */
export const supportsVideo = () => supportsCamera() && Boolean(phoneBridge.videoRecorder)
export const supportsPickFile = () => true
export const supportsDownload = () => true
export const supportsImportExport = isWebBuild
export const gpsSupported = () => Boolean(navigator.geolocation)

export const getUserAgent = () => navigator.userAgent

/**
 * The order decides: the platform wins, so Chrome gives 'android' wherever `isAndroid` holds. A
 * phone build never gives 'chrome', and a desktop Firefox gives null.
 */
export function getDeviceType(): DeviceType | null {
  if (platform.isAndroid()) return DEVICE_TYPES.ANDROID
  if (platform.isIOS() || platform.isIPad()) return DEVICE_TYPES.IOS
  const isChrome = !isWebView() && getUserAgent().toLowerCase().includes('chrome')
  return isChrome ? DEVICE_TYPES.CHROME : null
}

export const getBuildAwareDeviceType = () => (isWebBuild() ? 'browser' : getDeviceType())

/**
 * Callers meet two kinds of nothing: the empty text in a web build, and undefined where the bridge
 * has no device.
 */
export const getDeviceVersion = () => (isWebBuild() ? '' : phoneBridge.device?.version)
