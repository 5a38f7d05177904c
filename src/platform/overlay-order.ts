import { releaseHeldKeys } from './dialogs/held-keys'

/**
 * One order over everything that opens above the page: dialogs of both screen layers, popups, menus
 * and popovers. The newest one lies on top, and it alone answers Escape and the phone's back button.
 */
interface Overlay {
  /** Escape or the back button, while this overlay is on top. */
  onDismiss?: (cause: 'escape' | 'back-button') => void
  /** Another overlay has opened above this one, or has closed again. */
  onCover?: () => void
}

export interface OpenOverlay {
  zIndex: number
  isOnTop(): boolean
  close(): void
}

const LOWEST_Z_INDEX = 1000
const Z_INDEX_STEP = 10

const open: (Overlay & { zIndex: number })[] = []

const dismissTop = (cause: 'escape' | 'back-button') => (event: Event) => {
  const top = open.at(-1)
  if (!top) return
  event.preventDefault()
  event.stopImmediatePropagation()
  top.onDismiss?.(cause)
}

const onEscape = dismissTop('escape')
const onKeyDown = (event: KeyboardEvent) => {
  if (event.key === 'Escape' && !event.isComposing) onEscape(event)
}
const onBackButton = dismissTop('back-button')

function listen() {
  // On the way down, so that no control below an overlay acts on the same key.
  document.addEventListener('keydown', onKeyDown, true)
  document.addEventListener('backbutton', onBackButton, true)
}

function unlisten() {
  document.removeEventListener('keydown', onKeyDown, true)
  document.removeEventListener('backbutton', onBackButton, true)
}

export function openOverlay(overlay: Overlay = {}): OpenOverlay {
  const entry = { ...overlay, zIndex: (open.at(-1)?.zIndex ?? LOWEST_Z_INDEX) + Z_INDEX_STEP }
  const covered = open.at(-1)
  if (!covered) listen()
  open.push(entry)
  releaseHeldKeys()
  covered?.onCover?.()
  return {
    zIndex: entry.zIndex,
    isOnTop: () => open.at(-1) === entry,
    close() {
      const index = open.indexOf(entry)
      if (index < 0) return
      open.splice(index, 1)
      releaseHeldKeys()
      if (!open.length) unlisten()
      open.at(-1)?.onCover?.()
    },
  }
}

export const hasOpenOverlay = () => open.length > 0
