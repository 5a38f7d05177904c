/*
 * Checks that news reaches open pages and stays marked until its member has really seen it.
 * hearOfAll follows one member through a feed entry caused over the API, a push shown by the
 * service worker, and the chat mark in the menu. Beside it, missNothing runs once for each member
 * in OUTAGES, with a page that loses its network in that member's way. They share one server but
 * write under different members, so their marks do not mix.
 */
import type { Page } from 'playwright-core'
import { openSlowLine } from '../bench/slow-line'
import type { TestServer } from '../services/test-server'
import { goTo } from './every-page'
import { expectSeen, expectSoon, type Journey, type Visit } from './journey'
import { logIn } from './log-in'
import { becomePhone } from './phone'
import { chooseCard, ORGANIZATION } from './steps'

type SlowLine = Awaited<ReturnType<typeof openSlowLine>>
type SetOnline = (isOnline: boolean) => Promise<void>

const PROJECT = 'Mast strengthening 2026'
const CALL = { type: 'video-chat-invite', channelId: 'c1', sessionId: 's1' }

/** What a colleague does meanwhile, on a page that is none of this journey's. */
async function finishProject(server: TestServer, name: string) {
  // The change goes through the API and not through server.write, as the feed entry awaited later
  // names who made it. The first call has no token yet and fetches the one that the second needs.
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
  const { origin } = new URL(page.url())
  let registrationId = ''
  // Listening starts before ServiceWorker.enable, because enabling is what makes the browser
  // report the registrations it has. Those that are deleted or belong to another origin are passed
  // over.
  browser.on('ServiceWorker.workerRegistrationUpdated', ({ registrations }) => {
    for (const { scopeURL, isDeleted, ...registration } of registrations)
      if (!isDeleted && scopeURL.startsWith(origin)) registrationId = registration.registrationId
  })
  await browser.send('ServiceWorker.enable')
  const data = JSON.stringify(message)
  const isShown = () =>
    page.evaluate(async (title) => {
      const registration = await navigator.serviceWorker.ready
      const notifications = await registration.getNotifications()
      // Exactly one: a push that is delivered twice must not leave two notifications.
      return notifications.length === 1 && notifications[0]?.title === title
    }, message.title)
  // A busy browser may drop one unheard. One that comes again takes the place of the first.
  await expectSoon(async () => {
    // Until the registration is known, a round sends nothing and just waits its second.
    if (registrationId)
      await browser.send('ServiceWorker.deliverPushMessage', { origin, registrationId, data })
    await page.waitForTimeout(1000)
    return isShown()
  }, 'the push')
}

const markOf = (page: Page, entry: string) =>
  page.locator('.MainMenu__nav__unread_show', { hasText: entry })

/** In ms: long enough for a mark that should stay to be taken away. */
const A_LOOK = 8000

/** What has come to a member last. */
function newsOf(server: TestServer, member: string) {
  const person = server.idOf('personnel', member)
  // The marks lie under the user's id where the member has one, else under the member's own.
  const path = `users-metrics/${server.read(`personnel/${person}/user/id`) ?? person}/data`
  return {
    come: (name: string, id: string) =>
      server.write({ [`${path}/${name}`]: { id, date: Date.now(), isRead: false } }),
    // Nothing but true counts, so an entry that is missing is unseen too.
    isSeen: (name: string) => server.read(`${path}/${name}/isRead`) === true,
  }
}

/** The menu marks what came until its member has seen that, and not something else. */
async function seeSome(page: Page, server: TestServer) {
  const { come, isSeen } = newsOf(server, 'Priya Nair')
  come('latestConversation', server.idOf('projects', PROJECT))
  await markOf(page, 'Chat').waitFor()
  await page.getByText('Project Chat').filter({ visible: true }).click()
  await expectSoon(() => isSeen('latestConversation'), 'the news of an open chat to be read')
  await markOf(page, 'Chat').waitFor({ state: 'detached' })
  come('latestConversation', 'another')
  await markOf(page, 'Chat').waitFor()
  // The project's chat is still open. A page that marked whatever came last as read, without
  // comparing ids, would do so within this time.
  await page.waitForTimeout(A_LOOK)
  expectSeen(!isSeen('latestConversation'), 'the news of another chat to stay')
}

/** The ways in which a page loses its network, and a member for each. */
const OUTAGES: Record<string, (page: Page, line: SlowLine) => Promise<SetOnline>> = {
  'Tomas Berg': async (page) => (isOnline) => page.context().setOffline(!isOnline),
  'Jonah Whitfield': async (page, { url }) => (await becomePhone(page, url)).setOnline,
  // Nobody tells the page.
  'Ines Okafor': async (_page, line) => async (isOnline) => (isOnline ? line.revive() : line.die()),
}

/** Whoever looks at home without a network has not seen what comes meanwhile. */
async function missNothing({ server, openElsewhere }: Visit, member: string) {
  const { come, isSeen } = newsOf(server, member)
  const page = await openElsewhere()
  // A line for this member alone, so that letting it die cuts off this page and leaves the others
  // connected.
  const line = await openSlowLine(server.port)
  const setOnline = await OUTAGES[member]?.(page, line)
  await page.goto(`${line.url}/#/app/my-feed`)
  // Only the first space becomes a dot: 'Ab Cd' would log in as 'ab.cd'.
  await logIn(page, `${member.toLowerCase().replace(' ', '.')}@example.com`)
  const look = async () => {
    await goTo(page, 'app.user-home', {})
    await page.getByText('My Pins').filter({ visible: true }).waitFor()
    await page.waitForTimeout(A_LOOK)
    await goTo(page, 'app.user-activity', {})
  }
  await look()
  come('latestPriority', 'known')
  // A phone's menu is closed.
  await markOf(page, 'Home').waitFor({ state: 'attached' })
  await setOnline?.(false)
  await look()
  // By now the page has left home, and what came before that visit was the older news. Coming back
  // online must not mark this one as read on the strength of that visit.
  come('latestPriority', 'urgent')
  await setOnline?.(true)
  await page.waitForTimeout(A_LOOK)
  await markOf(page, 'Home').waitFor({ state: 'attached' })
  expectSeen(!isSeen('latestPriority'), `work that came meanwhile to be news to ${member}`)
  line.close()
}

async function hearOfAll({ page, server, open }: Visit) {
  await page.context().grantPermissions(['notifications'])
  await open('/app/my-feed')
  await logIn(page, 'priya.nair@example.com')
  // The older entry shows that the feed is loaded, so the next one has to arrive on an open page.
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
}

export const hearTheNews: Journey = {
  name: 'Hear of a colleague’s work as it happens, and of a call while the app is closed',
  provokes: [/net::ERR_/, /Client is offline/],
  async walk(visit) {
    // The outages start here, before hearOfAll is called, and run beside it. The first one that
    // fails makes the whole walk fail.
    const missNone = Object.keys(OUTAGES).map((member) => missNothing(visit, member))
    await Promise.all([hearOfAll(visit), ...missNone])
  },
}
