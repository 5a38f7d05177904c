/** How far the watch of the device's position has come. Stored on the device: the texts must stay. */
export const GpsStatus = {
  NOT_SUPPORTED: 'NOT_SUPPORTED',
  REQUESTING: 'REQUESTING',
  /** A single reading was taken. */
  SUCCESS: 'SUCCESS',
  WATCHING: 'WATCHING',
  /** The last attempt failed, and the watch goes on. */
  WATCHING_ERROR: 'WATCHING_ERROR',
  /** The watch failed and is over. */
  ERROR: 'ERROR',
  STOPPED: 'STOPPED',
} as const
export type GpsStatus = (typeof GpsStatus)[keyof typeof GpsStatus]

/** What the device found, copied: the platform's own record has no members that could be stored. */
export interface PositionReading {
  /** In ms since the epoch, on some platforms with a fraction. */
  timestamp: number
  coords: {
    latitude: number
    longitude: number
    accuracy: number
    altitude?: number | null
    altitudeAccuracy?: number | null
    heading?: number | null
    speed?: number | null
  }
}
