// @vitest-environment node
import type { Browser, Page } from 'playwright-core'
import { createServer, type ViteDevServer } from 'vite'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { findBrowser, launchBrowser } from '../../../bench/browser'

const SCRIPT = '/src/core-components/fields/typing.page.tsx'

/** What a browser makes of typed numbers and dates before any of our code sees them. */
describe.runIf(findBrowser())('typing in a real browser', { timeout: 60_000 }, () => {
  let server: ViteDevServer
  let browser: Browser
  let page: Page

  beforeAll(async () => {
    // Port 0 lets the system pick a free one, so parallel runs don't collide; without hot reload
    // and watching, nothing reloads the page in the middle of a test.
    server = await createServer({
      server: { port: 0, hmr: false, watch: null },
      logLevel: 'error',
    })
    await server.listen()
    browser = await launchBrowser()
    page = await browser.newPage()
    // The page exists only in this route, which must stand before `goto` asks for it. The script
    // it names still comes from the Vite server.
    await page.route('**/typing', (route) =>
      route.fulfill({
        contentType: 'text/html',
        body: `<!doctype html><script type="module" src="${SCRIPT}"></script>`,
      }),
    )
    await page.goto(`${server.resolvedUrls?.local[0]}typing`)
    // Navigation may end before the script has rendered; this output in the document shows that
    // the fields are there.
    await page.getByLabel('Date value').waitFor({ state: 'attached' })
  }, 60_000)

  afterAll(async () => {
    // If the setup failed halfway, one of the two may never have been assigned.
    await browser?.close()
    await server?.close()
  })

  const read = (label: string) => page.getByLabel(`${label} value`).textContent()

  // The columns are the field, the keys typed, the value reported, the text while still in the
  // field and the text after leaving it. "1" in Count stays visible while 3 is already reported,
  // and turns into 3 on leaving, whereas "200" becomes 100 at once.
  it.each([
    ['Count', '15', 15, '15', '15'],
    ['Count', '1', 3, '1', '3'],
    ['Count', '200', 100, '100', '100'],
    ['Offset', '-4', -4, '-4', '-4'],
    ['Latitude', '1,5', 1.5, '1,5', '1.5'],
    ['Latitude', '-33.86', -33.86, '-33.86', '-33.86'],
    ['Latitude', '95', 90, '90', '90'],
    ['Name', 'Mast 👷🏽', 'Mast ', 'Mast ', 'Mast '],
  ])('%s: "%s" gives %j', async (label, typed, value, shown, left) => {
    const input = page.getByLabel(label, { exact: true })
    // With the old text selected, the first key replaces it instead of adding to it.
    await input.selectText()
    await page.keyboard.type(typed)
    expect([await input.inputValue(), await read(label)]).toEqual([shown, JSON.stringify(value)])
    await page.keyboard.press('Tab')
    expect(await input.inputValue()).toBe(left)
  })

  it('the wheel scrolls past a number', async () => {
    const input = page.getByLabel('Offset', { exact: true })
    await input.fill('4')
    await input.hover()
    await page.mouse.wheel(0, 100)
    // The wheel call doesn't wait for its effect, so a frame passes before the value is read.
    await page.evaluate(() => new Promise(requestAnimationFrame))
    expect(await input.inputValue()).toBe('4')
  })

  it('a date that is typed digit by digit arrives as that date', async () => {
    await page.locator('input[type=date]').focus()
    // The keys fill the segments month first: 03, 15, 2024.
    await page.keyboard.type('03152024')
    expect(await read('Date')).toBe('Fri Mar 15 2024')
  })
})
