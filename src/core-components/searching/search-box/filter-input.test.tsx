/*
 * Checks the search box as a user meets it: texts are typed into the drawn field, time is moved
 * on, and the reports and the shown text are compared. The first group covers when a text is
 * reported, dropped or replaced, the second the button of the filter dialog. The dialog is a mock,
 * so each test that opens it decides how it ends.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { click, find, openMeasuredPage, pass, send, type } from '~/core-components/test-components'
import { FilterInput, type FilterInputProps, useSharedSearch } from '.'

const { draw, clear, resize } = openMeasuredPage()
const onFilterChange = vi.fn()
const show = vi.fn()

// The calls of `show` are not cleared here, so its test looks at the last call.
beforeEach(() => {
  onFilterChange.mockClear()
  FilterInput.dependencies = { $modal: { show } as never }
})

const render = (props: FilterInputProps = {}) =>
  draw(<FilterInput onFilterChange={onFilterChange} {...props} />)
const write = async (...texts: string[]) => {
  for (const text of texts) await type('.FilterInput__input', text)
}
const text = () => (find('.FilterInput__input') as HTMLInputElement).value

/**
 * One element put in two places, as a page with two headers would have it.
 */
const TwoPlaces = () => {
  const box = useSharedSearch(<FilterInput />)
  return (
    <>
      <header>{box}</header>
      {box}
    </>
  )
}

describe('what is typed', () => {
  it('is reported with every key', async () => {
    await render()
    await write('a', 'ab')
    expect(onFilterChange.mock.calls).toEqual([['a'], ['ab']])
  })

  // Each case gives the texts typed in a row and the calls expected. Emptying the field counts as
  // a text too: after 'a' and '' the one report is ''.
  it.each([
    [['a', 'ab', 'abc'], [['abc']]],
    [['a', ''], [['']]],
  ])('%j is reported once after a pause', async (texts, calls) => {
    await render({ onChangeDebounce: 450 })
    await write(...texts)
    // One millisecond short of the pause of 450 nothing may be reported; the next one completes
    // it.
    await pass(449)
    expect(onFilterChange).not.toHaveBeenCalled()
    await pass(1)
    expect(onFilterChange.mock.calls).toEqual(calls)
  })

  // The text is still waiting for its pause when the box goes, and 1000 ms would be more than
  // enough to report it.
  it.each([
    ['the box has gone', () => clear()],
    ['its page was left', () => resize({})],
  ])('is not reported once %s', async (_name, leave) => {
    await render({ onChangeDebounce: 450 })
    await write('a')
    await leave()
    await pass(1000)
    expect(onFilterChange).not.toHaveBeenCalled()
  })

  // 'new' never reached the list, so the box goes back to 'old'. Typed again, it is reported once,
  // which shows that the first report was dropped and not just delayed.
  it('shows what its list is filtered by when its page is back', async () => {
    await render({ onChangeDebounce: 450, initialFilter: 'old' })
    await write('new')
    await resize({})
    expect(text()).toBe('old')
    await write('new')
    await pass(450)
    expect(onFilterChange).toHaveBeenCalledExactlyOnceWith('new')
  })

  it('stands in every place of the same search', async () => {
    await draw(<TwoPlaces />)
    await write('chen')
    const boxes = document.querySelectorAll<HTMLInputElement>('.FilterInput__input')
    expect(Array.from(boxes, ({ value }) => value)).toEqual(['chen', 'chen'])
  })

  it('is no reason to save the form around the box', async () => {
    await render()
    // It must be cancelable, or `defaultPrevented` would stay false whatever the box does, and
    // must bubble to reach React's listener.
    const enter = new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true })
    await send('.FilterInput__input', enter)
    expect(enter.defaultPrevented).toBe(true)
  })

  // The search for panes climbs from the box to the nearest element that holds one. That is the
  // section, so the pane beside it keeps its 500.
  it('begins its list at the top, and leaves others where they are', async () => {
    await draw(
      <>
        <div className="scroll-content other" />
        <section>
          <FilterInput />
          <div className="scroll-content own" />
        </section>
      </>,
    )
    const panes = [find('.own'), find('.other')]
    for (const pane of panes) pane.scrollTop = 500
    await write('chen')
    expect(panes.map(({ scrollTop }) => scrollTop)).toEqual([0, 500])
  })

  // The first `parentId` only names the list already searched, so the text stays. Going from 'one'
  // to 'two' empties the box and drops the waiting report, which is why a single call is left at
  // the end.
  it('ends with the list that it was for', async () => {
    await render({ onChangeDebounce: 450 })
    await write('chen')
    await render({ parentId: 'one' })
    expect(text()).toBe('chen')
    await render({ parentId: 'two' })
    expect(text()).toBe('')
    await write('chen')
    await pass(450)
    expect(onFilterChange).toHaveBeenCalledExactlyOnceWith('chen')
  })

  // A text from outside waits out 300 ms since the last key: 'n' comes after 100 and is ignored,
  // 'other' after 400 and is taken. The text given on the first draw is not taken either.
  it('stays while the user types, whatever text comes from outside', async () => {
    await render({ autoFilter: 'old' })
    expect(text()).toBe('')
    await write('new')
    await pass(100)
    await render({ autoFilter: 'n' })
    expect(text()).toBe('new')
    await pass(300)
    await render({ autoFilter: 'other' })
    expect(text()).toBe('other')
    await write('mine')
    // The same text coming back ends the wait, so the next one is taken without a pause.
    await render({ autoFilter: 'mine' })
    await render({ autoFilter: 'at once' })
    expect(text()).toBe('at once')
    // The two calls are for 'new' and 'mine'; texts from outside are not reported.
    expect(onFilterChange).toHaveBeenCalledTimes(2)
  })
})

