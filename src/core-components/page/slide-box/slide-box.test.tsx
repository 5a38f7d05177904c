/*
 * Walks through the slides by made-up swipes and by a click on a tab, and reads which slide is
 * current from the label of its input. The inputs also show that all slides stay mounted.
 */
import { act } from 'react'
import { expect, it, vi } from 'vitest'
import { click, openPage } from '~/core-components/test-components'
import { recognizePans } from '~/platform/pan-gesture'
import { StoreProvider } from '~/state/components/fuse'
import { buildTestStore } from '~/state/epics/test-store'
import { SlideBox } from '.'

vi.mock('~/platform/pan-gesture')

const { draw } = openPage()
const store = buildTestStore(() => ({ router: {} }), [])
const shown = () =>
  document.querySelector('.SlideBox__slide_current')?.querySelector('input')?.ariaLabel
const show = (...titles: string[]) =>
  draw(
    <StoreProvider store={store as never}>
      <SlideBox
        slides={titles.map((title) => ({ title, content: <input aria-label={title} /> }))}
      />
    </StoreProvider>,
  )
/**
 * The gesture module is mocked, so this calls the handler that the box registered last.
 */
const swipe = (distance: number) => {
  const notices = vi.mocked(recognizePans).mock.lastCall?.[1]
  act(() => notices?.onEnd(distance))
}

it('leads round and round by swipes, and anywhere by its tabs', async () => {
  await show('Feed', 'Tasks', 'Requirements')
  const way = [shown()]
  // -20 is below the 50 px that count. The fourth swipe goes from index 2 to (2 + 1) % 3 = 0, the
  // last one back to 2.
  for (const distance of [-80, -20, -80, -80, 80]) {
    swipe(distance)
    way.push(shown())
  }
  expect(way).toEqual(['Feed', 'Tasks', 'Tasks', 'Requirements', 'Feed', 'Requirements'])
  await click('.NavigationBar__link:nth-of-type(2)')
  expect(shown()).toBe('Tasks')
  // What is typed in a slide outlives the way to another one.
  expect(document.querySelectorAll('input')).toHaveLength(3)
  // The index is still 1 here and is limited to the only slide left.
  await show('Feed')
  expect([shown(), document.querySelector('.SlideBox_tabbed')]).toEqual(['Feed', null])
})
