/*
 * Runs a record's route binding and the epics of a dependent list against a test store, with fake
 * timers and no server. Each test moves the router or dispatches an outcome by hand, then compares
 * the short texts that the helper makes of the recorded actions. Reading those texts empties the
 * record, so an expectation covers only what happened since the last reading.
 */
import { combineReducers } from 'redux'
import { NEVER } from 'rxjs'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { Logger } from '~/core-utilities/logging/logger'
import { type RouterState, routerReducer, stateChangeSuccess } from '~/platform/router-store'
import type { ReduxAction } from '~/state/action'
import { ViewMode } from '~/state/enums'
import { buildTestStore } from '~/state/epics/test-store'
import { declareList } from '~/state/lists/test-list'
import { buildReduxItemListSupportEpics } from './item-list-support'
import type { ReduxObservableItemState } from './item-state'
import { ReduxItem } from './redux-item'
import { ReduxRouterState } from './redux-router-state'

interface Project {
  id: string
}

const logger = { error: vi.fn() } as unknown as Logger

/** A project that follows the route, and the list of its assets, without their requests. */
const start = (projects: Record<string, Project> = {}) => {
  type Root = { router: RouterState; project: ReduxObservableItemState<Project>; people: never }
  const reduxItem = new ReduxItem<Project>({
    baseApiUrl: 'B',
    prefix: '@@project',
    getState: (root) => (root as unknown as Root).project,
    logger,
    itemPath: (id) => `projects/${id}`,
    itemSyncPath: (id) => `projects/${id}`,
    // Never emits, so no word from the server can add actions to those the tests expect.
    syncNotifier: () => NEVER,
    findInLists: (_state, id) => projects[id],
  })
  const list = declareList({ getState: (root) => (root as unknown as Root).people })
  const route = new ReduxRouterState({
    idParam: 'projectId',
    stateNames: ['app.project', 'app.project.assets'],
    noDataMessage: 'state.no.project.message',
    fallbackStateName: 'app.projects',
    reduxItem,
    logger,
  })
  const support = buildReduxItemListSupportEpics({
    actions: list.actions,
    getState: list.options.getState,
    navStates: ['app.project.assets'],
    reduxItem,
    logger,
  })
  const reducer = combineReducers({
    router: routerReducer,
    project: reduxItem.reducers.reducer,
    people: list.reducers.reducer,
  } as never)
  // The record's own epics are left out, so INIT_ITEM sends no request; the tests dispatch the
  // load outcomes themselves.
  const store = buildTestStore(reducer as never, [...route.epics.epics, ...support])
  // Cutting the array in place keeps it the same object that is handed out as sent. Whoever needs
  // a whole payload must therefore look in sent before calling this.
  const seen = () =>
    store.actions
      .splice(0)
      .filter(({ type }) => !type.startsWith('@@router/'))
      .map(({ type, payload, meta }) => {
        const [prefix, name] = type.split('/')
        const { id, parentId } = { ...(payload as object), ...(meta as object) } as Record<
          string,
          string
        >
        return `${prefix?.slice(2)} ${name} ${id ?? parentId ?? ''}`.trim()
      })
  return {
    actions: reduxItem.actions,
    dispatch: store.dispatch,
    seen,
    sent: store.actions,
    // Takes the previous state and parameters from the store, so consecutive calls read as one
    // continuous walk through the routes. Without a projectId the binding sees no id and starts
    // nothing.
    go: (name: string, projectId?: string) => {
      const { currentState, currentParams } = (store.getState() as Root).router
      store.dispatch(
        stateChangeSuccess({
          currentState: { name },
          currentParams: { projectId },
          prevState: currentState,
          prevParams: currentParams,
        }) as ReduxAction,
      )
    },
  }
}

// A record that replaces another begins only after a delay, which the tests step through by hand.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

