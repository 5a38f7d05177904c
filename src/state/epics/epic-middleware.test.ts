/*
 * Checks in what order epics see actions, and that the failure of one leaves the rest running. The
 * little store counts each `ask`, and a recording epic notes the type of an action with the count
 * at that moment, so one text proves both the order and that the reducer ran first.
 */
import { applyMiddleware, legacy_createStore as createStore } from 'redux'
import { map, type Observable, tap } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { makeActionCreator, ofType, type ReduxAction } from '~/state/action'
import type { Epic, EpicDependencies } from './epic'
import { createEpicMiddleware } from './epic-middleware'

const ask = makeActionCreator('ask')
const reply = makeActionCreator('reply')

const run = (...epics: Epic[]) => {
  const count = (state = 0, { type }: { type: string }) => (type === 'ask' ? state + 1 : state)
  const middleware = createEpicMiddleware(epics, {} as EpicDependencies)
  return createStore(count, applyMiddleware(middleware))
}

const answer: Epic = (action$) =>
  action$.pipe(
    ofType(ask),
    map(() => reply()),
  )

const seenBy = (seen: string[]): Epic => {
  const note = (action$: Observable<ReduxAction>, store: { getState(): unknown }) =>
    action$.pipe(tap(({ type }) => seen.push(`${type} at ${store.getState()}`)))
  // The recorder must emit nothing: what an epic emits is dispatched, so a passed-on action would
  // come round again without end.
  return (action$, store) => note(action$, store).pipe(ofType())
}

it('gives an epic the answer of one above it before its cause, both after the reducers', () => {
  const seen: string[] = []
  run(answer, seenBy(seen)).dispatch(ask())
  expect(seen).toEqual(['reply at 1', 'ask at 1'])
})

it('lets the other epics live when an error ends one', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const seen: string[] = []
  const broken: Epic = (action$) =>
    action$.pipe(
      map(() => {
        throw new Error('broken')
      }),
    )
  const store = run(broken, seenBy(seen))
  store.dispatch(ask())
  store.dispatch(ask())
  // The second entry shows that the stream still delivers after the error of the first `ask`.
  expect(seen).toEqual(['ask at 1', 'ask at 2'])
})
