/*
 * Plays sequences of actions into `isAppReady$` and counts its values, since both a missing value
 * and a second one would be wrong.
 */
import { Subject } from 'rxjs'
import { expect, it } from 'vitest'
import type { ReduxAction } from './action'
import { BASE_REDUX_LIST_OPTIONS } from './base-options'
import { pingServerError, pingServerSuccess } from './server/ping-actions'
import { firebaseAuthSuccess, requestLogout } from './session-actions'

const LOAD = { type: 'REDUX_STORAGE_LOAD' }
const AUTH = firebaseAuthSuccess('u1')
const [REACHED, MISSED] = [pingServerSuccess(), pingServerError()]

// The number is the expected count. In the second row the latest ping has failed when the rest is
// complete, so the stream waits for the next success, and of two successes only one counts.
it.each([
  ['at once when the server was reached before', [REACHED, AUTH, LOAD], 1],
  ['when the server is reached after the rest', [MISSED, AUTH, LOAD, MISSED, REACHED, REACHED], 1],
  ['not before the stored state is back', [REACHED, AUTH, REACHED], 0],
  ['never after a logout', [AUTH, LOAD, MISSED, requestLogout(), REACHED], 0],
])('the app is ready %s', (_name, actions, times) => {
  // A subject replays nothing, so the subscription has to stand before the first action.
  const action$ = new Subject<ReduxAction>()
  let count = 0
  BASE_REDUX_LIST_OPTIONS.isAppReady$(action$).subscribe(() => {
    count += 1
  })
  for (const action of actions) action$.next(action as ReduxAction)
  expect(count).toBe(times)
})
