/*
 * Has two members answer the same form, one of them on a phone that loses its network in between.
 * What the phone has saved must outlast a cancelled edit and a reload, and then be sent beside the
 * colleague's answers, with a question only where both answered differently. After that, answers
 * wait twice in vain: first the task is finished, then the form is deleted. The phone's network is
 * switched by the walk, and the order of switching and writing decides what each side knows.
 */
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { becomePhone, LOST_NETWORK } from './phone'
import { buttonOf, chooseCard, ORGANIZATION, press } from './steps'

/**
 * Serves both to find the form's row on the page and to ask the server for the record's id.
 */
const FORM = 'What came with the lorry'

/** Where the lorry unloads there is no network; whoever counts the bundles has one. */
export const fillInOffline: Journey = {
  name: 'Fill in a form offline, and send it by one tap beside what others answered',
  provokes: LOST_NETWORK,
  async walk({ page, open, openElsewhere, server }) {
    const phone = await becomePhone(page, server.url)
    await open('/app/organizations')
    const colleague = await openElsewhere('/app/organizations')
    await logIn(page, 'jonah.whitfield@example.com')
    await logIn(colleague)
    // Both open the form for editing while the network is there, so they start from the same
    // answers and neither knows what the other will type.
    for (const shown of [page, colleague]) {
      await chooseCard(shown, ORGANIZATION)
      await chooseCard(shown, 'Mast strengthening 2026')
      await shown.goto(`${server.url}/#/app/projects/tasks`)
      await shown.locator('.TaskItem:visible', { hasText: 'delivered bracing' }).click()
      await shown.locator('.RequirementItem:visible', { hasText: FORM }).click()
      await press(shown, 'Edit')
    }

    await phone.setOnline(false)
    await page.getByLabel('Supplier').fill('Hollin Steel')
    await buttonOf(page, 'Save').click()
    await page.getByText('They wait on this device').waitFor()
    // Whoever only looks gives up nothing.
    for (const _ of ['at once', 'after a restart']) {
      // Typed but never saved, so it must be gone after Cancel, while the saved supplier still
      // shows. The second round repeats this after a reload, which only what is stored on the
      // device survives.
      await page.getByLabel('Number of the note').fill('not sure')
      await buttonOf(page, 'Cancel').click()
      await page.locator('.UnsavedAnswers').getByText('Hollin Steel').waitFor()
      expectSeen(!(await page.getByText('not sure').count()), 'no more than what was saved')
      await page.reload()
    }
    // The last reload ends in the form again, open for editing, and it has to be left before its
    // row can be seen.
    await page.getByLabel('Supplier').waitFor()
    await buttonOf(page, 'Back').click()
    const row = page.locator('.RequirementItem:visible', { hasText: FORM })
    await row.getByText('Not sent yet').waitFor()

    // The number is a question that the phone has left open; the supplier is one that it has
    // answered otherwise.
    await colleague.getByLabel('Number of the note').fill('4711')
    await colleague.getByLabel('Supplier').fill('Arkle Forge')
    await buttonOf(colleague, 'Save').click()
    // The Edit button is back only when the colleague's saving is done. Were the phone online
    // earlier, it might send first, and the question would come up on the other side.
    await buttonOf(colleague, 'Edit').waitFor()
    await phone.setOnline(true)
    await row.getByText('3 / 6').waitFor()
    await row.getByTitle('Save').click()
    // Both have named the supplier.
    const question = page.getByRole('group', { name: 'Supplier' })
    // The group holds both answers, and a click on the phone's own settles it.
    await question.getByText('Arkle Forge').waitFor()
    await question.getByText('Hollin Steel').click()
    await buttonOf(page, 'Save').click()
    await row.getByText('Not sent yet').waitFor({ state: 'detached' })
    // The result joins both: the colleague's number, which nobody was asked about, and the
    // supplier that was chosen on the phone. It shows on the colleague's page without a reload.
    for (const answer of ['4711', 'Hollin Steel'])
      await colleague.locator('.FormResponse').getByText(answer).waitFor()

    // Once the task is finished, its forms are too, whatever still waits.
    await row.click()
    await press(page, 'Edit')
    // The second round: new answers have to be waiting on the device before the task is finished.
    await phone.setOnline(false)
    await page.getByLabel('Number of the note').fill('4712')
    await buttonOf(page, 'Save').click()
    await page.getByText('They wait on this device').waitFor()
    await buttonOf(page, 'Back').click()
    await row.getByTitle('Save').waitFor()
    const task = server.idOf('tasks', 'Check the delivered bracing against the drawing')
    // Written while the phone is offline, so that it learns of the finished task only after its
    // answers were saved.
    server.write({ [`tasks/${task}/status`]: 'approved' })
    await phone.setOnline(true)
    await row.getByText('Not all is saved').waitFor()
    // The count is taken once, without waiting, so the message above has to be there first.
    expectSeen(!(await row.getByTitle('Save').count()), 'no way to save it')
    await row.click()
    await page.getByText('This work is finished').first().waitFor()
    expectSeen(await buttonOf(page, 'Edit').isDisabled(), 'no way to edit it')

    // Nobody comes back to the page of a form that is deleted meanwhile.
    await open('/app/settings')
    await buttonOf(page, 'Log Out').waitFor()
    // Null deletes the form, while the phone shows a page that has nothing to do with it. The
    // answer "4712" is then to be seen wherever the member is.
    server.write({ [`form-requirements/${server.idOf('form-requirements', FORM)}`]: null })
    const lost = page.locator('.Conflict').getByText('4712')
    await lost.waitFor()
    // Cancel only puts the matter off: the answers still wait, and the menu leads back to them. OK
    // is what gives them up.
    await buttonOf(page, 'Cancel').click()
    await buttonOf(page, 'Menu').click()
    await press(page, '1 form waits on this device')
    await lost.waitFor()
    await buttonOf(page, 'OK').click()
    await lost.waitFor({ state: 'detached' })
  },
}
