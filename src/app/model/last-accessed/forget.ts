/*
 * Takes deleted records out of the last accessed lists. The three epics come from one builder and
 * differ in the deletion they listen to and the action they answer with.
 */
import { catchError, map, withLatestFrom } from 'rxjs'
import { assetDeleted, organizationDeleted, projectDeleted } from '~/app/model/actions'
import { buildLogger } from '~/app/model/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { type ActionSource, ofType, type ReduxAction } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import {
  removeFromLastAccessedAssets,
  removeFromLastAccessedOrganizations,
  removeFromLastAccessedProjects,
} from './actions'
import { watchOrganizationId } from './remember'

const logger = buildLogger('epics')

/**
 * The orgId is that of the organization seen last, even if none is current now. A deletion that
 * comes before the first organization id is dropped by withLatestFrom.
 */
const buildOnDelete =
  (
    name: string,
    deleted: ActionSource<{ id: string }>,
    remove: (orgId: string, id: string) => ReduxAction,
  ): Epic =>
  (action$) =>
    action$.pipe(
      ofType(deleted),
      withLatestFrom(watchOrganizationId(action$)),
      map(([{ payload }, orgId]) => remove(orgId, payload.id)),
      catchError(epicErrorHandler(logger, name)),
    )

/**
 * There is one list of organizations, so no orgId is needed to find it.
 */
export const onDeleteOrganization = buildOnDelete(
  'onDeleteOrganization',
  organizationDeleted,
  (_orgId, id) => removeFromLastAccessedOrganizations(id),
)
export const onDeleteProject = buildOnDelete(
  'onDeleteProject',
  projectDeleted,
  removeFromLastAccessedProjects,
)
export const onDeleteAsset = buildOnDelete(
  'onDeleteAsset',
  assetDeleted,
  removeFromLastAccessedAssets,
)
