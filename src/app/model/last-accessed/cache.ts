/*
 * Writes the last accessed lists to the device when they change and reads them back at sign-in.
 * Saving takes the current state rather than the payload of the action that set it off, so one
 * write can cover several changes. The stored user id ties both halves together: lists are
 * restored only to the member they were saved for.
 */
import { catchError, delay, distinctUntilChanged, filter, map, mergeMap, tap } from 'rxjs'
import { buildLogger } from '~/app/model/logger'
import type { UserPrefsState } from '~/app/model/model-state'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { storage } from '~/core-utilities/storage'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { throttleEnds } from '~/core-utilities/streams/throttle-ends'
import { ofType } from '~/state/action'
import type { Epic } from '~/state/epics/epic'
import { firebaseAuthSuccess } from '~/state/session-actions'
import {
  addToLastAccessedAssets,
  addToLastAccessedOrganizations,
  addToLastAccessedProjects,
  initLastAccessedAssets,
  initLastAccessedOrganizations,
  initLastAccessedProjects,
  removeFromLastAccessedAssets,
  removeFromLastAccessedOrganizations,
  removeFromLastAccessedProjects,
} from './actions'
import { getValidCache, getValidOrgCache } from './lists'
import { rememberTabPlace } from './tab-place'

const logger = buildLogger('epics')

const USER_PREFS_CACHE = 'REDUX_userPrefs'
const CACHE_THROTTLE = 100

/**
 * What storage returns may be damaged, so the lists stay unknown until getValidOrgCache and
 * getValidCache have checked them.
 */
type Cached = { userId: string } & { [Name in keyof UserPrefsState]?: unknown }

/** Keeps the lists on the device, for the next start. */
export const onLastAccessedChanged: Epic = (action$, store) =>
  action$.pipe(
    ofType(
      addToLastAccessedOrganizations,
      addToLastAccessedProjects,
      addToLastAccessedAssets,
      removeFromLastAccessedOrganizations,
      removeFromLastAccessedProjects,
      removeFromLastAccessedAssets,
    ),
    throttleEnds(CACHE_THROTTLE),
    // Changes seldom come alone.
    delay(CACHE_THROTTLE / 10),
    tap(() => {
      const userId = getSignedInUserId()
      // With nobody signed in nothing is written, so the stored lists keep their owner.
      if (!userId) return
      // Read here, after the throttle and the delay of 100 / 10 = 10 ms, the state also holds
      // changes made in the meantime.
      storage.set(USER_PREFS_CACHE, { ...store.getState().userPrefs, userId })
      rememberTabPlace(store.getState(), userId)
    }),
    filter(noActionsEmitted),
    catchError(epicErrorHandler(logger, 'onLastAccessedChanged')),
  )

/** Brings the member's lists back when they sign in, or none. */
export const onLoginHydrateUserPrefs: Epic = (action$) =>
  action$.pipe(
    ofType(firebaseAuthSuccess),
    map(({ payload }) => payload.userId),
    filter((userId) => userId !== null),
    distinctUntilChanged(),
    mergeMap((userId) => {
      const found = storage.get<Cached>(USER_PREFS_CACHE)
      // Lists left by u2 count as none when u1 signs in: the three actions then carry [], {} and
      // {}, which also clears what the state held before.
      const cached = found?.userId === userId ? found : null
      return [
        initLastAccessedOrganizations(getValidOrgCache(cached?.lastAccessedOrganizations)),
        initLastAccessedProjects(getValidCache(cached?.lastAccessedProjects)),
        initLastAccessedAssets(getValidCache(cached?.lastAccessedAssets)),
      ]
    }),
    catchError(epicErrorHandler(logger, 'onLoginHydrateUserPrefs')),
  )