describe('a record that is bound to its pages', () => {
  it('starts with them, and stays while they show the same one', () => {
    const { go, seen } = start()
    go('app.project', 'p1')
    expect(seen()).toEqual(['project INIT_ITEM p1'])
    go('app.projects')
    go('app.project', 'p1')
    // Leaving does not end the record. On return its id equals the one in the slice, so the
    // binding filters the visit out.
    expect(seen()).toEqual([])
  })

  it('gives way to the next one, and only to the last of several in quick succession', () => {
    const { go, seen } = start()
    go('app.project', 'p1')
    seen()
    go('app.project', 'p2')
    // The old record ends at once, while the start of p2 still waits.
    expect(seen()).toEqual(['project DESTROY_ITEM p1'])
    vi.advanceTimersByTime(20)
    // Arrives after 20 ms, within the wait, so switchMap drops the pending start of p2. Nothing is
    // held by then, hence no second DESTROY_ITEM.
    go('app.project', 'p3')
    vi.advanceTimersByTime(100)
    expect(seen()).toEqual(['project INIT_ITEM p3'])
    go('app.project', 'p4')
    vi.advanceTimersByTime(33)
    expect(seen()).toEqual(['project DESTROY_ITEM p3', 'project INIT_ITEM p4'])
  })

  it('begins with what a list knew of it, though the list ended with the page before', () => {
    const projects: Record<string, Project> = { p2: { id: 'p2' } }
    const { go, sent } = start(projects)
    go('app.project', 'p1')
    go('app.project', 'p2')
    // The lookup takes place when the route changes, before the wait. Removing the entry now shows
    // that the start after the wait still carries what was found then.
    delete projects.p2
    vi.advanceTimersByTime(33)
    expect(sent.at(-1)?.payload).toMatchObject({ id: 'p2', listedItem: { id: 'p2' } })
  })

  it('leaves its page when it cannot be loaded, and is tried again on the next visit', () => {
    const { actions, dispatch, go, seen, sent } = start()
    const fail = (id: string, mode: ViewMode) =>
      dispatch(actions.loadItemError({ err: {}, mode }, { id }))
    go('app.project', 'p1')
    seen()
    // An error for a record that is neither held nor in the route: only the error action itself is
    // recorded.
    fail('p0', ViewMode.EOTHER)
    expect(seen()).toEqual(['project LOAD_ITEM_ERROR p0'])
    // Even a network failure leaves the page here, because no item was ever loaded that could stay
    // on screen.
    fail('p1', ViewMode.ENONET)
    expect(sent.find(({ type }) => type.endsWith('STATE_LOAD_ERROR'))?.payload).toEqual({
      err: {
        code: 'NO_DATA',
        messageId: 'state.no.project.message',
        isClosed: false,
        fallback: 'app.projects',
      },
    })
    // The first text is the LOAD_ITEM_ERROR that the test dispatched. The router is told before
    // the record is destroyed.
    expect(seen().slice(1)).toEqual(['uiRouter STATE_LOAD_ERROR', 'project DESTROY_ITEM p1'])
    go('app.projects')
    go('app.project', 'p1')
    // The slice no longer holds p1, so the same id counts as new and starts at once, with nothing
    // to destroy first.
    expect(seen()).toEqual(['project INIT_ITEM p1'])
  })

  it('stays on its page when only the network is gone, and leaves it when it is deleted', () => {
    const { actions, dispatch, go, seen } = start()
    const at = { id: 'p1' }
    go('app.project', 'p1')
    // With an item in the slice, the failure that follows is no reason to leave.
    dispatch(actions.loadItemSuccess({ item: at }, at))
    seen()
    dispatch(actions.loadItemError({ err: {}, mode: ViewMode.ENONET }, at))
    expect(seen()).toHaveLength(1)
    // This payload has no err, which the binding takes as a final loss, whatever is held.
    dispatch(actions.deleteItemSuccess({}, at))
    expect(seen().slice(1)).toEqual(['uiRouter STATE_LOAD_ERROR', 'project DESTROY_ITEM p1'])
  })
})

it('a list follows the record that it belongs to, while its page is shown', () => {
  const { actions, dispatch, go, seen } = start()
  const ofList = () => seen().filter((text) => text.startsWith('people'))
  go('app.project.assets', 'p1')
  expect(ofList()).toEqual(['people INIT_LIST p1'])
  // The route stays the same here: the list reacts to the record's own actions, not only to
  // navigation.
  dispatch(actions.destroyItem({}, { id: 'p1' }))
  dispatch(actions.initItem({ id: 'p2' }))
  expect(ofList()).toEqual(['people DESTROY_LIST p1', 'people INIT_LIST p2'])
  go('app.projects')
  expect(ofList()).toEqual(['people DESTROY_LIST p2'])
  go('app.projects')
  // Outside the list's page a new record starts no list.
  dispatch(actions.initItem({ id: 'p3' }))
  expect(ofList()).toEqual([])
})

it('a binding without its parameter fails, whatever else is missing', () => {
  // Validation runs before the epics are built, so the empty options fail with this message and
  // not on the absent reduxItem.
  expect(() => new ReduxRouterState({} as never)).toThrow(
    'ReduxRouterState missing required idParam',
  )
})
