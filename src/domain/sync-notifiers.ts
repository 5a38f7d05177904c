import angular from 'angular'
import {
  auditTime,
  catchError,
  debounceTime,
  defer,
  delay,
  filter,
  type MonoTypeOperatorFunction,
  map,
  merge,
  noop,
  type Observable,
  share,
  switchMap,
  tap,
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

/** Within this time, in ms, the signals of one change have come. */
const ONE_CHANGE = 200

const logger = buildLogger('sync-notifiers')

const dependencies = {} as Pick<Services, 'FirebaseUtil'>

export const injector = buildInjector(dependencies, ['FirebaseUtil'])

/**
 * Gives a stream of signals that the server's data behind a list or record has changed. The state at
 * the start is no signal: `onBegin` hears that it is there. What was read before may have changed.
 */
export type SyncNotifier = (
  id: string,
  store?: unknown,
  dependencies?: unknown,
  onBegin?: () => void,
) => Observable<null>

const buildNotifier =
  (
    getPath: (id: string) => string,
    getLogName: (id: string) => string,
    settle: MonoTypeOperatorFunction<null> = delay(SETTLE_TIME),
  ): SyncNotifier =>
  (id, _store, _dependencies, onBegin = noop) =>
    defer(() => {
      const channel = dependencies.FirebaseUtil.firebaseRef(getPath(id))
      // Who is refused the channel has lost the record, too, and only asking for it tells so.
      return channel.observe('value').pipe(tap({ error: onBegin }))
    }).pipe(
      filter((_value, index) => {
        if (index === 0) onBegin()
        return index > 0
      }),
      map(() => null),
      share(),
      settle,
      catchError(errorHandler<null, null>(logger, getLogName(id), null)),
    )

const channelOf = (collection: string, name: string) => (id: string) =>
  `${collection}-meta/${id}/channels/${name}`

export const buildUserChannelSyncNotifier = (
  channelName: string,
  logMessage = `${channelName} syncNotifier`,
) =>
  buildNotifier(
    () => {
      const userId = getSignedInUserId()
      if (!userId) throw new Error('No member is signed in')
      return channelOf('users', channelName)(userId)
    },
    () => logMessage,
  )

export const buildParentChannelSyncNotifier = (
  channelCollection: string,
  channelName: string,
  logMessage = `${channelName} syncNotifier`,
) => buildNotifier(channelOf(channelCollection, channelName), () => logMessage)

export const buildInstanceSyncNotifier = (collection: string, logMessage?: string) =>
  buildNotifier(
    channelOf(collection, 'data'),
    (id) => logMessage ?? `${collection}/${id} syncNotifier`,
  )

/** The signals of several channels; a change that more than one of them tells of is signalled once. */
export const mergeSignals = (...signals: Observable<null>[]) =>
  merge(...signals).pipe(auditTime(ONE_CHANGE))

/** For what people wait for: it signals at once, and again when the change is sure to show. */
export const buildLiveSyncNotifier = (
  channelCollection: string,
  channelName: string,
  logMessage: string,
) =>
  buildNotifier(
    channelOf(channelCollection, channelName),
    () => logMessage,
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
  return (...given) =>
    notifier(...given).pipe(switchMap(() => buildPolling$(pollInterval, pollCount)))
}

export const syncNotifiersModule = angular
  .module('sync-notifiers', ['AngularFire.util'])
  .run(injector).name
