/*
 * Measures the sign-in page in two ways: weigh adds up the scripts and styles that come over the
 * network, and time takes the quickest of several visits on a slowed processor. Both regard the
 * page as there once its enabled e-mail field is found.
 */
import { launchBrowser } from './browser'
import { withApp } from './built-app'
import type { Figure } from './figure'
import { launchUnwatched } from './unwatched-browser'

const ROUNDS = 5
const SLOWDOWN = 4
const E_MAIL = 'input[type=email]:enabled'

async function weigh(url: string) {
  const browser = await launchBrowser()
  const page = await browser.newPage()
  const session = await page.context().newCDPSession(page)
  const weighed = new Set<string>()
  let bytes = 0
  // The address comes with the response and the final size with the end of loading, so the request
  // id ties the two together.
  session.on('Network.responseReceived', ({ requestId, response }) => {
    if (/\.(js|css)$/.test(response.url)) weighed.add(requestId)
  })
  session.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (weighed.has(requestId)) bytes += encodedDataLength
  })
  // Listening starts before the page is opened, so that its first files count.
  await session.send('Network.enable')
  await page.goto(url)
  await page.waitForSelector(E_MAIL)
  // Scripts may still be loading when the field appears; they are weighed too.
  await page.waitForLoadState('networkidle')
  await browser.close()
  return bytes / 1000
}

/**
 * Both times count from the start of the navigation, so their difference leaves out the wait for
 * the first byte.
 */
const TIME_UNTIL_USABLE = `(async () => {
  while (!document.querySelector('${E_MAIL}')?.checkVisibility())
    await new Promise((drawn) => requestAnimationFrame(drawn))
  return performance.now() - performance.getEntriesByType('navigation')[0].responseStart
})()`

/** What else the machine does only takes longer: the best visit counts. */
async function time(url: string) {
  const browser = await launchUnwatched()
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round += 1)
    times.push(Number(await browser.visit(url, TIME_UNTIL_USABLE, SLOWDOWN)))
  await browser.close()
  return Math.min(...times)
}

export const signInPageFigures: Figure[] = [
  {
    name: 'Scripts and styles that the sign-in page loads, compressed',
    budget: 500,
    unit: 'kB',
    measure: () => withApp(({ url }) => weigh(url)),
  },
  {
    name: 'Sign-in page usable after its first byte, processor slowed four times',
    budget: 1500,
    unit: 'ms',
    measure: () => withApp(({ url }) => time(url)),
  },
]
