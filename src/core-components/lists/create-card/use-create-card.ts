import { useState } from 'react'
import { ViewMode } from '~/core-components/enums'

const LOADED: readonly ViewMode[] = [ViewMode.SUCCESS, ViewMode.NO_DATA]

/**
 * When a list has its create card: once it has loaded, and for as long as the form is open, whatever
 * the list does meanwhile. The list takes the mode that this gives, and the card the handler.
 */
export function useCreateCard(listMode: ViewMode) {
  const [isOpen, onToggle] = useState(false)
  return {
    hasCreateCard: isOpen || LOADED.includes(listMode),
    // A list that loads anew would draw no row, and so no form.
    mode: isOpen && listMode === ViewMode.LOADING ? ViewMode.LOADING_MORE : listMode,
    onToggle,
  }
}
