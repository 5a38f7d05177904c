import { useContext, useEffect, useState } from 'react'
import { PresenceContext } from '~/platform/pages/page-presence'

/**
 * Alerts that come while the member looks at the home would push down what a finger aims at. They wait
 * until they are asked for, or the home is opened anew.
 */
export function useLateAlerts(isHomeShown: boolean, ids: readonly string[]) {
  const { isOnScreen$ } = useContext(PresenceContext)
  const [isOnScreen, setIsOnScreen] = useState(true)
  /** Those in their place; until the home is seen, all are. */
  const [placed, setPlaced] = useState<readonly string[] | null>(null)
  useEffect(() => {
    const watching = isOnScreen$.subscribe(setIsOnScreen)
    return () => watching.unsubscribe()
  }, [isOnScreen$])
  const isSeen = isOnScreen && isHomeShown
  useEffect(() => setPlaced((those) => (isSeen ? (those ?? ids) : null)), [isSeen, ids])
  return {
    placed,
    lateCount: placed ? ids.filter((id) => !placed.includes(id)).length : 0,
    placeAlerts: () => setPlaced(ids),
  }
}
