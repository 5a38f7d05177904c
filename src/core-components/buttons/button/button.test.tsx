/*
 * Draws `Button` into a test page and checks its clicks, the arguments of its handler and its
 * pressed look. Time moves through `pass`, so the click block is tested without real waiting.
 */
import { describe, expect, it, vi } from 'vitest'
import { click, find, openPage, pass, send } from '~/core-components/test-components'
import { Button } from '.'

const { draw } = openPage()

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
    // The block lasts 300 ms from this click. The click at 200 ms is dropped and does not extend
    // it, so the one at 300 ms counts: two calls in all.
    await click('button')
    await pass(200)
    await click('button')
    await pass(100)
    await click('button')
    expect(onClick).toHaveBeenCalledTimes(2)
    expect(onRow).not.toHaveBeenCalled()
  })

  // Only undefined means that nothing is bound, so 0 and null are handed over.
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
    // `iconClass` wins over `leftIconClass`, and an empty label leaves no span.
    await draw(<Button title="Add" iconClass="ion-plus" leftIconClass="ion-minus" label="" />)
    await send('button', new MouseEvent('mousedown', { bubbles: true }))
    expect(find('button').className).toBe('BaseButton BaseButton_active')
    await send('button', new MouseEvent('mouseup', { bubbles: true }))
    expect(find('button').className).toBe('BaseButton')
    expect(find('button').innerHTML).toBe('<i class="icon ion-plus" aria-hidden="true"></i>')
  })
})
