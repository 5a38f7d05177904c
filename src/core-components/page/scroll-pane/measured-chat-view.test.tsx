/*
 * Sets a pane's heights and scroll position by hand, then checks when it asks for more and where
 * it leaves its reader. Drawing clears the loader's record, so a count covers what came after the
 * last draw or clearing. Heights must be given before any scrolling, as the pane ignores scroll
 * events while its height is zero.
 */
import { expect, it, vi } from 'vitest'
import { click, find, openMeasuredPage, pass, send } from '~/core-components/test-components'
import { MeasuredChatView, type MeasuredChatViewProps } from '.'

const { draw, resize } = openMeasuredPage()
const onInfiniteLoad = vi.fn<(event?: unknown) => unknown>()

/**
 * The reset also drops what the loader was told to do, so a test sets its promise or failure after
 * drawing.
 */
const show = (props: Partial<MeasuredChatViewProps> = {}) => {
  onInfiniteLoad.mockReset()
  return draw(
    <MeasuredChatView className="pane" onInfiniteLoad={onInfiniteLoad} {...props}>
      <p>rows</p>
    </MeasuredChatView>,
  )
}
/**
 * Content of 220 in a view of 600 gives a scrollHeight of 600, so only offsetHeight tells that the
 * pane is short.
 */
const measure = (view: number, content: number) =>
  resize({
    '.pane': { clientHeight: view, scrollHeight: Math.max(view, content) },
    '.MeasuredChatView__content': { offsetHeight: content },
  })
const scrollTo = async (scrollTop: number) => {
  Object.assign(find('.pane'), { scrollTop })
  await send('.pane', new Event('scroll'))
}

it('asks for more until what it holds fills it, but never while more is on its way', async () => {
  await show()
  await measure(600, 220)
  expect(onInfiniteLoad).toHaveBeenCalledExactlyOnceWith()
  await show({ isInfiniteLoading: true })
  await measure(600, 440)
  expect(onInfiniteLoad).not.toHaveBeenCalled()
  await show()
  await pass()
  expect(onInfiniteLoad).toHaveBeenCalledOnce()
  onInfiniteLoad.mockClear()
  await measure(600, 600)
  // Exactly 600 in 600 is not short, and content without height counts as not measured yet, not as
  // short.
  await measure(600, 0)
  expect(onInfiniteLoad).not.toHaveBeenCalled()
})

it.each([
  ['the bottom', false, 1350, 1395],
  ['the top', true, 50, 5],
])(
  'asks near %s, once for each load, also after one that failed',
  async (_end, flipped, far, near) => {
    await show({ flipped })
    await measure(600, 2000)
    let fail = (_reason: unknown) => {}
    onInfiniteLoad.mockImplementation(
      () =>
        new Promise((_done, reject) => {
          fail = reject
        }),
    )
    await scrollTo(far)
    expect(onInfiniteLoad).not.toHaveBeenCalled()
    // With 2000 in 600, 1395 leaves 5 px to the bottom, within the threshold of 10, while 1350
    // leaves 50. The place changes by a pixel each time because the pane skips a scroll event that
    // finds it where it was.
    await scrollTo(near)
    await scrollTo(near + 1)
    expect(onInfiniteLoad).toHaveBeenCalledOnce()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    fail(new Error('offline'))
    await pass()
    await scrollTo(near)
    expect(onInfiniteLoad).toHaveBeenCalledTimes(2)
  },
)

it('stays at its newest message when the browser scrolls a pane that has just grown', async () => {
  await show({ flipped: true })
  await measure(560, 2000)
  // A message has come too, and neither is measured yet.
  Object.assign(find('.pane'), { clientHeight: 600, scrollHeight: 2080 })
  // 1400 is the old bottom in the grown view, 2000 - 600, but 80 px short of the new one. The
  // changed heights keep this from being taken for a reader who left the bottom.
  await scrollTo(1400)
  await measure(600, 2080)
  expect(find('.pane').scrollTop).toBe(2080)
  await scrollTo(900)
  await measure(600, 2160)
  expect(find('.pane').scrollTop).toBe(900)
})

it('outlives a load that failed before its first rows filled it', async () => {
  await show()
  onInfiniteLoad.mockRejectedValue(new Error('offline'))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  await measure(600, 220)
  // The new height matters: the pane does not ask twice for the same loading state and heights.
  await measure(600, 230)
  expect(onInfiniteLoad).toHaveBeenCalledTimes(2)
})

it('leaves the asking to its button when it has one', async () => {
  const button = { loadMoreButton: 'More', showLoadMoreButton: true, loadMoreClassName: 'more' }
  await show(button)
  await measure(600, 2000)
  await scrollTo(1400)
  expect(onInfiniteLoad).not.toHaveBeenCalled()
  await click('.more')
  expect(onInfiniteLoad).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ type: 'click' }))
})

it('asks again at its end for as long as pages bring nothing to show', async () => {
  const end = { usePropLoading: true }
  await show(end)
  await measure(600, 2000)
  await scrollTo(1395)
  expect(onInfiniteLoad).toHaveBeenCalledOnce()
  await show({ ...end, isInfiniteLoading: true })
  // The heights are as before, so the end of the load alone leads to this request.
  await show(end)
  await pass()
  expect(onInfiniteLoad).toHaveBeenCalledOnce()
})

it('moves no reader at its end while more is loaded there, and asks for one page only', async () => {
  const start = { flipped: true, usePropLoading: true }
  await show(start)
  await measure(600, 2000)
  vi.spyOn(find('.pane'), 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 390, 600))
  let above = 20
  vi.spyOn(find('p'), 'getBoundingClientRect').mockImplementation(
    () => ({ top: above - find('.pane').scrollTop, height: 40 }) as DOMRect,
  )
  vi.spyOn(document, 'elementsFromPoint').mockImplementation(() => [find('p')])
  await scrollTo(5)
  expect(onInfiniteLoad).toHaveBeenCalledOnce()
  above += 56
  await show({ ...start, isInfiniteLoading: true })
  // The row stood at 20 - 5 = 15 and now stands at 71, so the pane moves from 5 by 56.
  expect(find('.pane').scrollTop).toBe(61)
  above += 2000 - 56
  await show(start)
  await pass()
  // The row must be back at 15: 2020 - 2005. The place is restored before the pane considers
  // asking, so it no longer counts as near the top.
  expect(find('.pane').scrollTop).toBe(2005)
  expect(onInfiniteLoad).not.toHaveBeenCalled()
})
