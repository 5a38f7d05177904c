import { useSyncExternalStore } from 'react'
import { unstoredReason$ } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { getWaitingLabel } from '~/state/unsent/waiting-label'
import { Unsent } from './unsent'

const watch = (onChange: () => void) => {
  const watching = unstoredReason$.subscribe(onChange)
  return () => watching.unsubscribe()
}

/** Why this device lacks some of the unsent work: a message key, or undefined while it has all. */
export const useUnstoredReason = () => useSyncExternalStore(watch, () => currentOf(unstoredReason$))

interface WaitingProps {
  /** Gives a message key. */
  getReason?(): string
  params?: object
}

/** Says that something is still to be sent, or why it does not move. */
export function Waiting({ getReason = getWaitingLabel, params }: WaitingProps) {
  useUnstoredReason()
  return <Unsent message={getReason()} params={params} />
}
