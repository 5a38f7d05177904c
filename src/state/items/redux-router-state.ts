import { catchError, filter, from, map, mergeMap, type Observable, switchMap } from 'rxjs'
import { isFinal, judgeFailure } from '~/core-utilities/failures'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import type { RouteParams, RouterState } from '~/platform/router-store'
import { ofType, type ReduxAction } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import type { EpicStore } from '~/state/epics/epic'
import { isInView, onEnterView } from '~/state/epics/view-changes'
import { isObjectLike, isText, requireOptions } from '~/state/syncing/options'
import { replaceObserved, SETTLE_TIME } from '~/state/syncing/replace-observed'
import type { ReduxItem } from './redux-item'
import { RouterStateError, stateLoadError } from './state-load-error'

export interface ReduxRouterStateOptions<Item> {
  /** The route parameter with the record's id. */
  idParam: string
  /** The route states that show the record. */
  stateNames: readonly string[]
  /** The message key for a record that cannot be loaded, or that is deleted while it is shown. */
  noDataMessage?: string
  /** Where the router goes then. */
  fallbackStateName?: string
  /** The same, where it depends on the record that was held until then. */
  findFallback?: (item: Item | null | undefined) => {
    fallback: string
    fallbackParams?: RouteParams
  }
  reduxItem: ReduxItem<Item>
  logger: Logger
}

export const validateOptions = <Item>({
  idParam,
  stateNames,
  logger,
}: ReduxRouterStateOptions<Item>) =>
  requireOptions('ReduxRouterState', [
    [isText(idParam), 'idParam'],
    [Array.isArray(stateNames), 'stateNames'],
    [isObjectLike(logger), 'logger'],
  ])

/** Lets a record follow the id in the route, and leaves the route when there is no record. */
export class ReduxRouterStateEpics<Item> extends AbstractEpics {
  constructor(private readonly options: ReduxRouterStateOptions<Item>) {
    super(options)
    this.addEpics([this.onEnterViewWatchParam, this.onLoadItemError])
  }

  getIdParam = ({ currentParams }: RouterState) =>
    currentParams[this.options.idParam] as string | undefined

  getExistingItem = ({ currentParams }: RouterState) =>
    currentParams.existingItem as Item | undefined

  isInViewForId = (router: RouterState, id?: string | null) =>
    isInView(router, this.options.stateNames) && this.getIdParam(router) === id

  /** Moving between the pages of one record keeps it; one that failed to load is tried again. */
  private onEnterViewWatchParam = (action$: Observable<ReduxAction>, store: EpicStore) => {
    const { reduxItem, stateNames } = this.options
    const { initItem, destroyItem } = reduxItem.actions
    const getSlice = () => reduxItem.options.getState(store.getState())
    return onEnterView(action$, stateNames).pipe(
      map(({ payload }) => this.getIdParam(payload)),
      filter((id): id is string => Boolean(id) && id !== getSlice().id),
      switchMap((id) => {
        const { init, id: heldId } = getSlice()
        const state = store.getState()
        const existingItem = this.getExistingItem(state.router)
        // The list that led here ends before the record begins.
        const listedItem = reduxItem.options.findInLists?.(state, id)
        return replaceObserved({
          destroy: init && heldId ? destroyItem({}, { id: heldId }) : null,
          init: initItem({ id, existingItem, ...(listedItem && { listedItem }) }),
          delay: SETTLE_TIME,
        })
      }),
      catchError(epicErrorHandler(this.logger, 'ReduxRouterStateEpics.onEnterViewWatchParam')),
    )
  }

  private onLoadItemError = (action$: Observable<ReduxAction>, store: EpicStore) => {
    const { noDataMessage, fallbackStateName, findFallback, reduxItem } = this.options
    const { loadItemError, deleteItemSuccess, destroyItem } = reduxItem.actions
    return action$.pipe(
      ofType(loadItemError, deleteItemSuccess),
      mergeMap(({ type, payload, meta }) => {
        const rootState = store.getState()
        const slice = reduxItem.options.getState(rootState)
        const isHeld = reduxItem.reducers.hasValidId(slice, { type, payload, meta })
        // The record that is held stays on screen until the server says that it has gone.
        const isLost = !('err' in payload) || isFinal(payload.err)
        if (isHeld && slice.item && !isLost) return []
        const err = {
          code: RouterStateError.NO_DATA,
          messageId: noDataMessage,
          isClosed: 'err' in payload && judgeFailure(payload.err) === 'not allowed',
          ...(findFallback?.(isHeld ? slice.item : null) ?? { fallback: fallbackStateName }),
        }
        return from([
          ...(this.isInViewForId(rootState.router, meta?.id) ? [stateLoadError({ err })] : []),
          ...(isHeld ? [destroyItem({}, meta)] : []),
        ])
      }),
      catchError(epicErrorHandler(this.logger, 'ReduxRouterStateEpics.onLoadItemError')),
    )
  }
}

/** Binds a record to the routes that show it. */
export class ReduxRouterState<Item> {
  readonly epics: ReduxRouterStateEpics<Item>

  constructor(readonly options: ReduxRouterStateOptions<Item>) {
    validateOptions(options)
    this.epics = new ReduxRouterStateEpics(options)
  }
}
