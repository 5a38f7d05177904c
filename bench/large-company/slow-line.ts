import type { Page } from 'playwright-core'
import type { TestServer } from '../../services/test-server'
import { PROJECT } from './records'

/** 1 Mbit/s in bytes, and what each way takes in ms. */
const LINE = {
  offline: false,
  latency: 400,
  downloadThroughput: 125_000,
  uploadThroughput: 125_000,
}
/** The task on top of the list. */
const FIRST = 'Check anchor 0'
/** It stays on top by its name. */
const NEWS = 'Check anchor 0, seen'

const countTasks = (server: TestServer) =>
  server.callsTo('/api/projects').filter(({ path }) => path.includes('project-tasks')).length

/** Scrolls until the device holds the whole project. */
async function holdAll(page: Page, server: TestServer) {
  for (let calls = -1; calls !== countTasks(server); ) {
    calls = countTasks(server)
    await page.evaluate(`{
      const pane = document.querySelector('.TaskItem').closest('.Page__scroll, .List__scroll')
      pane.scrollTop = pane.scrollHeight
    }`)
    await page.waitForTimeout(1000)
  }
  await page.evaluate(`{
    const pane = document.querySelector('.TaskItem').closest('.Page__scroll, .List__scroll')
    pane.scrollTop = 0
  }`)
}

/** The ms until a change shows, and the kB that the server has sent for it. */
export async function measureNews(page: Page, server: TestServer) {
  await page.locator('.card', { hasText: PROJECT }).click()
  await page.getByText(PROJECT).filter({ visible: true }).first().waitFor()
  await page.evaluate("location.hash = '#/app/projects/tasks'")
  await page.locator('.TaskItem').first().waitFor()
  await holdAll(page, server)
  await page.getByText(FIRST, { exact: true }).filter({ visible: true }).first().waitFor()
  const session = await page.context().newCDPSession(page)
  let received = 0
  session.on('Network.dataReceived', ({ encodedDataLength }) => {
    received += encodedDataLength
  })
  await session.send('Network.enable')
  await session.send('Network.emulateNetworkConditions', LINE)
  const start = performance.now()
  server.write({ [`tasks/${server.idOf('tasks', FIRST)}/name`]: NEWS })
  // Looks at each frame: a locator would look every half second by then.
  await page.waitForFunction(
    (news) =>
      [...document.querySelectorAll('.TaskItem')].some(
        (row) => row.checkVisibility() && row.textContent?.includes(news),
      ),
    NEWS,
  )
  return { time: performance.now() - start, received: received / 1000 }
}
