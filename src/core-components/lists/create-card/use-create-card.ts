import { useState } from 'react'
import { ViewMode } from '~/core-components/enums'

const LOADED: readonly ViewMode[] = [ViewMode.SUCCESS, ViewMode.NO_DATA]

/**
 * When a list has its create card: once it has loaded, until it loads anew, and for as long as the form is
 * open. If the card went when a further page loads or fails, all others would move. The list takes the mode
 * that this gives, and the card the handler.
 */
export function useCreateCard(listMode: ViewMode) {
  const [isOpen, onToggle] = useState(false)
  const [hasLoaded, setHasLoaded] = useState(false)
  const isShown = LOADED.includes(listMode) || (hasLoaded && listMode !== ViewMode.LOADING)
  if (isShown !== hasLoaded) setHasLoaded(isShown)
  return {
    hasCreateCard: isOpen || isShown,
    // A list that loads anew would draw no row, and so no form.
    mode: isOpen && listMode === ViewMode.LOADING ? ViewMode.LOADING_MORE : listMode,
    onToggle,
  }
}
