/*
 * Measures a chat of 10,000 messages: how soon it opens after a tap, and how smoothly it scrolls
 * back. The messages are written to the server before the browser starts, so the app finds the
 * chat already full. Both figures begin with the chat open, and the one for opening closes it
 * again at the start of each round.
 */
import type { Page } from 'playwright-core'
import { logIn } from '../journeys/log-in'
import { pushId } from '../services/data/push-id'
import type { TestServer } from '../services/test-server'
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { measureSteps, SLOWDOWN, timeFrom } from './list-page'

const PROJECT = 'Mast strengthening 2026'
const MESSAGES = 10_000
/** In ms: the page has come to rest. */
const PAUSE = 700

/** Fills the chat with copies of its first message. */
function addMessages({ read, write, idOf }: TestServer) {
  // The conversation of a project has the same id as the project, so this id finds its comments
  // too.
  const chat = idOf('projects', PROJECT)
  const comments = Object.values(
    read('comments') as Record<string, { conversation: { id: string } }>,
  )
  // The model for all copies. The sample data has to hold at least one message in this chat, as
  // the copies take their conversation and other fields from it.
  const first = comments.find(({ conversation }) => conversation.id === chat)
  const start = Date.now() - MESSAGES
  const changes: Record<string, unknown> = { [`conversations/${chat}/commentCount`]: MESSAGES }
  for (let index = 0; index < MESSAGES; index += 1) {
    const id = pushId()
    // One to nine sentences in turn: message 0 has one, message 8 has nine, and message 9 has one
    // again. The rows thus differ in height.
    const message = `Anchor ${index} sits. `.repeat(1 + (index % 9))
    // The messages lie one ms apart and end just before now, so their order is clear and none is
    // dated in the future.
    changes[`comments/${id}`] = { ...first, message, callouts: null, dateCreated: start + index }
    // A message needs this link besides its own record, as the conversation lists its comments
    // here.
    changes[`conversations-meta/${chat}/links/comments/${id}`] = true
  }
  // All in one write, so the server takes 20,001 changes at once and not one after another.
  write(changes)
}

const openChat = (page: Page) =>
  page.locator('.UserChannelItem', { hasText: `project: ${PROJECT}` }).click()

const openChats = (measure: (page: Page) => Promise<number>) =>
  withApp(
    async (server) => {
      addMessages(server)
      const browser = await launchBrowser()
      try {
        const page = await browser.newPage({ viewport: { width: 390, height: 844 } })
        await page.goto(`${server.url}/#/app/chat`)
        await logIn(page)
        await openChat(page)
        await page.locator('.ChatItem').first().waitFor()
        return await measure(page)
      } finally {
        await browser.close()
      }
    },
    { hasSampleData: true },
  )

const measureOpening = async (page: Page) => {
  const session = await page.context().newCDPSession(page)
  // Set here and not in openChats, so the scrolling runs at full speed.
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN })
  return measureSteps(async () => {
    await page.locator('.ChatChannelModal').getByTitle('Close').click()
    // Messages still on the page would end the timing at once, so the old chat has to be gone
    // before the next tap.
    await page.locator('.ChatChannelModal').waitFor({ state: 'detached' })
    await page.waitForTimeout(PAUSE)
    return [await timeFrom(page, 'click', '.ChatItem', () => openChat(page))]
  })
}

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
    name: `A tap on a chat of ${MESSAGES.toLocaleString('en')} messages until the newest show, processor slowed four times`,
    budget: 500,
    unit: 'ms',
    measure: () => openChats(measureOpening),
  },
  {
    name: `Longest frame while a chat of ${MESSAGES.toLocaleString('en')} messages is scrolled back`,
    budget: 50,
    unit: 'ms',
    // Each round gives 240 frame lengths, the gaps between 241 times, and each of them is a step
    // for measureSteps.
    measure: () => openChats((page) => measureSteps(() => page.evaluate<number[]>(SCROLL))),
  },
]
