/*
 * Checks `Button` and `StatefulButton` in a test page, through clicks and the time moved by
 * `pass`. The tests of the second follow its face from the start over a question and the running
 * action to success or failure, and back. They read the visible face through `shown` and count the
 * calls of the handler, since a press at the wrong moment must not act.
 */
import { describe, expect, it, vi } from 'vitest'
import { ButtonState } from '~/core-components/enums'
import { click, find, openPage, pass, send } from '~/core-components/test-components'
import { Button, StatefulButton } from '.'

const { draw, clear } = openPage()

describe('Button', () => {
  it('keeps its clicks from the row around it, and ignores what follows too closely', async () => {
    const onClick = vi.fn()
    const onRow = vi.fn()
    await draw(
      // biome-ignore lint/a11y: stands for a row
      <div onClick={onRow}>
        <Button useClickBlock onClick={onClick} />
      </div>,
    )
    // The click at 200 ms falls into the block of 300 ms and does not renew it, so the one at 300
    // ms is the second to count.
    await click('button')
    await pass(200)
    await click('button')
    await pass(100)
    await click('button')
    expect(onClick).toHaveBeenCalledTimes(2)
    expect(onRow).not.toHaveBeenCalled()
  })

  // The middle rows show that 0 and null count as bound. With `useArrayArgs` the event and the
  // value arrive as one array.
  it.each([
    [{}, [expect.any(Object)]],
    [{ bindParam: 0 }, [expect.any(Object), 0]],
    [{ bindParam: null, useArrayArgs: true as const }, [[expect.any(Object), null]]],
  ])('hands over what is bound to it: %o', async (props, args) => {
    const onClick = vi.fn()
    await draw(<Button {...props} onClick={onClick} />)
    await click('button')
    expect(onClick).toHaveBeenCalledExactlyOnceWith(...args)
  })

  it('looks pressed while it is held', async () => {
    // Both icon classes are given to show that `iconClass` wins.
    await draw(<Button title="Add" iconClass="ion-plus" leftIconClass="ion-minus" label="" />)
    await send('button', new MouseEvent('mousedown', { bubbles: true }))
    expect(find('button').className).toBe('BaseButton BaseButton_active')
    await send('button', new MouseEvent('mouseup', { bubbles: true }))
    expect(find('button').className).toBe('BaseButton')
    expect(find('button').innerHTML).toBe('<i class="icon ion-plus" aria-hidden="true"></i>')
  })
})

describe('StatefulButton', () => {
  // A different word for each face, so the text alone tells which one is showing.
  const labels = {
    startLabel: 'start',
    confirmLabel: 'confirm',
    workingLabel: 'working',
    successLabel: 'success',
    errorLabel: 'error',
  }
  // Picks the face that is not hidden from screen readers, as others may be in the page at the
  // same time.
  const shown = () => find('.StatefulButton__face > [aria-hidden=false]').textContent

  it('asks first, and forgets the question when no answer comes', async () => {
    const onClick = vi.fn(async () => {})
    await draw(<StatefulButton {...labels} useConfirmation onClick={onClick} />)
    await click('button')
    // A second click after just 100 ms is no answer: the question stays and nothing is called. At
    // 2500 ms after the first click it is gone.
    await pass(100)
    await click('button')
    expect(shown()).toBe('confirm')
    await pass(2400)
    expect(shown()).toBe('start')
    expect(onClick).not.toHaveBeenCalled()
  })

  it('acts once, however often it is pressed, and shows how it went', async () => {
    // Replaced by the promise's own `done` once the action runs, so the test decides when it ends.
    let finish = () => {}
    const onClick = vi.fn(
      (_id?: string) =>
        new Promise<void>((done) => {
          finish = done
        }),
    )
    await draw(<StatefulButton {...labels} useConfirmation bindParam="a" onClick={onClick} />)
    await click('button')
    // Long enough for the next click to count as the answer, unlike the 100 ms in the test above.
    await pass(400)
    await click('button')
    expect(shown()).toBe('working')
    // The working face does not run out while the promise is open, and a click on it starts no
    // second action.
    await pass(5000)
    await click('button')
    finish()
    // Lets the handlers of the promise run before the face is read.
    await pass()
    expect(shown()).toBe('success')
    // The click at 400 ms neither acts nor prolongs the success face, which is gone at 750 ms.
    await pass(400)
    await click('button')
    await pass(350)
    expect(shown()).toBe('start')
    // The bound value is the sole argument: no event comes with it.
    expect(onClick).toHaveBeenCalledExactlyOnceWith('a')
  })

  // A plain return value counts as a failure too, so an action has to return a promise. Without
  // `useConfirmation` the first click acts at once.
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
    // The owner's mode is still `START`, yet the question appears, so the button keeps that step
    // itself.
    await click('button')
    expect(shown()).toBe('confirm')
    await pass(300)
    await click('button')
    expect(onClick).toHaveBeenCalledOnce()
    await show(ButtonState.WORKING)
    expect(shown()).toBe('working')
    await pass(300)
    // Under the owner's `WORKING` a click no longer reaches the handler, so the count stays at
    // one.
    await click('button')
    expect(onClick).toHaveBeenCalledOnce()
  })

  it('says how it goes as soon as it shows it', async () => {
    for (const [mode, words] of [
      [ButtonState.WORKING, 'Working'],
      [ButtonState.SUCCESS, 'Success!'],
      [ButtonState.ERROR, 'Failed'],
    ] as const) {
      // Given no labels, so the default words are expected, and read without any `pass` in
      // between.
      await draw(<StatefulButton usePropState mode={mode} onClick={() => {}} />)
      expect(find('.StatefulButton__back').textContent).toBe(words)
    }
  })

  it('leaves no timer behind when it goes while its action runs', async () => {
    await draw(
      <StatefulButton {...labels} onClick={() => new Promise((done) => setTimeout(done, 100))} />,
    )
    await click('button')
    // The button goes while its action has 100 ms to run. The promise then settles without it, and
    // a timer started at that point would show in the count.
    await clear()
    await pass(100)
    expect(vi.getTimerCount()).toBe(0)
  })
})
