// @vitest-environment node
import type { Browser, Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { findBrowser, launchBrowser } from '../../../../bench/browser'

const PAGE = 'src/core-components/entry/fields/typing.page.tsx'
const HOST = 'http://typing.localhost/'

/** The files of the page by their addresses, and the page that loads the first. */
async function buildPage() {
  const built = await build({
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: PAGE } },
  })
  const { output } = built as Rolldown.RolldownOutput
  const files = output.map((file) => [
    HOST + file.fileName,
    file.type === 'chunk' ? file.code : String(file.source),
  ])
  const page = `<!doctype html><script type="module" src="${output[0].fileName}"></script>`
  return new Map([[HOST, page], ...files] as [string, string][])
}

/** What a browser makes of typed numbers and dates before any of our code sees them. */
describe.runIf(findBrowser())('typing in a real browser', { timeout: 60_000 }, () => {
  let browser: Browser
  let page: Page

  beforeAll(async () => {
    const files = await buildPage()
    browser = await launchBrowser()
    page = await browser.newPage()
    await page.route(`${HOST}**`, (route) => {
      const address = route.request().url()
      const contentType = address.endsWith('.js') ? 'text/javascript' : 'text/html'
      return route.fulfill({ contentType, body: files.get(address) ?? '' })
    })
    await page.goto(HOST)
    await page.getByLabel('Date value').waitFor({ state: 'attached' })
  }, 60_000)

  afterAll(async () => {
    await browser?.close()
  })

  const read = (label: string) => page.getByLabel(`${label} value`).textContent()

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
    await page.evaluate(() => new Promise(requestAnimationFrame))
    expect(await input.inputValue()).toBe('4')
  })

  it('a date that is typed digit by digit arrives as that date', async () => {
    await page.locator('input[type=date]').focus()
    await page.keyboard.type('03152024')
    expect(await read('Date')).toBe('Fri Mar 15 2024')
  })
})
