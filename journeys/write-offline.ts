import type { Journey } from './journey'
import { logIn } from './log-in'
import { LOST_NETWORK } from './phone'
import { chooseCard, ORGANIZATION, PHONE, press, taskOf } from './steps'
import { untilFetchedAhead } from './visitor'

export const writeOffline: Journey = {
  name: 'Write offline in chats that were never opened, and go on with a text from the list of chats',
  provokes: LOST_NETWORK,
  async walk({ page, open }) {
    await page.setViewportSize(PHONE)
    await open('/app/organizations')
    await logIn(page)
    await chooseCard(page, ORGANIZATION)
    await chooseCard(page, 'Coast lights to LED')
    await page.getByText('Heysham harbour light').first().waitFor()
    await open('/app/projects/tasks')
    await taskOf(page, 'Count the delivered lamps').waitFor()

    const line = page.getByPlaceholder('Enter your message here')
    const write = async (task: string, text: string) => {
      await taskOf(page, task).getByTitle('Chat').click()
      await line.fill(text)
    }
    await untilFetchedAhead(page)
    await page.context().setOffline(true)
    await write('Count the delivered lamps', 'Twelve, and two of them broken')
    await line.press('Enter')
    await page.getByText('1 message waits on this device').waitFor()
    await press(page, 'Close')
    await write('Send the two broken ones', 'Does the driver')
    await press(page, 'Close')
    await page.context().setOffline(false)

    await open('/app/chat')
    const chats = page.locator('.UserChannelItem')
    // Who has written in a chat follows it.
    await chats.getByText('Ines Okafor: Twelve, and two').waitFor()
    await chats.getByText('Does the driver').click()
    await page.getByRole('heading', { name: 'Send the two broken ones' }).waitFor()
    await line.press('End')
    await line.pressSequentially(' come today?')
    await line.press('Enter')
    await page.locator('.ChatItem', { hasText: 'Does the driver come today?' }).waitFor()
  },
}
