/*
 * Gathers what the app may ask of its device into two services. The first joins the queries of
 * `./device`, the cleaners of file names and the state of the network, and adds the camera
 * functions only where the phone bridge is present. The second copies the first and adds the
 * reading of the position, which needs `$ngRedux` and `$injector`.
 */
import { sanitizeFileName, sanitizeFilePath } from '~/core-utilities/file-names'
import { CONNECTION_TYPES, PHONE_EVENTS, phoneBridge } from '~/platform/phone-bridge'
import { injectable } from '~/platform/services'
import { buildGetCurrentPosition, type PositionPayload } from './current-position'
import * as device from './device'
import { buildPhoneCapture, type PhoneCapture } from './phone-capture'

/**
 * The browser is asked only where the bridge gives null or undefined: a `false` from the bridge
 * stands.
 */
const isOnline = () => phoneBridge.network?.isOnline ?? navigator.onLine

/**
 * Only 2G counts as slow. An unknown or missing type gives true, while being offline or an error
 * gives false.
 */
const buildIsHighSpeed = injectable(['$log'], ($log) => () => {
  if (!isOnline()) return false
  try {
    const type = phoneBridge.network?.type
    $log.debug(`current connection: ${type}`)
    return type !== CONNECTION_TYPES.CELL_2G
  } catch (error) {
    $log.error('received error retrieving network:', error)
    return false
  }
})

/**
 * The returned function reads a variable that the two listeners keep up to date. They are never
 * removed, so this should run once, as it does when the service is built.
 */
function followForeground() {
  let isInForeground = true
  const set = (isNow: boolean) => () => {
    isInForeground = isNow
  }
  document.addEventListener(PHONE_EVENTS.PAUSE, set(false))
  document.addEventListener(PHONE_EVENTS.RESUME, set(true))
  return () => isInForeground
}

type DeviceQueries = Pick<
  typeof device,
  | 'DEVICE_TYPES'
  | 'GPS_OPTIONS'
  | 'isWebView'
  | 'supportsCamera'
  | 'supportsVideo'
  | 'supportsPickFile'
  | 'supportsDownload'
  | 'getDeviceType'
  | 'getBuildAwareDeviceType'
  | 'getDeviceVersion'
  | 'getUserAgent'
>

/** The phone's own services exist only inside the phone; a browser build lacks their members. */
interface DeviceImplementation extends DeviceQueries, Partial<PhoneCapture> {
  inForeground(): boolean
  isOnline(): boolean
  /** Whether the connection is fast enough for uploads. */
  isHighSpeed?(): boolean
  sanitizeFileName: typeof sanitizeFileName
  sanitizeFilePath: typeof sanitizeFilePath
}

declare module '~/platform/services' {
  interface Services {
    DeviceServicesImpl: DeviceImplementation
    DeviceServices: DeviceImplementation & { getCurrentPosition(): Promise<PositionPayload> }
  }
}

/**
 * Whether there is a bridge is read once, when the service is built. Without one, spreading
 * `false` adds nothing, and `inForeground` gives true at every call.
 */
export const buildDeviceServicesImpl = injectable(
  ['$log', '$settings', 'FirebaseUtil'],
  ($log, $settings, FirebaseUtil): DeviceImplementation => ({
    DEVICE_TYPES: device.DEVICE_TYPES,
    inForeground: phoneBridge.isPresent ? followForeground() : () => true,
    isOnline,
    sanitizeFileName,
    sanitizeFilePath,
    isWebView: device.platform.isWebView,
    supportsCamera: device.supportsCamera,
    supportsVideo: device.supportsVideo,
    supportsPickFile: device.supportsPickFile,
    supportsDownload: device.supportsDownload,
    getDeviceType: device.getDeviceType,
    getBuildAwareDeviceType: device.getBuildAwareDeviceType,
    getDeviceVersion: device.getDeviceVersion,
    getUserAgent: device.getUserAgent,
    ...(phoneBridge.isPresent && {
      isHighSpeed: buildIsHighSpeed($log),
      ...buildPhoneCapture($log, $settings, FirebaseUtil),
    }),
    GPS_OPTIONS: device.GPS_OPTIONS,
  }),
)

export const buildDeviceServices = injectable(
  ['DeviceServicesImpl', '$ngRedux', '$injector'],
  (implementation, $ngRedux, $injector) => ({
    ...implementation,
    getCurrentPosition: buildGetCurrentPosition($ngRedux, $injector),
  }),
)
