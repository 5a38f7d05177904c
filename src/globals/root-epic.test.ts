/*
 * Tests how service names are collected from epics and how the root reducer treats an error.
 */
import { EMPTY } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { Logger } from '~/core-utilities/logging/logger'
import { stateChangeSuccess } from '~/platform/router-store'
import type { Epic } from '~/state/epics/epic'
import { collectServiceNames } from './root-epic'
import { rootReducer } from './root-reducer'

/**
 * The cast lets a test pass an `$inject` that the type would forbid.
 */
const epicWith = ($inject: unknown) => Object.assign(() => EMPTY, { $inject }) as unknown as Epic

it('names each service once, in the order in which the epics ask', () => {
  // The second epic asks for nothing and is skipped; the repeated `$toast` keeps its first place.
  const epics = [epicWith(['$toast', '$q']), epicWith(undefined), epicWith(['$log', '$toast'])]
  expect(collectServiceNames(epics)).toEqual(['$toast', '$q', '$log'])
})

it.each([
  ['$toast', 'Received invalid $inject.'],
  [[7], 'Received invalid $inject element.'],
])('refuses an epic that asks for %j', (names, message) => {
  // A bare string is not an array, while `[7]` is one with a wrong element. The full stop in the
  // first message keeps it from matching the second.
  expect(() => collectServiceNames([epicWith(names)])).toThrow(message)
})

it('logs an error of a reducer once and passes it on', () => {
  const error = vi.spyOn(Logger.prototype, 'error').mockReturnValue()
  const damaged = { type: stateChangeSuccess.TYPE, payload: null }
  const refused = new Error('refused')
  // The getter throws as soon as a reducer reads the payload.
  const action = Object.defineProperty(damaged, 'payload', {
    get() {
      throw refused
    },
  })
  expect(() => rootReducer(undefined, action)).toThrow(refused)
  expect(error.mock.calls).toEqual([[{ err: refused }, 'Error occurred in reducer']])
})
