import { useSyncExternalStore } from 'react'
import { getToday, today$ } from '~/core-utilities/dates/today'

function watch(onChange: () => void) {
  const watching = today$.subscribe(onChange)
  return () => watching.unsubscribe()
}

/** When the present day began. What asks for it is drawn anew on the next day. */
export const useToday = () => useSyncExternalStore(watch, getToday)
