/*
 * Holds a video call from a chat between real browser pages. The first page starts the call, which
 * opens in a window of its own, and a second window joins it, so that each can wait for the
 * other's picture. They exchange a message, then a third person joins and loses access during the
 * call. At the end the windows leave one by one, and the chat must offer to start a new call.
 */
import type { Page } from 'playwright-core'
import type { TestServer } from '../services/test-server'
import { expectSeen, GONE, type Journey } from './journey'
import { logIn } from './log-in'
import { ORGANIZATION } from './steps'

async function join(call: Page) {
  await call.getByText('Click to Join Call').click()
  await call.getByTitle('End call').waitFor()
}

/** Waits until moving pictures of somebody else have arrived. */
const seeOthers = (call: Page) =>
  call.waitForFunction(() => {
    // The width is above zero once the video's size is known, and the time once it plays. Without
    // a video the result is null, and the waiting goes on.
    const video = document.querySelector<HTMLVideoElement>('#cameraSubscriberContainer video')
    return video && video.videoWidth > 0 && video.currentTime > 0
  })

function removeMember(server: TestServer, name: string) {
  const person = server.idOf('personnel', name)
  // Memberships are kept by user id; a person without one is looked up by the personnel id
  // instead.
  const uid = server.read(`personnel/${person}/user/id`) ?? person
  const org = server.idOf('organizations', ORGANIZATION)
  server.write({ [`organizations-meta/${org}/links/members/${uid}`]: null })
}

export const callColleagues: Journey = {
  name: 'Call colleagues from a chat, see them and write to them',
  provokes: GONE,
  async walk({ page, server, open, openElsewhere }) {
    await open('/app/chat')
    await logIn(page)
    await page.getByText('Coast lights to LED').click()
    await page.getByTitle('Start a video call.').click()
    await page.getByText('Add Person').click()
    await page.getByRole('link').and(page.getByTitle('Priya Nair')).click()
    // The wait for the popup begins before the click, as the event could otherwise pass unnoticed.
    const opened = page.waitForEvent('popup')
    await page.getByText('Start call').click()
    const call = await opened
    await join(call)
    // Whoever starts the call must get in without a separate request to join.
    expectSeen(
      server.callsTo('/api/chat-channels').every(({ path }) => !path.includes('join')),
      'no second token',
    )

    // Two pages of one browser can call each other without a call service.
    await page.getByTitle('Join current video call.').waitFor()
    const answered = page.waitForEvent('popup')
    await page.getByTitle('Join current video call.').click()
    const other = await answered
    await join(other)
    await Promise.all([call, other].map(seeOthers))

    await call.getByTitle('Chat').click()
    // The tags must reach the other side as plain characters: as markup they would vanish from the
    // text that is searched for.
    await call.getByPlaceholder('Enter your message here').fill('Is the plate <b>level</b>?')
    await call.keyboard.press('Enter')
    await other.getByTitle('Chat').click()
    await other.getByText('Is the plate <b>level</b>?').waitFor()

    const priya = await openElsewhere('/app/chat')
    await logIn(priya, 'priya.nair@example.com')
    await priya.getByText('Coast lights to LED').first().click()
    const third = priya.waitForEvent('popup')
    await priya.getByTitle('Join current video call.').click()
    await join(await third)
    removeMember(server, 'Priya Nair')
    await (await third).getByText('You have no access to this chat any more').waitFor()

    const closed = other.waitForEvent('close')
    await other.getByTitle('End call').click()
    await closed
    // No picture of others may remain, which holds only when both the removed member and the
    // second window are gone.
    await call.locator('#cameraSubscriberContainer video').waitFor({ state: 'detached' })
    // With the last of them the call is over, and the next one can be started.
    await call.getByTitle('End call').click()
    await page.getByTitle('Start a video call.').waitFor()
  },
}
