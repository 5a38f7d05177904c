/*
 * Draws a component that does nothing but call the hook, and counts the requests as mode and
 * hasMore change.
 */
import { expect, it, vi } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { openPage } from '~/core-components/test-components'
import { useAllPages } from './use-all-pages'

const { draw } = openPage()
const onLoadMore = vi.fn()

function Tasks(props: { hasMore: boolean; mode: ViewMode }) {
  useAllPages({ ...props, onLoadMore })
  return null
}

it('fetches one page after another without a hand on the screen, until one is the last or fails', async () => {
  const asked: number[] = []
  for (const [mode, hasMore] of [
    [ViewMode.LOADING, false],
    [ViewMode.SUCCESS, true],
    [ViewMode.LOADING_MORE, true],
    [ViewMode.SUCCESS, true],
    [ViewMode.ENONET, true],
    [ViewMode.SUCCESS, false],
  ] as const) {
    await draw(<Tasks mode={mode} hasMore={hasMore} />)
    // A running total: it rises at the two drawings that have both SUCCESS and more to come, and
    // stays at 2 after the failure and after the last page.
    asked.push(onLoadMore.mock.calls.length)
  }
  expect(asked).toEqual([0, 1, 1, 2, 2, 2])
})
