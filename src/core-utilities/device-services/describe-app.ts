import { CLIENT_VERSION } from '~/core-utilities/constants'
import { getBuildAwareDeviceType, getDeviceVersion, getUserAgent } from './device'

/** Which version of the app runs, and on what device, as the server records it. */
export const describeApp = () => ({
  device: getBuildAwareDeviceType(),
  deviceVersion: getDeviceVersion(),
  clientVersion: CLIENT_VERSION,
  ua: getUserAgent(),
})
