/*
 * Carries out the side effects of one observed record. A start reads the device's copy, shows what
 * is held and loads the whole record if no version is known; from the same start a second epic
 * watches the server and refreshes by version until the record is destroyed. Results go back to
 * the slice as actions with the record's id, and later refreshes read that slice from the store.
 * Writing the device's copy and deleting join in only where the options ask for them.
 */
import {
  catchError,
  concat,
  EMPTY,
  filter,
  map,
  merge,
  mergeMap,
  type Observable,
  of,
  switchMap,
  takeUntil,
} from 'rxjs'
import { isRecoverable } from '~/core-utilities/failures'
import { isRecord } from '~/core-utilities/is-record'
import { ownChange$ } from '~/core-utilities/own-changes'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { ofType, type ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { Epic } from '~/state/epics/epic'
import { sendWithRetries } from '~/state/syncing/back-off'
import { answerDeletions } from '~/state/syncing/deletion'
import { buildCacheReader, getCachedItem, writeToCache } from '~/state/syncing/device-cache'
import { watchServer } from '~/state/syncing/watch-server'
import { whenServerIsBack } from '~/state/syncing/when-server-is-back'
import { type ItemParts, type ItemSlice, requestItem, requestSync } from './item-requests'
import type { InitItemAction, ItemMarks } from './item-state'

const onDestroyItem = (
  { actions }: ItemParts,
  action$: Observable<ReduxAction>,
  { payload }: InitItemAction<ItemMarks>,
) =>
  action$.pipe(
    ofType(actions.destroyItem),
    filter(({ meta }) => meta?.id === payload.id),
  )

/**
 * Only `item` is checked; a stored value without a record there is not taken as a slice.
 */
const isItemSlice = (value: unknown): value is ItemSlice =>
  isRecord<Partial<ItemSlice>>(value) && isRecord(value.item)

/** A cached slice without what requests of the last run left behind. */
const reviveSlice = ({ item, isDeleting, ...cached }: ItemSlice): ItemSlice => ({
  ...cached,
  mode: ViewMode.SUCCESS,
  err: null,
  item: isDeleting ? { ...item, isDeleting: false } : item,
  ...(isDeleting !== undefined && { isDeleting: false }),
})

/** The device's copy of a record that starts, or null. */
const buildCopyReader = ({ options: { cacheOptions, logger } }: ItemParts) =>
  buildCacheReader(logger, ({ payload }: InitItemAction<ItemMarks>) =>
    payload.existingItem || !cacheOptions
      ? of(null)
      : getCachedItem(cacheOptions, cacheOptions.getKey(payload.id), isItemSlice),
  )

type CopyReader = ReturnType<typeof buildCopyReader>

/** Shows what the client already holds of a record, and loads it where that has no version. */
const buildOnInitItem = (parts: ItemParts, readCopy: CopyReader): Epic => {
  const { actions, options } = parts
  return (action$, store) =>
    action$.pipe(
      ofType(actions.initItem),
      switchMap((init) =>
        readCopy(init).pipe(
          takeUntil(onDestroyItem(parts, action$, init)),
          map((cached) => ({ cached, ...init.payload })),
        ),
      ),
      mergeMap(({ cached, id, existingItem, listedItem }) => {
        // `concat` gives out these actions before it subscribes to the request, so a held copy is
        // in the slice before an answer can arrive.
        const shown: ReduxAction[] = []
        if (cached) shown.push(actions.hydrateState(reviveSlice(cached), { id }))
        // Without its version: the server may tell more of a record by itself than in a list.
        else if (listedItem)
          shown.push(actions.loadItemSuccess({ item: { ...listedItem, ETag: undefined } }, { id }))
        // The version decides which epic asks the server. With a cached ETag 'v0' nothing is sent
        // here, and the watching epic asks whether 'v0' has changed; without one the whole record
        // is requested here. A listed item does not count as known.
        const isKnown = Boolean((cached?.item ?? existingItem)?.ETag)
        // The end of the record stops the reading above but not this request; the reducer drops a
        // late answer by its id.
        return concat(shown, isKnown ? EMPTY : requestItem(parts, { action$, store }, id))
      }),
      catchError(epicErrorHandler(options.logger, 'onInitItem')),
    )
}

/**
 * Brings a record up to date when its watch begins, whenever the server says that it may have changed, and
 * at once after a change of the member's own.
 */
const buildOnSyncItem = (parts: ItemParts, readCopy: CopyReader): Epic => {
  const { actions, options } = parts
  return (action$, store, dependencies) => {
    // Read anew at each signal, so a refresh carries the version of the last answer and not the
    // one held when the watch began.
    const getSlice = () => options.getState(store.getState())
    // Without a version `requestSync` would ask for the whole record, which the start does
    // already, so own changes are passed over until one is held.
    const isHeld = () => Boolean(getSlice().item?.ETag)
    // `takeUntil` stands after the last inner `switchMap`, so that the end of the record also
    // drops a refresh under way, and not just the watch.
    return action$.pipe(
      ofType(actions.initItem),
      switchMap((init) =>
        readCopy(init).pipe(
          switchMap(() =>
            merge(
              watchServer({
                notify: (onBegin) =>
                  options.syncNotifier(init.payload.id, store, dependencies, onBegin),
                isHeld,
                throttle: options.syncNotifierThrottle,
              }),
              ownChange$.pipe(filter(isHeld)),
            ),
          ),
          switchMap(() => requestSync(parts, { action$, store }, getSlice())),
          takeUntil(onDestroyItem(parts, action$, init)),
        ),
      ),
      catchError(epicErrorHandler(options.logger, 'onSyncItem')),
    )
  }
}

/** A record that waits for a network is asked for when the server answers. */
const buildOnServerBack = (parts: ItemParts): Epic => {
  const { getState, isOnline$, logger } = parts.options
  return (action$, store) =>
    whenServerIsBack(action$, { isOnline$, getSlice: () => getState(store.getState()) }).pipe(
      switchMap((slice) => requestSync(parts, { action$, store }, slice)),
      catchError(epicErrorHandler(logger, 'onServerBack')),
    )
}

/** Keeps the device's copy of the record. */
const buildOnItemUpdate = ({ actions, options }: ItemParts): Epic => {
  const { logger } = options
  // The cast relies on the constructor, which adds this epic only where `cacheOptions` is set.
  const cacheOptions = options.cacheOptions as NonNullable<typeof options.cacheOptions>
  return (action$, store) =>
    writeToCache({
      change$: action$.pipe(ofType(actions.loadItemSuccess, actions.syncItemSuccess)),
      options: cacheOptions,
      logger,
      failure: 'Failed to write state to cache',
      // Looks at the slice when it is called, not at the action: a record that has ended or is
      // loading gives null. A slice in an error mode is kept as well, as `reviveSlice` sets it
      // back to SUCCESS when it is read.
      getEntry: () => {
        const slice = options.getState(store.getState())
        return slice.init && slice.id && slice.mode !== ViewMode.LOADING
          ? { key: cacheOptions.getKey(slice.id), slice }
          : null
      },
    }).pipe(catchError(epicErrorHandler(logger, 'onItemUpdate')))
}

const buildOnDeleteItem =
  ({ actions, options }: ItemParts): Epic =>
  (action$, store) =>
    answerDeletions(action$, {
      deleteItem: actions.deleteItem,
      getId: ({ meta }) => meta?.id ?? undefined,
      send: (id) =>
        sendWithRetries(() => options.deleteFactory.sendRequest({ id }, store.getState()), {
          logger: options.logger,
          name: 'requestDeleteItem',
          mayPass: isRecoverable,
        }),
      // The success comes first, so that it can be reacted to while the slice still holds the
      // record; `destroyItem` then resets the slice and ends the watch.
      onSuccess: (_id, { meta }) =>
        of(actions.deleteItemSuccess({}, meta), actions.destroyItem({}, meta)),
      onError: (_id, failure, { meta }) => actions.deleteItemError(failure, meta),
    }).pipe(catchError(epicErrorHandler(options.logger, 'onDeleteItem')))

/** All side effects of one observed record. Features add epics of their own. */
export class ReduxItemEpics extends AbstractEpics {
  constructor(parts: ItemParts) {
    super(parts.options)
    const readCopy = buildCopyReader(parts)
    this.addEpics([buildOnInitItem(parts, readCopy), buildOnSyncItem(parts, readCopy)])
    if (parts.options.cacheOptions) this.addEpic(buildOnItemUpdate(parts))
    if (parts.options.useDelete) this.addEpic(buildOnDeleteItem(parts))
    this.addEpic(buildOnServerBack(parts))
  }
}
