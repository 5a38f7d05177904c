import { injectable } from '~/platform/services'

/** A file dropped beside its target would take the app's own place in the window. */
function refuse(event: DragEvent) {
  const { dataTransfer, target } = event
  const isTaken = event.defaultPrevented || (target as Element).matches?.('input[type=file]')
  if (isTaken || !dataTransfer?.types.includes('Files')) return
  event.preventDefault()
  dataTransfer.dropEffect = 'none'
}

/** The browser would offer a picture of the page as a new file: a slip of the mouse could hand it in. */
function keepPicture(event: DragEvent) {
  if (event.target instanceof HTMLImageElement) event.preventDefault()
}

/** A run block. */
export const refuseStrayDrops = injectable(['$window'], ($window) => {
  for (const name of ['dragover', 'drop'] as const) $window.addEventListener(name, refuse)
  $window.addEventListener('dragstart', keepPicture)
})
