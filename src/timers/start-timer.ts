import { getCollection, getId } from '~/core-utilities/links'
import { serverNow } from '~/core-utilities/server-time'
import { type ActiveTimer, isRunning, type StartTimerPayload } from './active-timer'
import { queueIdGenerator } from './store/actions'

/** Starts the timer of a task, or goes on with the one that is paused; null while it runs. */
export function buildStartTimerPayload(
  task: { name?: string | null },
  parentName: string | null | undefined,
  timer?: Pick<ActiveTimer, 'id' | 'requestId' | 'startedAt'> | null,
): StartTimerPayload | null {
  if (timer && isRunning(timer)) return null
  return {
    targetCollection: getCollection(task) ?? undefined,
    targetId: getId(task) ?? undefined,
    targetName: task.name ?? '',
    parentName: parentName ?? '',
    startedAt: serverNow(),
    ...(timer ? { id: timer.id, requestId: timer.requestId } : { requestId: queueIdGenerator() }),
  }
}
