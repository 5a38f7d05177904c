/*
 * Turns presence times into an avatar class and keeps it current by subscription while the
 * component is mounted.
 */
import { useEffect, useState } from 'react'
import {
  getPresenceClass,
  getPresenceState,
  observePresenceClass,
  type PresenceTimes,
} from '~/personnel/presence'

/** The dot that shows whether a user is there; nothing for anybody else. */
export function usePresenceClass(isUser: boolean, times?: PresenceTimes | null) {
  // Plain numbers as dependencies keep the subscription when a new record holds equal times.
  // Missing times become NaN, which React compares as equal to itself.
  const [lastOnline, lastSeen] = [Number(times?.lastOnline), Number(times?.lastSeen)]
  const [dot, setDot] = useState(() => getPresenceClass(getPresenceState({ lastOnline, lastSeen })))
  useEffect(() => {
    if (!isUser) return
    const following = observePresenceClass({ lastOnline, lastSeen }).subscribe(setDot)
    return () => following.unsubscribe()
  }, [isUser, lastOnline, lastSeen])
  return isUser ? dot : undefined
}
