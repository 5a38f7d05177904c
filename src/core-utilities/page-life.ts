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
