import { defer, filter, fromEvent, map, NEVER, startWith } from 'rxjs'
import { isPhoneBuild } from './build-target'

/**
 * Calls back whenever the page may be about to go for good: a phone ends a hidden app without
 * another word, and a browser tells a closing page only this.
 */
export function onPageHide(callback: () => void) {
  const onVisibilityChange = () => {
    if (document.visibilityState === 'hidden') callback()
  }
  document.addEventListener('visibilitychange', onVisibilityChange)
  window.addEventListener('pagehide', callback)
}

/** Whether the member can see the page: now, and at each change. */
export const inView$ = defer(() =>
  fromEvent(document, 'visibilitychange').pipe(
    startWith(null),
    map(() => document.visibilityState === 'visible'),
  ),
)

/** Whoever saves waits for nothing more then: a phone may end the app in the background. */
export const putAway$ = defer(() =>
  isPhoneBuild() ? inView$.pipe(filter((isInView) => !isInView)) : NEVER,
)
