import { useEffect, useState } from 'react'
import { map, of, switchMap, timer } from 'rxjs'
import { getOnline$ } from '~/state/server/online-stream'

/** In ms. What the device holds itself is there sooner. */
const PATIENCE = 1000

/** Whether something loads in vain, as the device has no network. */
export function useLostNetwork(isLoading: boolean) {
  const [isLost, setIsLost] = useState(false)
  useEffect(() => {
    if (!isLoading) return
    const subscription = getOnline$()
      .pipe(switchMap((isOnline) => (isOnline ? of(false) : timer(PATIENCE).pipe(map(() => true)))))
      .subscribe(setIsLost)
    return () => {
      subscription.unsubscribe()
      setIsLost(false)
    }
  }, [isLoading])
  return isLost
}
