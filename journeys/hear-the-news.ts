import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION, press } from './steps'

const PROJECT = 'Mast strengthening 2026'
const CALL = { type: 'video-chat-invite', channelId: 'c1', sessionId: 's1' }

/** What a colleague does meanwhile, on a page that is none of this journey's. */
async function finishProject(server: TestServer, name: string) {
  const ask = async (method: string, path: string, body: object, token = '') => {
    const headers = { Authorization: `Bearer ${token}` }
    const answer = await fetch(`${server.url}/api${path}`, {
      method,
      headers,
      body: JSON.stringify(body),
    })
    return answer.json() as Promise<{ idToken: string }>
  }
  const account = { username: 'ines.okafor@example.com', password: 'field-work' }
  const { idToken } = await ask('POST', '/auth/token', { grantType: 'password', ...account })
  const id = server.idOf('projects', name)
  await ask('PATCH', `/projects/status/${id}`, { status: 'complete' }, idToken)
}

/** Sends a push as the browser's push service would, and waits until the device shows it. */
async function push(page: Page, message: { title: string; data: object }) {
  await page.evaluate(async () => void (await navigator.serviceWorker.ready))
  const browser = await page.context().newCDPSession(page)
  const registered = new Promise<string>((resolve) => {
    browser.on('ServiceWorker.workerRegistrationUpdated', ({ registrations: [first] }) => {
      if (first) resolve(first.registrationId)
    })
  })
  await browser.send('ServiceWorker.enable')
  await browser.send('ServiceWorker.deliverPushMessage', {
    origin: new URL(page.url()).origin,
    registrationId: await registered,
    data: JSON.stringify(message),
  })
  const isShown = () =>
    page.evaluate(async (title) => {
      const registration = await navigator.serviceWorker.ready
      const notifications = await registration.getNotifications()
      return notifications.length === 1 && notifications[0]?.title === title
    }, message.title)
  await expectSoon(isShown, 'the push')
}

const markOf = (page: Page, entry: string) =>
  page.locator('.MainMenu__nav__unread_show', { hasText: entry })

/** In ms: long enough for a mark that should stay to be taken away. */
const A_LOOK = 8000

/** The menu marks what came until its member has seen that, and not something else. */
async function seeSome(page: Page, server: TestServer) {
  const person = server.idOf('personnel', 'Priya Nair')
  const uid = server.read(`personnel/${person}/user/id`) ?? person
  const come = (name: string, id: string) =>
    server.write({
      [`users-metrics/${uid}/data/${name}`]: { id, date: Date.now(), isRead: false },
    })
  const isSeen = (name: string) => server.read(`users-metrics/${uid}/data/${name}/isRead`) === true

  come('latestConversation', server.idOf('projects', PROJECT))
  await markOf(page, 'Chat').waitFor()
  await page.getByText('Project Chat').filter({ visible: true }).click()
  await expectSoon(() => isSeen('latestConversation'), 'the news of an open chat to be read')
  await markOf(page, 'Chat').waitFor({ state: 'detached' })
  come('latestConversation', 'another')
  await markOf(page, 'Chat').waitFor()
  await page.waitForTimeout(A_LOOK)
  expectSeen(!isSeen('latestConversation'), 'the news of another chat to stay')
  await press(page, 'Close')

  come('latestPriority', 'known')
  await markOf(page, 'Home').waitFor()
  await page.context().setOffline(true)
  await page.locator('.MainMenu__nav', { hasText: 'Home' }).click()
  await page.waitForTimeout(A_LOOK)
  await page.locator('.MainMenu__nav', { hasText: 'Activity Feed' }).click()
  come('latestPriority', 'urgent')
  await page.context().setOffline(false)
  await page.waitForTimeout(A_LOOK)
  await markOf(page, 'Home').waitFor()
  expectSeen(!isSeen('latestPriority'), 'work that came meanwhile to be news')
}

export const hearTheNews: Journey = {
  name: 'Hear of a colleague’s work as it happens, and of a call while the app is closed',
  provokes: [/net::ERR_/, /Client is offline/],
  async walk({ page, server, open }) {
    await page.context().grantPermissions(['notifications'])
    await open('/app/my-feed')
    await logIn(page, 'priya.nair@example.com')
    await page.getByText('Coast lights to LED status changed to In Progress').waitFor()
    await finishProject(server, 'Coast lights to LED')
    const news = 'Coast lights to LED status changed to Complete from In Progress by Ines Okafor'
    // The latest entry comes first.
    await page.locator('.FeedItem').first().getByText(news).waitFor()

    await push(page, { title: 'Ines calls', data: CALL })

    await open('/app/organizations')
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, PROJECT)
    await page.locator('.AppNavigation__heading:visible', { hasText: 'Assets' }).waitFor()
    await open('/app/projects/tasks')
    await seeSome(page, server)
  },
}
