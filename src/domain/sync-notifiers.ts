import angular from 'angular'
import {
  catchError,
  debounceTime,
  defer,
  delay,
  filter,
  type MonoTypeOperatorFunction,
  map,
  merge,
  type Observable,
  share,
  switchMap,
} from 'rxjs'
import { buildInjector } from '~/core-utilities/injector'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import {
  BASE_SYNC_OPTIONS,
  buildPolling$,
  type PollingOptions,
} from '~/core-utilities/streams/polling'
import type { Services } from '~/platform/services'
import { buildLogger } from './logger'

/** Synchronising at once after a change does not show the change reliably. */
const SETTLE_TIME = 2500

const logger = buildLogger('sync-notifiers')

const dependencies = {} as Pick<Services, 'FirebaseUtil'>

export const injector = buildInjector(dependencies, ['FirebaseUtil'])

/** Gives a stream of signals that the server's data behind a list or record has changed. */
export type SyncNotifier = (id: string) => Observable<null>

/** A first value that takes longer had to wait for the network, in ms. */
const PROMPT = 1000

/**
 * The value present at the start is no change. One that had to wait may be: what it belongs to was
 * perhaps loaded before.
 */
const watchChannel = (
  getPath: () => string,
  logName: string,
  settle: MonoTypeOperatorFunction<null> = delay(SETTLE_TIME),
) =>
  defer(() => {
    const start = Date.now()
    return defer(() => dependencies.FirebaseUtil.firebaseRef(getPath()).observe('value')).pipe(
      filter((_value, index) => index > 0 || Date.now() - start > PROMPT),
      map(() => null),
      share(),
      settle,
      catchError(errorHandler<null, null>(logger, logName, null)),
    )
  })

export const buildUserChannelSyncNotifier =
  (channelName: string, logMessage = `${channelName} syncNotifier`): SyncNotifier =>
  () =>
    watchChannel(() => {
      const userId = getSignedInUserId()
      if (!userId) throw new Error('No member is signed in')
      return `users-meta/${userId}/channels/${channelName}`
    }, logMessage)

export const buildParentChannelSyncNotifier =
  (
    channelCollection: string,
    channelName: string,
    logMessage = `${channelName} syncNotifier`,
  ): SyncNotifier =>
  (parentId) =>
    watchChannel(() => `${channelCollection}-meta/${parentId}/channels/${channelName}`, logMessage)

export const buildInstanceSyncNotifier =
  (collection: string, logMessage?: string): SyncNotifier =>
  (id) =>
    watchChannel(
      () => `${collection}-meta/${id}/channels/data`,
      logMessage ?? `${collection}/${id} syncNotifier`,
    )

/** For what people wait for: it signals at once, and again when the change is sure to show. */
export const buildLiveSyncNotifier =
  (channelCollection: string, channelName: string, logMessage: string): SyncNotifier =>
  (parentId) =>
    watchChannel(
      () => `${channelCollection}-meta/${parentId}/channels/${channelName}`,
      logMessage,
      (change$) => merge(change$, change$.pipe(debounceTime(SETTLE_TIME))),
    )

/** For what the server finishes some time after the change: each signal starts a series of them. */
export function buildPollingSyncNotifier(
  parentPath: string,
  childPath: string,
  options: Partial<PollingOptions> & { message?: string } = {},
): SyncNotifier {
  const { pollInterval, pollCount, message } = { ...BASE_SYNC_OPTIONS, ...options }
  const notifier = buildParentChannelSyncNotifier(parentPath, childPath, message)
  return (parentId) =>
    notifier(parentId).pipe(switchMap(() => buildPolling$(pollInterval, pollCount)))
}

export const syncNotifiersModule = angular
  .module('sync-notifiers', ['AngularFire.util'])
  .run(injector).name
