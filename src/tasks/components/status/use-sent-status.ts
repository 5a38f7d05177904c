import { useEffect, useSyncExternalStore } from 'react'
import { forgetStatus, getShownStatus, shownChange$ } from '~/tasks/send-status'

const watch = (onChange: () => void) => {
  const watching = shownChange$.subscribe(onChange)
  return () => watching.unsubscribe()
}

/** The status that a record is about to have, wherever on the screen it was sent from. */
export function useSentStatus(model: object | null | undefined, status: string | null) {
  const sent = useSyncExternalStore(watch, () => getShownStatus(model))
  useEffect(() => {
    if (model && sent?.status === status) forgetStatus(model, sent.status)
  }, [model, sent, status])
  return sent?.status === status ? null : sent
}
