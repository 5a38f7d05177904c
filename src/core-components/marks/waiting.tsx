import { useSyncExternalStore } from 'react'
import { unstoredReason$ } from '~/core-utilities/storage'
import { getWaitingText } from '~/state/unsent/waiting-text'
import { Unsent } from './unsent'

const watch = (onChange: () => void) => {
  const watching = unstoredReason$.subscribe(onChange)
  return () => watching.unsubscribe()
}

/** A message key that tells whether this device holds what waits, and changes with that. */
export const useWaitingText = (getText: () => string) => useSyncExternalStore(watch, getText)

interface WaitingProps {
  /** Gives a message key. */
  getReason?(): string
  params?: object
}

/** Says that something is still to be sent, or why it does not move. */
export function Waiting({ getReason = getWaitingText, params }: WaitingProps) {
  return <Unsent message={useWaitingText(getReason)} params={params} />
}
