const [opening] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
let wasAskedFor = !opening || opening.type === 'navigate'

/**
 * Whether someone has asked for the address on show, by a link or by typing it. If not, the browser has
 * gone back to a page that somebody was on before, or cannot tell the one from the other.
 */
export const cameByLink = () => wasAskedFor

if ('navigation' in globalThis)
  navigation.addEventListener('navigate', ({ navigationType }) => {
    wasAskedFor = navigationType === 'push' || navigationType === 'replace'
  })
else
  globalThis.addEventListener?.('hashchange', () => {
    wasAskedFor = false
  })
