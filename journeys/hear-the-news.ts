import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { expectSoon, type Journey } from './journey'
import { logIn } from './log-in'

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

export const hearTheNews: Journey = {
  name: 'Hear of a colleague’s work as it happens, and of a call while the app is closed',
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
  },
}
