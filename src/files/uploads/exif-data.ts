import { formatAs } from '~/core-utilities/dates'
import type { PositionPayload } from '~/core-utilities/device-services'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { Services } from '~/platform/services'

/** What a picture tells of its making. Degrees are signed and decimal, as the device gives them. */
interface ExifData {
  DateTimeOriginal: string
  /** In minutes, positive east of Greenwich. */
  TimeZoneOffset?: number
  GPSLatitude?: number
  GPSLongitude?: number
  GPSAccuracy?: number
  GPSAltitude?: number | null
  GPSAltitudeAccuracy?: number | null
  GPSImgDirection?: number | null
  GPSImgDirectionRef?: 'T'
  /** When the position was found, which may be long before. */
  GPSTimestamp?: number
}

export const describeMoment = (): ExifData => ({
  DateTimeOriginal: formatAs.photo(Date.now()),
})

function describePlace({ position }: PositionPayload): Partial<ExifData> {
  if (!position?.coords) return {}
  const { latitude, longitude, accuracy, altitude, altitudeAccuracy, heading } = position.coords
  return {
    TimeZoneOffset: -new Date().getTimezoneOffset(),
    GPSLatitude: latitude,
    GPSLongitude: longitude,
    GPSAccuracy: accuracy,
    GPSAltitude: altitude,
    GPSAltitudeAccuracy: altitudeAccuracy,
    GPSImgDirection: heading,
    GPSImgDirectionRef: 'T',
    GPSTimestamp: position.timestamp,
  }
}

/** Takes until a position is found, but never fails. */
export const buildGenerateExifData =
  ({ DeviceServices, $toast }: Pick<Services, 'DeviceServices' | '$toast'>) =>
  async (): Promise<{ metadata: ExifData }> => {
    const moment = describeMoment()
    try {
      return {
        metadata: { ...moment, ...describePlace(await DeviceServices.getCurrentPosition()) },
      }
    } catch (error) {
      $toast.showMessage('Failed to retrieve GPS data!', null, TOAST_TYPES.error)
      console.warn('Failed to retrieve GPS data', error)
      return { metadata: moment }
    }
  }
