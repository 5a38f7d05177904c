import { useEffect, useRef, useSyncExternalStore } from 'react'
import { getId } from '~/core-utilities/links'
import { useStoreContext } from '~/state/components/fuse'
import { isDecided } from '~/tasks/decided-status'
import { settleStatus } from '~/tasks/store/kept-statuses'
import { getKeptStatuses } from '~/tasks/store/selectors'

/** What was last chosen for a record, as long as this device keeps that. */
export function useKeptStatus(record?: object | null) {
  const { subscribe, getState } = useStoreContext()
  return useSyncExternalStore(subscribe, () => getKeptStatuses(getState())[getId(record) ?? ''])
}

/** The status that a record is about to have, wherever on the screen it was chosen. */
export function useSentStatus(record: object | null | undefined, status: string | null) {
  const { dispatch } = useStoreContext()
  const kept = useKeptStatus(record)
  const former = useRef(status)
  const isTaken = kept?.state === 'taken' || kept?.state === 'unheard'

  useEffect(() => {
    // What the record shows by now is newer than what was sent.
    if (isTaken && (status === kept.next || isDecided(former.current, status)))
      dispatch(settleStatus({ id: kept.id, next: kept.next }))
    if (!isTaken && kept?.state !== 'moving') former.current = status
  }, [dispatch, kept, isTaken, status])

  return kept && kept.state !== 'refused' && kept.next !== status ? kept : null
}
