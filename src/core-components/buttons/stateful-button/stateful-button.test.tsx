/*
 * Checks the React button by clicking it and moving time on, for both ways of running it: judging
 * its action's promise, or following the mode its owner passes. What counts is the text on the
 * side that is not hidden from screen readers. Waits between clicks matter, because a click that
 * follows too soon on another is not taken.
 */
import { describe, expect, it, vi } from 'vitest'
import { ButtonState } from '~/core-components/enums'
import { click, find, openPage, pass } from '~/core-components/test-components'
import { StatefulButton } from '.'

const { draw, clear } = openPage()

describe('StatefulButton', () => {
  const labels = {
    startLabel: 'start',
    confirmLabel: 'confirm',
    workingLabel: 'working',
    successLabel: 'success',
    errorLabel: 'error',
  }
  // The hidden side has text too, so the search goes by aria-hidden.
  const shown = () => find('.StatefulButton__face > [aria-hidden=false]').textContent

  it('asks first, and forgets the question when no answer comes', async () => {
    const onClick = vi.fn(async () => {})
    await draw(<StatefulButton {...labels} useConfirmation onClick={onClick} />)
    await click('button')
    await pass(100)
    // Only 100 ms after the first click, this one does not answer the question. Tests that want
    // their second click taken wait 300 or 400 ms.
    await click('button')
    expect(shown()).toBe('confirm')
    // 100 and 2400 make 2500, the default confirmTimeout counted from the first click: the click
    // in between did not prolong it.
    await pass(2400)
    expect(shown()).toBe('start')
    expect(onClick).not.toHaveBeenCalled()
  })

  it('acts once, however often it is pressed, and shows how it went', async () => {
    let finish = () => {}
    const onClick = vi.fn(
      (_id?: string) =>
        new Promise<void>((done) => {
          // Hands the promise's end to the test, which can then keep the action running as long as
          // it likes.
          finish = done
        }),
    )
    await draw(<StatefulButton {...labels} useConfirmation bindParam="a" onClick={onClick} />)
    await click('button')
    await pass(400)
    await click('button')
    expect(shown()).toBe('working')
    // Twice the time allowed for the question: had its timer not been stopped, the button would be
    // back at start.
    await pass(5000)
    await click('button')
    finish()
    await pass()
    expect(shown()).toBe('success')
    // 400 and 350 make 750, the default timeout of an outcome. The click between them neither
    // starts the action again nor prolongs the outcome.
    await pass(400)
    await click('button')
    await pass(350)
    expect(shown()).toBe('start')
    expect(onClick).toHaveBeenCalledExactlyOnceWith('a')
  })

  // All three end in judge() as an error: it catches a rejection and a direct throw alike, and
  // `done` has no `then` to wait for.
  it.each([
    ['rejects', () => Promise.reject(new Error('refused'))],
    [
      'throws',
      () => {
        throw new Error('broken')
      },
    ],
    ['gives no promise', () => 'done'],
  ])('shows a failure, and is ready again, when its action %s', async (_name, action) => {
    await draw(<StatefulButton {...labels} onClick={action} />)
    await click('button')
    expect(shown()).toBe('error')
    await pass(750)
    expect(shown()).toBe('start')
  })

  it('follows its owner, but for the question', async () => {
    const onClick = vi.fn()
    const show = (mode: ButtonState) =>
      draw(
        <StatefulButton {...labels} usePropState useConfirmation mode={mode} onClick={onClick} />,
      )
    await show(ButtonState.START)
    await click('button')
    // The owner still says START; the question is the one mode the button adds by itself.
    expect(shown()).toBe('confirm')
    await pass(300)
    await click('button')
    expect(onClick).toHaveBeenCalledOnce()
    // After the second click the button drops its question and shows its owner's mode again, so
    // working appears only once the owner says so.
    await show(ButtonState.WORKING)
    expect(shown()).toBe('working')
    await pass(300)
    await click('button')
    expect(onClick).toHaveBeenCalledOnce()
  })

  // No labels are passed, so the default messages are read, right after each draw and with no
  // wait.
  it('says how it goes as soon as it shows it', async () => {
    for (const [mode, words] of [
      [ButtonState.WORKING, 'Working'],
      [ButtonState.SUCCESS, 'Success!'],
      [ButtonState.ERROR, 'Failed'],
    ] as const) {
      await draw(<StatefulButton usePropState mode={mode} onClick={() => {}} />)
      expect(find('.StatefulButton__back').textContent).toBe(words)
    }
  })

  // The action ends after the button is gone. Its outcome must not start the 750 ms timer then,
  // hence the count of 0.
  it('leaves no timer behind when it goes while its action runs', async () => {
    await draw(
      <StatefulButton {...labels} onClick={() => new Promise((done) => setTimeout(done, 100))} />,
    )
    await click('button')
    await clear()
    await pass(100)
    expect(vi.getTimerCount()).toBe(0)
  })
})
