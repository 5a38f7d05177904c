/*
 * Checks that answers typed without a network are neither lost nor allowed to overwrite a
 * colleague's. Two people open the same asset, one on a phone whose network the journey switches
 * off and on. The phone's answer waits through a reload, is sent beside the colleague's, survives
 * a server error and finally meets a tag that was removed. Each part builds on the values that the
 * one before has stored.
 */
import type { Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { buttonOf, ORGANIZATION, press } from './steps'

const tags = (page: Page) => page.locator('.AssetTags:visible')

async function openAsset(page: Page, email?: string) {
  await logIn(page, email)
  await page.locator('.card:visible', { hasText: ORGANIZATION }).click()
  // Built from the page's own origin, so the same steps serve the phone and the colleague.
  await page.goto(`${new URL(page.url()).origin}/#/app/assets`)
  const card = page.locator('.AssetCard', { hasText: 'Scar Top mast' })
  await card.getByText('Overview').first().click()
  await tags(page).getByText('Meter number').waitFor()
}

/** At the mast there is no network; whoever reads the fuse has one. */
export const answerTagsOffline: Journey = {
  name: 'Answer what the tags of an asset ask offline, and send it by one tap',
  provokes: [...LOST_NETWORK, /A fault that was asked for/],
  async walk({ page, open, openElsewhere, server }) {
    const phone = await becomePhone(page, server.url)
    await open('/app/organizations')
    await openAsset(page)
    const colleague = await openElsewhere('/app/organizations')
    await openAsset(colleague, 'tomas.berg@example.com')

    await press(page, 'Edit Data')
    const meter = tags(page).getByLabel('Meter number')
    await phone.setOnline(false)
    await meter.fill('4711')
    await press(page, 'Save')
    await page.getByText('You must be online to do this').waitFor()
    expectSeen((await meter.inputValue()) === '4711', 'the answers still open')
    await page.reload()
    const waiting = tags(page).locator('.UnsavedAnswers')
    await waiting.getByText('4711').waitFor()
    await press(page, 'Edit Data')
    // Cancel closes the editor only; the answer waiting to be sent must still be there afterwards.
    await buttonOf(page, 'Cancel').click()
    await waiting.getByText('4711').waitFor()

    // The colleague answers another tag while 4711 is still waiting. Sending it later must leave
    // the 16 in place, so both pages are checked for both values.
    await press(colleague, 'Edit Data')
    await tags(colleague).getByLabel('Main fuse').fill('16')
    await press(colleague, 'Save')
    await buttonOf(colleague, 'Edit Data').waitFor()
    await phone.setOnline(true)
    await waiting.getByRole('button', { name: 'Save' }).click()
    await waiting.waitFor({ state: 'detached' })
    for (const shown of [page, colleague])
      for (const answer of ['4711', '16']) await tags(shown).getByText(answer).waitFor()

    // What the server has failed to store is sent again by the next try.
    server.addFault({ path: 'queue/form-responses/update', status: 500 })
    await press(page, 'Edit Data')
    await meter.fill('4712')
    await press(page, 'Save')
    await page.getByText('An unexpected error occurred').waitFor()
    // Nothing is typed again: the editor must still hold 4712 after the error.
    await press(page, 'Save')
    await tags(colleague).getByText('4712').waitFor()

    // The server keeps what was answered to a tag that has gone, but nobody sees it there.
    await press(page, 'Edit Data')
    await phone.setOnline(false)
    await meter.fill('4713')
    await press(page, 'Save')
    await page.getByText('You must be online to do this').waitFor()
    // Leaves the asset while offline, so the waiting answer has to be brought up on a page that
    // does not show its tags.
    await open('/app/settings')
    const [asset, tag] = [server.idOf('assets', 'Scar Top mast'), 'Power supply']
    // The key of a link is the asset's id directly followed by the tag's, with nothing between.
    server.write({ [`data-tag-links/${asset}${server.idOf('data-tags', tag)}`]: null })
    await phone.setOnline(true)
    await page.locator('.Conflict', { hasText: 'Meter number' }).getByText('4713').waitFor()
    await press(page, 'OK')
  },
}
