/*
 * Draws an indicator inside its container and checks which presses open the chat, and with what
 * payload.
 */
import { expect, it, vi } from 'vitest'
import { directivesModule } from '~/core-components/small-directives'
import { startLegacy } from '~/core-components/test-legacy'
import { commentElementsModule } from '.'

it('opens the chat of its record by a press, also beside it, and by the keyboard', () => {
  const dispatch = vi.fn()
  // The store is a bare spy, so an opened chat shows as one dispatched action.
  const { draw } = startLegacy([directivesModule, commentElementsModule], {
    $ngRedux: { dispatch } as never,
    $persistentCacheFactory: Object.assign(() => ({}), { get: () => ({}) }) as never,
  })
  const page = draw(
    `<div comment-indicator-container><b>Crew</b>
      <comment-indicator commentable="team" allow-nav="1"></comment-indicator></div>`,
    { team: { id: 't1', collection: 'teams' } },
  )
  const indicator = page.querySelector('comment-indicator') as HTMLElement
  expect([indicator.getAttribute('role'), indicator.tabIndex]).toEqual(['button', 0])
  // The bold text, the indicator and Enter open the chat once apiece, the letter does not. A click
  // on the indicator that also reached the container would make a fourth call.
  page.querySelector('b')?.click()
  indicator.click()
  indicator.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  indicator.dispatchEvent(new KeyboardEvent('keydown', { key: 'a', bubbles: true }))
  expect(dispatch.mock.calls.map(([{ payload }]) => payload)).toEqual(
    Array(3).fill(
      expect.objectContaining({ target: { id: 't1', collection: 'teams' }, allowNav: true }),
    ),
  )
})
