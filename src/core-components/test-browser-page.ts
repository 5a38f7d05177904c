import type { Browser, Page } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { afterAll, beforeAll, describe } from 'vitest'
import { findBrowser, launchBrowser } from '../../bench/browser'

const HOST = 'http://page.localhost/'
const PATIENCE = 60_000

const TYPES: Record<string, string> = { js: 'text/javascript', css: 'text/css', html: 'text/html' }

/** What a browser loads, by its address: a page that runs one file, and all that this one imports. */
async function buildPage(file: string) {
  const built = await build({
    logLevel: 'error',
    build: { write: false, rolldownOptions: { input: file } },
  })
  const { output } = built as Rolldown.RolldownOutput
  const [{ fileName: script }] = output
  const sheets = output.filter(({ fileName }) => fileName.endsWith('.css'))
  const links = sheets.map(({ fileName }) => `<link rel="stylesheet" href="${fileName}">`)
  return new Map<string, string | Uint8Array>([
    ['', `<!doctype html>${links.join('')}<script type="module" src="${script}"></script>`],
    ...output.map(
      (part) => [part.fileName, part.type === 'chunk' ? part.code : part.source] as const,
    ),
  ])
}

/**
 * For tests of what only a real browser does. The file is a page of its own: its path begins at the top
 * of the project. Without a browser on this machine the tests are skipped.
 */
export function describeInBrowser(
  name: string,
  file: string,
  tests: (getPage: () => Page) => void,
) {
  describe.runIf(findBrowser())(name, { timeout: PATIENCE }, () => {
    let browser: Browser | undefined
    let page: Page

    beforeAll(async () => {
      const files = await buildPage(file)
      browser = await launchBrowser()
      page = await browser.newPage({ viewport: { width: 390, height: 844 } })
      await page.route(`${HOST}**`, (route) => {
        const name = new URL(route.request().url()).pathname.slice(1)
        const contentType = TYPES[name.split('.').at(-1) || 'html']
        const body = files.get(name)
        return route.fulfill(
          body === undefined ? { status: 404 } : { contentType, body: Buffer.from(body) },
        )
      })
      await page.goto(HOST)
    }, PATIENCE)

    afterAll(() => browser?.close())

    tests(() => page)
  })
}
