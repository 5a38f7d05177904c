import { asyncScheduler, catchError, filter, merge, pairwise, switchMap, throttleTime } from 'rxjs'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { buildPolling$ } from '~/core-utilities/streams/polling'
import { buildParentChannelSyncNotifier } from '~/domain/sync-notifiers'
import { logger } from '~/requirements/logger'
import type { SyncNotifier } from '~/state/syncing/watch-server'
import { TaskType } from '~/tasks/task-type'

const UPLOAD_WINDOW = 10_000
const POLL_INTERVAL = 30_000
const POLL_COUNT = 10

/**
 * Tells when what a task asks for may have changed. An upload that has left the device is counted some
 * time later, so the list is asked for again for a while.
 */
export function buildSyncNotifier(
  collection: string,
  channel: string,
  taskType: TaskType,
): SyncNotifier {
  const message = `req syncNotifier TT=${taskType}`
  const changes = buildParentChannelSyncNotifier(collection, channel, message)
  if (taskType === TaskType.TEMPLATE) return changes
  return (parentId, store, dependencies, onBegin) => {
    const finishedUploads$ = dependencies.PersistentUploaderService.size$().pipe(
      pairwise(),
      filter(([before, after]) => after < before),
      throttleTime(UPLOAD_WINDOW, asyncScheduler, { leading: false, trailing: true }),
    )
    return merge(
      changes(parentId, store, dependencies, onBegin).pipe(
        catchError(epicErrorHandler<null>(logger, message)),
      ),
      finishedUploads$,
    ).pipe(switchMap(() => buildPolling$(POLL_INTERVAL, POLL_COUNT)))
  }
}
