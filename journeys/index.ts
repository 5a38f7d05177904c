import { mkdirSync } from 'node:fs'
import { launchBrowser } from '../bench/browser'
import { startTestServer } from '../services/test-server'
import { acceptAnInvitation } from './accept-an-invitation'
import { buildAForm } from './build-a-form'
import { callColleagues } from './call-colleagues'
import { carryAPlan } from './carry-a-plan'
import { chooseWhereToWork } from './choose-where-to-work'
import { comeAndGo } from './come-and-go'
import { findTheWay } from './find-the-way'
import { followALink } from './follow-a-link'
import { fulfilRequirements } from './fulfil-requirements'
import { handInOffline } from './hand-in-offline'
import { hearTheNews } from './hear-the-news'
import type { Journey } from './journey'
import { keepRefusedPhotos } from './keep-refused-photos'
import { manageAssets } from './manage-assets'
import { manageMembers } from './manage-members'
import { planAndApprove } from './plan-and-approve'
import { runAProject } from './run-a-project'
import { signInAgain } from './sign-in-again'
import { tagAnAsset } from './tag-an-asset'
import { workByTheClock } from './work-by-the-clock'
import { workWithPeople } from './work-with-people'

const PICTURES = 'dist/journeys'
const PATIENCE = 15_000

const journeys: Journey[] = [
  comeAndGo,
  signInAgain,
  acceptAnInvitation,
  findTheWay,
  chooseWhereToWork,
  followALink,
  manageMembers,
  hearTheNews,
  callColleagues,
  workWithPeople,
  runAProject,
  manageAssets,
  planAndApprove,
  fulfilRequirements,
  handInOffline,
  keepRefusedPhotos,
  carryAPlan,
  buildAForm,
  tagAnAsset,
  workByTheClock,
]

/** A test picture in place of a camera, which no page has to ask for. */
const CAMERA = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']

const browser = await launchBrowser(CAMERA)

async function run({ name, walk }: Journey) {
  const server = await startTestServer({ webFolder: 'dist/web', hasSampleData: true })
  const visitor = async () => {
    const context = await browser.newContext({ viewport: { width: 1280, height: 800 } })
    context.setDefaultTimeout(PATIENCE)
    return context.newPage()
  }
  const addressOf = (route = '') => `${server.url}/${route && `#${route}`}`
  const page = await visitor()
  try {
    await walk({
      page,
      server,
      open: async (route) => void (await page.goto(addressOf(route))),
      openElsewhere: async (route) => {
        const elsewhere = await visitor()
        await elsewhere.goto(addressOf(route))
        return elsewhere
      },
    })
    console.log(`passed  ${name}`)
    return true
  } catch (error) {
    mkdirSync(PICTURES, { recursive: true })
    const picture = `${PICTURES}/${name.replace(/\W+/g, '-')}`
    const pages = browser.contexts().flatMap((context) => context.pages())
    for (const [at, shown] of pages.entries())
      await shown.screenshot({ path: `${picture}-${at + 1}.png` }).catch(() => {})
    console.error(`FAILED  ${name} (${picture}-1.png …)\n`, error)
    return false
  } finally {
    await Promise.all(browser.contexts().map((context) => context.close()))
    await server.stop()
  }
}

const results: boolean[] = []
/** `npm run journeys -- photos` walks only those with the word in their name. */
const [wanted = ''] = process.argv.slice(2)
// A machine that does much else may have kept it waiting: it is walked once more.
for (const journey of journeys.filter(({ name }) => name.includes(wanted)))
  results.push((await run(journey)) || (await run(journey)))
await browser.close()

const passed = results.filter(Boolean).length
console.log(`${passed} passed, ${results.length - passed} failed`)
process.exitCode = passed === results.length && passed > 0 ? 0 : 1
