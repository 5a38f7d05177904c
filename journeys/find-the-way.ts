/*
 * Moves through the app by its side menu, by address and by the browser's way back, first at the
 * size of a phone and then at that of a desktop. On the phone the menu lies over the page and must
 * close after each use, giving the focus back where it is closed by the keyboard or a dialog. On
 * the desktop it must stay open.
 */
import type { Page } from 'playwright-core'
import { expectSeen, expectSoon, type Journey } from './journey'
import { logIn } from './log-in'
import { DESKTOP, PHONE, press, titled } from './steps'

const menuOf = (page: Page) => page.locator('.MainMenu')
const openMenu = (page: Page) => page.locator('.ViewHeader__menuButton:visible').click()
/**
 * The focus may move a moment after the menu has closed, hence the repeated look. The button is
 * known by its title.
 */
const seeFocusBack = (page: Page) =>
  expectSoon(
    () => page.evaluate(() => document.activeElement?.getAttribute('title') === 'Menu'),
    'the focus back on the button of the menu',
  )

/** By the side menu, by the address and by the way back. */
export const findTheWay: Journey = {
  name: 'Find the way through the app',
  async walk({ page, open }) {
    await page.setViewportSize(PHONE)
    await open()
    await logIn(page)
    await titled(page, 'Home')

    await openMenu(page)
    await menuOf(page).waitFor()
    await page.keyboard.press('Escape')
    await menuOf(page).waitFor({ state: 'hidden' })
    await seeFocusBack(page)

    await openMenu(page)
    await menuOf(page).getByTitle('Show context menu').click()
    // From the first name, Tab has to reach the last name. The browser selects what stands in a
    // field entered this way, so the typed name replaces it.
    await page.getByLabel('First Name').click()
    await page.keyboard.press('Tab')
    await page.keyboard.type('Okafor-Lee')
    expectSeen(
      (await page.getByLabel('Last Name').inputValue()) === 'Okafor-Lee',
      'a dialog with the keyboard, though the menu had it before',
    )
    // Something was typed, so Escape does not simply close the dialog but asks whether to discard
    // it.
    await page.keyboard.press('Escape')
    await press(page, 'Discard')
    await seeFocusBack(page)

    await openMenu(page)
    await menuOf(page).getByText('Settings').click()
    await titled(page, 'Settings')
    await menuOf(page).waitFor({ state: 'hidden' })
    // Opened again on purpose: going back has to close the menu, too, and not just change the page
    // under it.
    await openMenu(page)
    await page.goBack()
    await titled(page, 'Home')
    await menuOf(page).waitFor({ state: 'hidden' })

    // Only the width changes, without a reload, and the menu must appear without its button.
    await page.setViewportSize(DESKTOP)
    await menuOf(page).waitFor()
    await menuOf(page).getByText('Settings').click()
    await titled(page, 'Settings')
    // Looks just once, so the new page has to be there already; before that an open menu would
    // prove little.
    expectSeen(await menuOf(page).isVisible(), 'a menu that stays open beside the page')

    // An address that no page has must end at home, and the address itself must change as well.
    await open('/app/nowhere')
    await titled(page, 'Home')
    expectSeen(page.url().endsWith('#/app/home'), 'the address of the home page')
  },
}
