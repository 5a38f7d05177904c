import {
  catchError,
  combineLatest,
  defer,
  distinctUntilChanged,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
} from 'rxjs'
import { getPermissionStreams } from '~/auth/permissions/component-permissions'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import { getDomainLink } from '~/domain/redux-utils'
import type { MessageKey } from '~/i18n/en'
import { isApprovableLocked, isWorkLocked } from '~/projects/locks'
import { logger } from '~/requirements/logger'
import { type FormRequirement, isAssetCollection } from '~/requirements/requirement-record'
import { watchTaskRoleData } from '~/tasks/task-rights'
import { TaskType } from '~/tasks/task-type'

type Requirement = FormRequirement | null

/** The message key of why nobody fills in the forms of finished work, but for those with a right of their own. */
export const WORK_LOCK = 'tasks.locked.message'

/** Whether the work around a form is finished, and the member is none who may change it all the same. */
function watchWorkLock(requirement: Requirement): Observable<boolean> {
  if (!requirement) return of(false)
  const isAsset = isAssetCollection(requirement.collection)
  const taskType = isAsset ? TaskType.ASSET : TaskType.PROJECT
  const streams = getPermissionStreams()
  const hasPermission = isAsset ? streams.hasAssetTaskPermission : streams.hasTaskPermission
  const permission = `${isAsset ? 'asset_' : ''}requirement_submission_edit_locked`
  return defer(() => getDomainLink(requirement, isAsset ? 'assetTask' : 'task')).pipe(
    switchMap((task) => (task ? watchTaskRoleData(streams, taskType, task) : of({}))),
    map((roleData) => isWorkLocked(taskType, roleData) && !hasPermission(roleData, permission)),
    // Offline, the task may not be on the device.
    catchError(errorHandler(logger, 'The rights on a form are not known')),
    startWith(false),
  )
}

/** Why the member can't fill in the form; nothing while that is not known. */
export const watchAnswerLock = (
  requirement$: Observable<Requirement>,
): Observable<MessageKey | undefined> => {
  const isWorkLocked$ = requirement$.pipe(
    distinctUntilChanged((one, other) => one?.id === other?.id),
    switchMap(watchWorkLock),
  )
  return combineLatest([requirement$, isWorkLocked$]).pipe(
    map(([requirement, isLocked]) => {
      if (isApprovableLocked(requirement)) return 'failure.approved.message'
      return isLocked ? WORK_LOCK : undefined
    }),
    distinctUntilChanged(),
  )
}
