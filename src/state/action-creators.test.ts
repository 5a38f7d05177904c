/*
 * Tests the building of action creators from a list of entries, and the two streams that turn
 * router changes into the entering and leaving of a view.
 */
import { Subject } from 'rxjs'
import { describe, expect, it } from 'vitest'
import { type RouterState, stateChangeSuccess } from '~/platform/router-store'
import type { ReduxAction } from './action'
import { makeActionCreators } from './action-creators'
import { onEnterView, onLeaveView } from './epics/view-changes'

describe('makeActionCreators', () => {
  it('extends a record of creators, and completes payloads where told to', () => {
    const base = { open: () => 'kept' }
    const actions = makeActionCreators<{ post: { text: string; at?: number }; clear: object }>(
      '@@chat',
      [
        { name: 'post', type: 'POST', payload: (message) => ({ ...message, at: 5 }) },
        { name: 'clear', type: 'CLEAR' },
      ],
      base,
    )
    // The same object, not a copy: the new creators are added to the given record, beside `open`.
    expect(actions).toBe(base)
    // The `at` comes from the entry's own `payload` function, while the meta passes through
    // untouched.
    expect(actions.post({ text: 'hi' }, 'meta')).toEqual({
      type: '@@chat/POST',
      payload: { text: 'hi', at: 5 },
      meta: 'meta',
    })
    // Without an argument the payload is an empty record. The meta is undefined then, which
    // `toEqual` treats as absent.
    expect(actions.clear()).toEqual({ type: '@@chat/CLEAR', payload: {} })
    expect(actions.clear.TYPE).toBe('@@chat/CLEAR')
  })
})

describe('view changes', () => {
  it('tell when a screen is entered and when it is left', () => {
    const action$ = new Subject<ReduxAction>()
    const seen: string[] = []
    onEnterView(action$, ['app.task']).subscribe(() => seen.push('enter'))
    onLeaveView(action$, ['app.task']).subscribe(() => seen.push('leave'))
    const go = (from: string, to: string) =>
      action$.next(
        stateChangeSuccess({
          prevState: { name: from },
          currentState: { name: to },
        } as RouterState),
      )
    // Neither stream reacts to this change, as 'app.task' is on neither side of it. Three changes
    // thus give two entries.
    go('', 'app.home')
    go('app.home', 'app.task')
    go('app.task', 'app.home')
    expect(seen).toEqual(['enter', 'leave'])
  })
})
