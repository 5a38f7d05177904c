import { wouldLoseWork } from '~/core-utilities/fresh-page'
import { inView$ } from '~/core-utilities/page-life'

const getZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/**
 * What a page has drawn says days and hours as they were where it was loaded. Whoever comes back to the
 * app elsewhere gets it anew, unless they are in the middle of something.
 */
export function followTimeZone() {
  const zone = getZone()
  inView$.subscribe((isInView) => {
    if (isInView && getZone() !== zone && !wouldLoseWork()) location.reload()
  })
}
