/*
 * Checks how a text message is drawn and how mentions are found in a text. `show` draws one
 * message and returns its pieces, the mentions set apart and the links. Joining the pieces has to
 * give the message again, which shows that no letter was lost or doubled.
 */
import { expect, it } from 'vitest'
import type { Callout } from '~/comments/chat-records'
import { find, openPage } from '~/core-components/test-components'
import { getValidCallouts } from './callouts'
import { ChatTextItemView } from './chat-text-item'

const { draw } = openPage()

const show = async (message: string, callouts?: Callout[] | null) => {
  await draw(
    <ChatTextItemView
      date={Date.now()}
      sender="Ann"
      senderInitial="A"
      message={message}
      callouts={callouts}
    />,
  )
  const text = find('.ChatItem__text')
  // Each child node is one part, so a mention counts apart from the plain text around it.
  return {
    parts: Array.from(text.childNodes, ({ textContent }) => textContent),
    called: Array.from(text.querySelectorAll('.ChatItem__callout'), (span) => span.textContent),
    links: Array.from(text.querySelectorAll('a'), ({ href, target }) => [href, target]),
  }
}
const call = (token: string, idx: number): Callout => ({
  token,
  idx,
  id: token,
  collection: 'users',
})

it.each([
  ['to @Ann and @Bob', [call('@Ann', 3), call('@Bob', 12)], ['to ', '@Ann', ' and ', '@Bob']],
  ['@Ann, come', [call('@Ann', 0)], ['@Ann', ', come']],
  ['nobody', [], ['nobody']],
  ['nobody', null, ['nobody']],
])('of %j it sets apart whom it calls', async (message, callouts, parts) => {
  const shown = await show(message, callouts)
  expect(shown.parts).toEqual(parts)
  expect(shown.called).toEqual((callouts ?? []).map(({ token }) => token))
})

// The comma after the address stays outside the link, and a bare file name remains text.
it('makes links of web addresses, which open a window of their own, and of nothing that runs', async () => {
  const { links, parts } = await show(
    'see https://files.example.com/n-204, not javascript:alert(1) or photos.zip',
  )
  expect(links).toEqual([['https://files.example.com/n-204', '_blank']])
  expect(parts.join('')).toBe(
    'see https://files.example.com/n-204, not javascript:alert(1) or photos.zip',
  )
})

it('finds whom a text names, also where one name begins with another', async () => {
  const [lee, leeds, gone] = ['@Ann Lee', '@Ann Leeds', '@Bob'].map((token) => call(token, 0))
  const message = '@Ann Leeds @Ann Lee please check'
  const callouts = getValidCallouts(message, [lee, leeds, gone] as Callout[])
  expect(callouts.map(({ token, idx }) => [token, idx])).toEqual([
    ['@Ann Leeds', 0],
    ['@Ann Lee', 11],
  ])
  expect((await show(message, callouts)).parts.join('')).toBe(message)
  const broken = [call('@Ann Lee', 0), call('@Ann Leeds', 0), call('@Bob', 4)]
  expect((await show(message, broken)).parts.join('')).toBe(message)
})
