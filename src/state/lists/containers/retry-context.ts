import { createContext, useContext } from 'react'

/** How the nearest list container loads again what has failed; null where none stands around. */
export const RetryLoadContext = createContext<(() => void) | null>(null)

/** For whatever says that the list could not load: its one next step. */
export function useRetryLoad() {
  const retry = useContext(RetryLoadContext)
  return retry ? { showRetry: true, onClickRetry: () => retry() } : {}
}
