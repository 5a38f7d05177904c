import { useEffect, useState } from 'react'
import { catchError, EMPTY, firstValueFrom, map, merge, of, switchMap } from 'rxjs'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { getId } from '~/core-utilities/links'
import { apiUrl, getApiToken } from '~/core-utilities/rest-access'
import { followEdit } from '~/core-utilities/running-edits'
import { buildInstanceSyncNotifier } from '~/domain/sync-notifiers'
import { sendHttpRequest } from '~/platform/http-client'

/** In ms. Whoever saves waits no longer to hear what others have changed. */
const PATIENCE = 10_000

/** Null once it is gone. */
const readRecord = <Item>(collection: string, id: string) =>
  sendHttpRequest({
    method: 'GET',
    url: apiUrl(collection, id),
    headers: { Accept: 'application/json', Authorization: `Bearer ${getApiToken()}` },
    responseType: 'json',
    crossDomain: true,
    timeout: PATIENCE,
  }).pipe(
    map(({ response }) => (response as { item?: Item } | null)?.item ?? null),
    catchError((error) => {
      if (getErrorStatus(error) === 404) return of(null)
      throw error
    }),
  )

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
      const reading = firstValueFrom(readRecord<Model>(collection, id))
      // The member has pressed Save, and may leave the dialog to it.
      const read = await followEdit({ id, collection }, reading)
      setRecord(read)
      return complete(read)
    } catch {
      // The save fails for the same reason, and says so.
      return null
    } finally {
      setIsReading(false)
    }
  }
  return { model: complete(record), isGone: record === null, isReading, refresh }
}