describe('the way to the filter dialog', () => {
  // No default order is given, so any `sortOptions` count as differing, even where the filter is
  // the default.
  const options = (isDefault: boolean, sortOptions?: { currentMethod: 'ascending' }) => ({
    isDefaultFilterOptions: () => isDefault,
    locals: { filterOptions: {}, sortOptions },
  })
  // Lists which of the two marks the button bears, in this order.
  const marker = () =>
    ['show', 'pulse'].filter((name) =>
      find('.FilterInput__filterBtn').classList.contains(`not-default-${name}`),
    )

  it('is marked while the options differ from the defaults, and pulses when they start to', async () => {
    await render({ filterModalOptions: options(false) as never })
    expect(marker()).toEqual(['show', 'pulse'])
    await pass(1000)
    expect(marker()).toEqual(['show'])
    await render({ filterModalOptions: options(true) as never })
    expect(marker()).toEqual([])
    await render({ filterModalOptions: options(true, { currentMethod: 'ascending' }) as never })
    expect(marker()).toEqual(['show', 'pulse'])
  })

  it('reports what was chosen, and nothing when the dialog was dismissed', async () => {
    const filterModalOptions = options(true) as never
    const chosen = { onFilterOptionsUpdate: vi.fn(), onSortOptionsUpdate: vi.fn() }
    await render({ filterModalOptions, ...chosen })
    show.mockRejectedValueOnce(null)
    await click('.FilterInput__filterBtn')
    // A rejected `show` stands for a dismissed dialog.
    expect(chosen.onSortOptionsUpdate).not.toHaveBeenCalled()
    show.mockResolvedValueOnce({ filterOptions: { open: true } })
    await click('.FilterInput__filterBtn')
    expect(show).toHaveBeenLastCalledWith(filterModalOptions)
    expect(chosen.onFilterOptionsUpdate).toHaveBeenCalledExactlyOnceWith({ open: true })
    // The order is reported even when the result has none, so its handler must accept undefined.
    expect(chosen.onSortOptionsUpdate).toHaveBeenCalledExactlyOnceWith(undefined)
  })

  it.each([{ searchOnly: true }, { showFilterOptions: false }])(
    'is missing with %o',
    async (props) => {
      await render(props)
      expect(document.querySelector('button')).toBeNull()
    },
  )
})
