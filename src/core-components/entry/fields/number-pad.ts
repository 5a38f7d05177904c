import { platform } from '~/core-utilities/device-services/device'
import type { Constraints } from './field-types'

/** Which keys a phone shows for a number. The number pad of an iPhone has no minus sign. */
export const getNumberPad = ({ min, isDecimal }: Constraints) => {
  if (platform.isIOS() && !(typeof min === 'number' && min >= 0)) return undefined
  return isDecimal ? 'decimal' : 'numeric'
}
