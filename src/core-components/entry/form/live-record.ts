import { useEffect, useState } from 'react'
import { catchError, EMPTY, firstValueFrom, merge, of, switchMap, takeUntil } from 'rxjs'
import { getId } from '~/core-utilities/links'
import { putAway$ } from '~/core-utilities/page-life'
import { followEdit } from '~/core-utilities/running-edits'
import { readRecord } from '~/domain/rest/read-record'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'

/**
 * Keeps the model of a dialog as its record is on the server, by the collection and the id. Without a
 * collection it stays as it was given.
 */
export function useLiveRecord<Model>(shown: Model | null, collection?: string) {
  const id = getId(shown)
  const [record, setRecord] = useState<Model | null>()
  const [isReading, setIsReading] = useState(false)

  useEffect(() => {
    if (!collection || !id) return
    const following = merge(of(null), buildInstanceSyncNotifier(collection)(id))
      .pipe(switchMap(() => readRecord<Model>(collection, id).pipe(catchError(() => EMPTY))))
      .subscribe(setRecord)
    return () => {
      following.unsubscribe()
      setRecord(undefined)
    }
  }, [collection, id])

  const complete = (read?: Model | null) => (read ? { ...shown, ...read } : shown)
  async function refresh() {
    if (!collection || !id) return null
    setIsReading(true)
    try {
      const reading = firstValueFrom(readRecord<Model>(collection, id).pipe(takeUntil(putAway$)))
      // The member has pressed Save, and may leave the dialog to it.
      const read = await followEdit({ id, collection }, reading)
      setRecord(read)
      return complete(read)
    } catch {
      // The save fails for the same reason, and says so; or it can't wait.
      return null
    } finally {
      setIsReading(false)
    }
  }
  return { model: complete(record), isGone: record === null, isReading, refresh }
}
