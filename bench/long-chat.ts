import type { Page } from 'playwright-core'
import { logIn } from '../journeys/log-in'
import { pushId } from '../services/data/push-id'
import type { TestServer } from '../services/test-server'
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { measureSteps } from './list-page'

const PROJECT = 'Mast strengthening 2026'
const MESSAGES = 10_000

/** Fills the chat with copies of its first message. */
function addMessages({ read, write, idOf }: TestServer) {
  const chat = idOf('projects', PROJECT)
  const comments = Object.values(
    read('comments') as Record<string, { conversation: { id: string } }>,
  )
  const first = comments.find(({ conversation }) => conversation.id === chat)
  const start = Date.now() - MESSAGES
  const changes: Record<string, unknown> = { [`conversations/${chat}/commentCount`]: MESSAGES }
  for (let index = 0; index < MESSAGES; index += 1) {
    const id = pushId()
    const message = `Anchor ${index} sits. `.repeat(1 + (index % 9))
    changes[`comments/${id}`] = { ...first, message, callouts: null, dateCreated: start + index }
    changes[`conversations-meta/${chat}/links/comments/${id}`] = true
  }
  write(changes)
}

const openChats = (measure: (page: Page) => Promise<number>) =>
  withApp(
    async (server) => {
      addMessages(server)
      const browser = await launchBrowser()
      try {
        const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
        await page.goto(`${server.url}/#/app/chat`)
        await logIn(page)
        await page.locator('.UserChannelItem', { hasText: `project: ${PROJECT}` }).click()
        await page.locator('.ChatItem').first().waitFor()
        return await measure(page)
      } finally {
        await browser.close()
      }
    },
    { hasSampleData: true },
  )

/** Runs in the page: the lengths of the frames while somebody scrolls back through the messages. */
const SCROLL = `new Promise((resolve) => {
  const pane = document.querySelector('.ChatList__messages .MeasuredChatView')
  const times = []
  requestAnimationFrame(function scroll(now) {
    times.push(now)
    pane.scrollTop -= 60
    if (times.length <= 240) requestAnimationFrame(scroll)
    else resolve(times.slice(1).map((time, index) => time - times[index]))
  })
})`

export const longChatFigures: Figure[] = [
  {
    name: `Longest frame while a chat of ${MESSAGES.toLocaleString('en')} messages is scrolled back`,
    budget: 50,
    unit: 'ms',
    measure: () => openChats((page) => measureSteps(() => page.evaluate<number[]>(SCROLL))),
  },
]
