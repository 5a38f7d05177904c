/*
 * Drives both flip buttons through a real AngularJS start with fake timers. Each test draws a
 * button with open(), clicks it in the DOM and reads what it says with face(). Where a test needs
 * a promise, it queues one for the next on-start call and settles it inside a digest, because $q
 * calls its listeners there.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { startLegacy } from '~/core-components/test-legacy'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { transformingButtonsModule } from './flip-buttons-module'

// The framework takes its timers when it starts.
vi.useFakeTimers()
const { draw, scope, get } = startLegacy([transformingButtonsModule])

/** What the button says, with the spinner as dots. */
const face = () => {
  // The `flipped` class comes from the template's ng-class, so it tells which side is turned to
  // the reader.
  const side = document.querySelector('.flipped') ? 'back' : 'front'
  const shown = document.querySelector(`.StatefulButton__${side}`)
  return `${shown?.textContent?.trim()}${shown?.querySelector('ion-spinner') ? '…' : ''}`
}
const press = () => document.querySelector('button')?.click()
const pass = (duration: number) => {
  vi.advanceTimersByTime(duration)
  return face()
}

/**
 * `more` carries the attributes that differ between tests. The handlers report $state and the
 * event's type, so a test can tell a press from a timeout.
 */
const open = (button: string, more = '') => {
  const onSave = vi.fn<(state: number) => unknown>()
  const onEnd = vi.fn()
  // The button fills `api` and `isBusy` itself through its two-way bindings.
  const values = { onSave, onEnd, api: {} as Record<string, () => void>, isBusy: undefined }
  draw(
    `<${button}-button start-label="default.save.label" on-success="onEnd($state, $event.type)"
      on-failure="onEnd($state, $event.type)" api="api" working="isBusy" ${more}></${button}-button>`,
    values,
  )
  // Call it before the press: it lines up the promise that the next onSave will return. The
  // function it gives back settles that promise.
  const settle = (way: 'resolve' | 'reject') => {
    const work = get('$q').defer()
    onSave.mockReturnValueOnce(work.promise)
    return () => scope.$apply(() => work[way]())
  }
  return { onSave, onEnd, settle }
}
const SAVES = 'on-start="onSave($state)" success-label="default.saved.label"'

afterEach(() => {
  document.body.replaceChildren()
})

it.each([
  ['resolve', 'Saved!', 3],
  ['reject', 'Failed', 4],
] as const)('tells how a save goes that will %s', (way, result, state) => {
  const { onSave, onEnd, settle } = open('stateful', SAVES)
  const end = settle(way)
  expect(face()).toBe('Save')
  press()
  // The second press falls in the working state and is dropped, so onSave is called once, with 0
  // for the start state.
  press()
  expect([face(), onSave.mock.calls]).toEqual(['Saving…', [[0]]])
  end()
  // 749 ms still shows the result and one more makes 750, the default timeout.
  expect([face(), pass(749), pass(1)]).toEqual([result, result, 'Save'])
  // The end handler runs from the timer here, with no event to pass, hence the undefined type.
  expect(onEnd.mock.calls).toEqual([[state, undefined]])
})

it('says nothing of a save whose member would rather go on editing', () => {
  const { onSave, onEnd } = open('stateful', SAVES)
  const work = get('$q').defer()
  onSave.mockReturnValueOnce(work.promise)
  press()
  // This reason leads straight back to start and passes by the result, so on-failure has nothing
  // to run on.
  scope.$apply(() => work.reject(EDITING_GOES_ON))
  expect(face()).toBe('Save')
  expect(onEnd).not.toHaveBeenCalled()
})

it('starts anew from a result that is pressed, and forgets its end', () => {
  const { onSave, onEnd, settle } = open('stateful', SAVES)
  const endFirst = settle('resolve')
  press()
  endFirst()
  // Pressing a result runs its handler with the click and cancels its timer.
  press()
  expect([face(), onEnd.mock.calls]).toEqual(['Save', [[3, 'click']]])
  settle('resolve')
  press()
  // 5000 ms is far beyond the 750 of the first result: a timer left over from it would have turned
  // the button back.
  expect(pass(5000)).toBe('Saving…')
  expect([onSave.mock.calls.length, onEnd.mock.calls.length]).toEqual([2, 1])
})

// A timeout of 0 sets no timer, so the result stays. `soon` is no number and falls back to 750.
it.each([
  ['complete-timeout', Number.POSITIVE_INFINITY],
  ['complete-timeout="0"', Number.POSITIVE_INFINITY],
  ['complete-timeout="2000"', 2000],
  ['complete-timeout="soon"', 750],
])('with %s shows the result for %d ms', (attribute, duration) => {
  const { settle } = open('stateful', `${SAVES} ${attribute}`)
  const end = settle('resolve')
  press()
  end()
  // Infinity cannot be waited for, so 8999 ms stands in for it.
  expect(pass(Math.min(duration, 9000) - 1)).toBe('Saved!')
  expect(pass(1)).toBe(duration === Number.POSITIVE_INFINITY ? 'Saved!' : 'Save')
  press()
})

it('asks before it starts, and waits for the screen where there is no promise', () => {
  const { onSave } = open('confirm', 'on-confirm="onSave($state)"')
  press()
  // Without on-start the button counts as busy from the question on, and the question itself has
  // no time limit.
  expect([face(), pass(9000), scope]).toMatchObject(['Confirm?', 'Confirm?', { isBusy: true }])
  press()
  // onSave gives back no promise here, so only the screen's call to api.onSuccess() can end the
  // working state.
  expect([pass(9000), onSave.mock.calls]).toEqual(['Saving…', [[1]]])
  scope.$apply('api.onSuccess()')
  expect([face(), pass(750), scope]).toMatchObject(['Success!', 'Save', { isBusy: false }])
})

it('stays inert without a label', () => {
  const complain = vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
  const { onSave } = open('stateful', SAVES)
  document.body.replaceChildren()
  draw('<stateful-button on-start="onSave()"></stateful-button>')
  // Initialising stops before the click listener is attached, so the press reaches nothing.
  press()
  expect(onSave).not.toHaveBeenCalled()
  expect(complain.mock.calls[0]?.[0]).toContain('expected string for start-label')
})
