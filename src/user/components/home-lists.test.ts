/*
 * Checks how the home counts its pins and when it shows a loading or failed state. The real
 * priorities reducers build the pin lists from actions, while to-dos and timers are plain stubs.
 * The first test looks at one finished state; the second sends actions one after another, because
 * the shown mode depends on what was shown before.
 */
import { BehaviorSubject, of } from 'rxjs'
import { expect, it } from 'vitest'
import type { PinRecord } from '~/priorities/pin-record'
import { prioritiesListReducers } from '~/priorities/store'
import {
  autoPrioritiesListActions as auto,
  pinnedPrioritiesListActions as pinned,
  togglePin,
} from '~/priorities/store/actions'
import type { ReduxAction } from '~/state/action'
import type { RootState } from '~/state/root-state'
import { ViewMode } from '~/state/view-mode'
import { watchHomeLists } from './home-lists'

const pin = (id: string): PinRecord => ({ id, priority: 2, serverPriority: 1, target: { id } })

/** What the home counts after some actions, while the server still says that there are five pins. */
function count(hasMore: boolean, ...later: ReduxAction[]) {
  // The server's total of 5 stands beside three loaded pins, so each result tells which of the two
  // was counted. The later actions come after the load, as they move or remove pins that must be
  // there.
  const actions = [
    auto.initList(),
    auto.loadPageSuccess({ hasMore, currentPage: 1, total: 0 }),
    pinned.initList(),
    pinned.loadSuccess({ list: { a: pin('a'), b: pin('b'), c: pin('c') } }),
    pinned.loadPageSuccess({ hasMore, currentPage: 1, total: 5 }),
    ...later,
  ]
  const list = { mode: 'success', list: {} }
  const state = {
    priorities: actions.reduce(prioritiesListReducers, undefined),
    todoMessages: { userTodos: list },
    timers: { activeTimers: list },
  }
  // `of` emits at once, so the counts are complete when the function returns.
  const counts: number[] = []
  watchHomeLists(of(state as unknown as RootState)).subscribe((lists) =>
    counts.push(lists.pinned.total, lists.auto.total),
  )
  return counts
}

it('pins are counted where they stand, and by the server while it has more of them', () => {
  const move = togglePin({ id: 'a', priority: 1 })
  // Of a, b and c, a moves to the auto list and b is deleted: c is left here and a there, one
  // each. With more to load, the server's 5 and 0 stand.
  expect(count(false, move, pinned.deleteItemSuccess({ id: 'b' }))).toEqual([1, 1])
  expect(count(true)).toEqual([5, 0])
})

it('the home shows what it holds, whatever fails or loads after that', () => {
  const home$ = new BehaviorSubject({})
  const seen: (string | null)[] = []
  const list = { mode: 'success', list: {}, total: 0 }
  let priorities = prioritiesListReducers(undefined, auto.initList())
  const dispatch = (action: ReduxAction) => {
    priorities = prioritiesListReducers(priorities, action)
    home$.next({ priorities, todoMessages: { userTodos: list }, timers: { activeTimers: list } })
  }
  // Must come before the subscription: the subject starts with an empty object, which has no
  // slices to read.
  dispatch(pinned.initList())
  watchHomeLists(home$ as never).subscribe(({ overallMode }) => seen.push(overallMode))
  const failure = { err: { status: 503 }, mode: ViewMode.EOTHER }
  // One dispatch can emit more than once, as several streams are combined, so the last mode is
  // taken.
  const modeAfter = (action: ReduxAction) => {
    dispatch(action)
    return seen.at(-1)
  }
  // The auto list has failed, but the pinned one still loads, and loading goes first. Once both
  // have failed, the next line gets the error.
  expect(modeAfter(auto.loadPageDelay(failure))).toBe(ViewMode.LOADING)
  expect(modeAfter(pinned.loadPageDelay(failure))).toBe(ViewMode.EOTHER)
  dispatch(pinned.loadSuccess({ list: { a: pin('a') } }))
  // A pin is held and nothing loads any more, so the home appears. From here on neither a retry
  // nor a failure may cover it.
  expect(modeAfter(pinned.loadPageSuccess({ hasMore: false, currentPage: 0, total: 1 }))).toBe(null)
  expect(modeAfter(auto.retryPage({}))).toBe(null)
  expect(modeAfter(auto.loadPageError(failure))).toBe(null)
})
