import { useContext, useEffect } from 'react'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { PresenceContext } from '~/platform/pages/page-presence'
import { useLatest } from './use-latest'

/** Tells the app whether a component holds something that would be lost with it, and keeps its page for it. */
export function useBegunWork(isBegun: boolean) {
  const latest = useLatest(isBegun)
  const page = useContext(PresenceContext)
  useEffect(() => {
    const isSo = () => latest.current
    const endings = [addWorkPlace(isSo), page.keepWhile(isSo)]
    return () => {
      for (const end of endings) end()
    }
  }, [latest, page])
}
