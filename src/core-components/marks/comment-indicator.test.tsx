/*
 * Draws the indicator with different props and checks the class of its sign, its unread dot, its
 * title and its click.
 */
import { expect, it, vi } from 'vitest'
import { ViewMode } from '~/core-components/enums'
import { click, find, openPage } from '~/core-components/test-components'
import { CommentIndicatorView } from './comment-indicator'

const { draw } = openPage()

// Without a mode the sign is that of loading. A lost network wins over `hasComments`, as the mode
// is looked at first.
it.each([
  [{}, 'loading'],
  [{ mode: ViewMode.ENONET, hasComments: true }, 'error'],
  [{ mode: ViewMode.SUCCESS }, 'empty'],
  [{ mode: ViewMode.SUCCESS, hasComments: true }, 'full'],
])('with %o its sign is that of "%s"', async (props, state) => {
  await draw(<CommentIndicatorView {...props} />)
  expect(find('i').className).toBe(`CommentIndicator__icon CommentIndicator__icon_${state}`)
  expect(document.querySelector('.CommentIndicator__dot')).toBeNull()
})

it('tells of what is unread, and carries its title where it is asked to', async () => {
  const onClick = vi.fn()
  await draw(<CommentIndicatorView defaultChatTitle="Task Chat" hasUnread onClick={onClick} />)
  expect(find('.CommentIndicator__dot_show')).toBeTruthy()
  // The default title reaches the tooltip, but stays out of the button's text until `displayTitle`
  // is set.
  expect([find('button').title, find('button').textContent]).toEqual(['Task Chat', ''])
  await draw(<CommentIndicatorView title="Chat" displayTitle onClick={onClick} />)
  expect(find('.CommentIndicator__title').textContent).toBe('Chat')
  await click('button')
  expect(onClick).toHaveBeenCalledOnce()
})
