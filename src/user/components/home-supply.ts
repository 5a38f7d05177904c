/*
 * Brings together what the home shows and what its controls do. The outer call makes the handlers
 * once, and the function it returns builds a stream that joins the list counts, filter options,
 * search words and alert ids with them. Handlers read the state at the moment of use and answer
 * with dispatched actions, whose effect comes back through the same state stream.
 */
import type { MouseEvent, TouchEvent } from 'react'
import {
  combineLatest,
  distinctUntilChanged,
  map,
  type Observable,
  type ObservedValueOf,
  take,
} from 'rxjs'
import { navToEntity } from '~/app/model/actions'
import type { RecordLink } from '~/core-utilities/links'
import { autoListOptions } from '~/priorities/components/pin-list-options'
import type { PinRecord } from '~/priorities/pin-record'
import { sweepList } from '~/priorities/store/actions'
import { autoList, getPinnedFilterData, pinnedList } from '~/priorities/store/lists'
import { reduxListExports } from '~/priorities/store/pin-export'
import { getPinnedPrioritiesList } from '~/priorities/store/selectors'
import type { ReduxAction } from '~/state/action'
import { retryFailed } from '~/state/lists/containers/create-redux-list'
import { buildFilterModalOptions$ } from '~/state/lists/containers/filtered-redux-list'
import type { RootState } from '~/state/root-state'
import { userTodoActions } from '~/todo-messages/store/user-todo-list'
import type { TodoMessage } from '~/todo-messages/todo-message'
import { buildHomeFilter } from './home-filter'
import { watchAlertIds, watchHomeLists } from './home-lists'
import { openPinMenu } from './pin-menu'

type Press = MouseEvent | TouchEvent

/** What the home shows, and what can be done there. */
export const supplyHome = (
  state$: Observable<RootState>,
  dispatch: (action: ReduxAction) => unknown,
) => {
  // Gives the work one state and then unsubscribes, so a handler acts once per call and not on
  // each later change.
  const withState = (work: (state: RootState) => void) => void state$.pipe(take(1)).subscribe(work)
  // Made outside the stream, so each emission carries the same functions and a new count does not
  // change them.
  const handlers = {
    ...buildHomeFilter(state$, dispatch),
    onClickSweep: () => dispatch(sweepList()),
    onClickRetry: () =>
      withState((state) => {
        // Both lists are judged by the same state, taken before the first retry.
        for (const list of [pinnedList, autoList]) retryFailed(list, state, dispatch)
      }),
    onClickExport: () =>
      withState((state) =>
        dispatch(
          reduxListExports.actions.showModal(getPinnedFilterData(getPinnedPrioritiesList(state))),
        ),
      ),
    // Needs both id and collection. An item without a target, or with half a link, is passed over.
    onClickItem(_event: unknown, item?: { target?: object }) {
      const { id, collection } = (item?.target ?? {}) as Partial<RecordLink>
      if (id && collection) dispatch(navToEntity({ id, collection }))
    },
    // Without a pin no menu opens.
    onItemContextMenu: (_event: Press, pin?: PinRecord) =>
      pin && withState((state) => openPinMenu(state, dispatch, pin)),
    onClickAction(event: MouseEvent, { id }: TodoMessage, actionId: string) {
      // Keeps the browser from its default for the click, so that pressing an answer does nothing
      // but choose it.
      event.preventDefault()
      dispatch(userTodoActions.selectAction({ id, actionId }))
    },
  }
  // Nothing comes out until all four streams have emitted once. After that a change in one of them
  // gives a new object, with the last values of the others.
  return () =>
    combineLatest([
      watchHomeLists(state$),
      buildFilterModalOptions$(state$, autoListOptions, autoList.options),
      state$.pipe(
        map((state) => autoList.options.getState(state).filter),
        distinctUntilChanged(),
      ),
      watchAlertIds(state$),
    ]).pipe(
      map(([lists, filterModalOptions, filter, alertIds]) => ({
        ...lists,
        alertIds,
        filterModalOptions,
        filter,
        ...handlers,
      })),
    )
}

/**
 * Unwrapped in three steps: the function that supplyHome returns, the stream that this returns,
 * and the value that the stream emits.
 */
export type HomeSupply = ObservedValueOf<ReturnType<ReturnType<typeof supplyHome>>>
