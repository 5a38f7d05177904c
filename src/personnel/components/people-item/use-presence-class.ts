import { useEffect, useState } from 'react'
import { getLinkId } from '~/core-utilities/links'
import type { PeopleRecord } from '~/personnel/people-record'
import { getPresenceClass, getPresenceState, observePresenceClass } from '~/personnel/presence'

/** The dot that shows whether a user is there; nothing for anybody else. */
export function usePresenceClass(record?: PeopleRecord | null) {
  const isUser = Boolean(getLinkId(record, 'aliasFor') || getLinkId(record, 'user'))
  const { lastOnline, lastSeen } = record ?? {}
  const [dot, setDot] = useState(() => getPresenceClass(getPresenceState({ lastOnline, lastSeen })))
  useEffect(() => {
    if (!isUser) return
    const following = observePresenceClass({ lastOnline, lastSeen }).subscribe(setDot)
    return () => following.unsubscribe()
  }, [isUser, lastOnline, lastSeen])
  return isUser ? dot : undefined
}
