/*
 * Follows one data tag from its making to its end, with two members on the same asset. The first
 * member makes the tag and answers its form, and the second shows that changes arrive and that two
 * answers to one question meet in a conflict. Then the journey writes to the database itself, so
 * that a question, the tag's link and at last the asset vanish while an answer is being entered.
 * The steps build on each other: each starts from the answers and the open pages that the one
 * before has left.
 */
import type { Page } from 'playwright-core'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseEntry, ORGANIZATION, press } from './steps'

const tags = (page: Page) => page.locator('.AssetTags:visible')

async function openAsset(page: Page, email?: string) {
  await logIn(page, email)
  await page.locator('.card:visible', { hasText: ORGANIZATION }).click()
  await page.getByTitle('Assets').click()
  const card = page.locator('.AssetCard', { hasText: 'Settle exchange roof' })
  await card.getByText('Overview').first().click()
}

/** While another member looks at the same asset, and the server is out of order once. */
export const tagAnAsset: Journey = {
  name: 'Make a data tag, put it on an asset, and answer what it asks',
  provokes: [/A fault that was asked for/],
  async walk({ page, open, openElsewhere, server }) {
    await open('/app/organizations')
    await openAsset(page)
    const elsewhere = await openElsewhere('/app/organizations')
    await openAsset(elsewhere, 'tomas.berg@example.com')

    // Its one tag asks nothing.
    await tags(page).getByText('No data tags').waitFor()
    await press(page, 'Add')
    await page.locator('.ChoiceRow').first().waitFor()
    await press(page, 'Options')
    await chooseEntry(page, 'Manage Data Tags')
    await press(page, 'Create Data Tag')
    await page.getByPlaceholder('Tag Name').fill('Way up')
    await press(page, 'No Form Selected')
    await page.getByRole('option', { name: 'Power supply' }).click()
    await press(page, 'Save')
    await page.getByText('Saved Way up!').waitFor()
    await page.locator('.ViewHeader__backButton:visible').click()
    await page.locator('.ChoiceRow', { hasText: 'Way up' }).click()
    await press(page, 'Save')
    await page.getByText('Tag Added!').waitFor()
    await page.locator('.ViewHeader__backButton:visible').click()
    await tags(elsewhere).getByText('Meter number').waitFor()

    await press(page, 'Edit Data')
    const meter = tags(page).getByLabel('Meter number')
    await meter.waitFor()
    // The names tell what the three presses pass: Cancel, then Save, then the first field, where
    // the focus must be.
    for (const _ of ['Cancel', 'Save', 'Meter number']) await page.keyboard.press('Tab')
    const hasFocus = await meter.evaluate((field) => field === document.activeElement)
    expectSeen(hasFocus, 'the keyboard in the first answer')
    await meter.fill('4711')
    await tags(page).getByLabel('Main fuse').fill('16')
    server.addFault({ path: 'queue/form-responses/update', status: 500 })
    await press(page, 'Save')
    await page.getByText('An unexpected error occurred').waitFor()
    // What Save was pressed for waits on the device; this goes with the page.
    await tags(page).getByLabel('Main fuse').fill('20')
    // The wait for the dialog begins before the click that causes it. The click may not finish
    // until the question is answered, so both run together; dismissing it keeps the member on the
    // page.
    const asked = page.waitForEvent('dialog').then((question) => question.dismiss())
    await Promise.all([asked, page.getByTitle('Projects').click()])
    // The failed save and the refused departure must both leave the entered answers in the form.
    expectSeen((await meter.inputValue()) === '4711', 'what was entered')
    await press(page, 'Save')
    await tags(elsewhere).getByText('4711').waitFor()

    // Both read the meter anew.
    for (const [member, count] of [
      [page, '4712'],
      [elsewhere, '4713'],
    ] as const) {
      // Both forms are opened before either is saved. Thus the second save still builds on 4711
      // while the server already has 4712, and that makes the conflict.
      await press(member, 'Edit Data')
      await tags(member).getByLabel('Meter number').fill(count)
    }
    await press(page, 'Save')
    await tags(page).getByText('4712').waitFor()
    await press(elsewhere, 'Save')
    // Of the two answers offered the member picks their own, and a second Save sends it.
    await elsewhere.locator('.Conflict', { hasText: '4712' }).getByText('4713').click()
    await press(elsewhere, 'Save')
    await tags(page).getByText('4713').waitFor()

    // The question goes while it is being answered.
    await press(page, 'Edit Data')
    await tags(page).getByLabel('Meter number').fill('4714')
    const form = server.idOf('forms', 'Power supply')
    const version = server.read(`forms/${form}/currentVersion`)
    // The fields are stored as a JSON string, so they are parsed, cut and put back as a string.
    // Meter number is the first of them, and slice(1) drops just that one.
    const fields = JSON.parse(String(server.read(`form-versions/${form}/${version}/fields`)))
    server.write({
      [`form-versions/${form}/later`]: { fields: JSON.stringify(fields.slice(1)) },
      [`forms/${form}/currentVersion`]: 'later',
    })
    await press(page, 'Save')
    await page.locator('.Conflict', { hasText: 'Meter number' }).getByText('4714').waitFor()
    await press(page, 'OK')
    await tags(page).getByText('Meter number').waitFor({ state: 'detached' })
    await tags(page).getByText('Main fuse').waitFor()

    // The tag is taken off the asset, and later the asset goes.
    const asset = server.idOf('assets', 'Settle exchange roof')
    // The key of a link is the id of the asset directly followed by that of the tag.
    const link = `data-tag-links/${asset}${server.idOf('data-tags', 'Way up')}`
    const stored = server.read(link)
    const answerWhileGoes = async (path: string, fuse: string) => {
      await press(page, 'Edit Data')
      await tags(page).getByLabel('Main fuse').fill(fuse)
      server.write({ [path]: null })
      // Save is not pressed here: the message has to come by itself, and it has to show the answer
      // that can't be kept any more.
      await page.locator('.Conflict', { hasText: 'Main fuse' }).getByText(fuse).waitFor()
      await press(page, 'OK')
    }
    await answerWhileGoes(link, '25')
    // The link is put back as it was, because the second round needs the tag on the asset to have
    // something to edit.
    server.write({ [link]: stored })
    await answerWhileGoes(`assets/${asset}`, '35')
  },
}
