/*
 * Checks what toPresentState gives back for stored states that carry version 1.
 */
import { expect, it } from 'vitest'
import { toPresentState } from './state-version'

it('finds answers where an earlier version has left them', () => {
  const draft = { answers: { load: '60 kN' }, refusal: 'failure.gone.message' }
  const timers = { activeTimers: {} }
  const requirements = { begunAnswers: { pull: { requirement: { id: 'r' }, ...draft } } }
  expect(toPresentState({ timers, requirements, stateVersion: 1 })).toEqual({
    timers,
    stateVersion: 1,
    forms: { begunAnswers: { pull: { record: { id: 'r' }, ...draft } } },
  })
  // A part added to the result would fail this; the version comes back as 1, the fallback for an
  // empty list of migrations.
  expect(toPresentState({ timers, stateVersion: 1 })).toEqual({ timers, stateVersion: 1 })
})
