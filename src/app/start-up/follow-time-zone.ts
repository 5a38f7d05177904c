import { wouldLoseWork } from '~/core-utilities/fresh-page'

const getZone = () => Intl.DateTimeFormat().resolvedOptions().timeZone

/**
 * What a page has drawn says days and hours as they were where it was loaded. Whoever comes back to the
 * app elsewhere gets it anew, unless they are in the middle of something.
 */
export function followTimeZone() {
  const zone = getZone()
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'visible' && getZone() !== zone && !wouldLoseWork())
      location.reload()
  })
}
