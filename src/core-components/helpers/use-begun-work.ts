import { useEffect } from 'react'
import { addWorkPlace } from '~/core-utilities/begun-work'
import { useLatest } from './use-latest'

/** Tells the app whether a component holds something that would be lost with it. */
export function useBegunWork(isBegun: boolean) {
  const latest = useLatest(isBegun)
  useEffect(() => addWorkPlace(() => latest.current), [latest])
}
