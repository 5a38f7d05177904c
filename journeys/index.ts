/*
 * Runs the journeys in several lanes and exits with 0 if they passed, else with 1. A word from the
 * command line narrows the list, and the lanes take journeys from one shared queue until it is
 * empty. run gives a journey its browser, server and pages, gathers the errors its pages report,
 * and turns a failed walk into false, so that one bad journey does not stop the others.
 */
import { mkdirSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { launchBrowser } from '../bench/browser'
import { startTestServer } from '../services/test-server'
import { acceptAnInvitation } from './accept-an-invitation'
import { answerTagsOffline } from './answer-tags-offline'
import { beginOnABadLine } from './begin-on-a-bad-line'
import { buildAForm } from './build-a-form'
import { callColleagues } from './call-colleagues'
import { carryAPlan } from './carry-a-plan'
import { chooseOnADeadLine } from './choose-on-a-dead-line'
import { chooseWhereToWork } from './choose-where-to-work'
import { comeAndGo } from './come-and-go'
import { editTogether } from './edit-together'
import { fillInOffline } from './fill-in-offline'
import { findTheWay } from './find-the-way'
import { followALink } from './follow-a-link'
import { fulfilRequirements } from './fulfil-requirements'
import { handInOffline } from './hand-in-offline'
import { handInOnABadLine } from './hand-in-on-a-bad-line'
import { handInWhatWaits } from './hand-in-what-waits'
import { hearTheNews } from './hear-the-news'
import { expectSeen, type Journey } from './journey'
import { judgeTogether } from './judge-together'
import { keepRefusedPhotos } from './keep-refused-photos'
import { leaveAndComeBack } from './leave-and-come-back'
import { manageAssets } from './manage-assets'
import { manageMembers } from './manage-members'
import { mendWhatIsRefused } from './mend-what-is-refused'
import { planAndApprove } from './plan-and-approve'
import { planFromAfar } from './plan-from-afar'
import { readEveryPage } from './read-every-page'
import { runAProject } from './run-a-project'
import { seeHowThingsStand } from './see-how-things-stand'
import { shareABrowser } from './share-a-browser'
import { shareAPhone } from './share-a-phone'
import { signInAgain } from './sign-in-again'
import { standOnADeadLine } from './stand-on-a-dead-line'
import { swipeThroughAnAsset } from './swipe-through-an-asset'
import { tagAnAsset } from './tag-an-asset'
import { useAnIPhone } from './use-an-iphone'
import { openVisitor, untilStill } from './visitor'
import { workWithoutAMouse } from './without-a-mouse'
import { workByTheClock } from './work-by-the-clock'
import { workInTwoTabs } from './work-in-two-tabs'
import { workWhilePhotosGo } from './work-while-photos-go'
import { workWithPeople } from './work-with-people'
import { writeOffline } from './write-offline'

const PICTURES = 'dist/journeys'

const journeys: Journey[] = [
  // The longest goes first: nobody has to wait for it alone.
  editTogether,
  judgeTogether,
  comeAndGo,
  signInAgain,
  acceptAnInvitation,
  findTheWay,
  leaveAndComeBack,
  standOnADeadLine,
  beginOnABadLine,
  readEveryPage,
  chooseWhereToWork,
  chooseOnADeadLine,
  followALink,
  manageMembers,
  hearTheNews,
  seeHowThingsStand,
  callColleagues,
  workWithPeople,
  workWithoutAMouse,
  runAProject,
  mendWhatIsRefused,
  manageAssets,
  planAndApprove,
  planFromAfar,
  fulfilRequirements,
  useAnIPhone,
  handInOffline,
  handInOnABadLine,
  handInWhatWaits,
  workWhilePhotosGo,
  fillInOffline,
  keepRefusedPhotos,
  shareAPhone,
  shareABrowser,
  carryAPlan,
  buildAForm,
  tagAnAsset,
  answerTagsOffline,
  writeOffline,
  swipeThroughAnAsset,
  workByTheClock,
  workInTwoTabs,
]

/** `npm run journeys -- photos` walks only those with the word in their name. */
const [wanted = ''] = process.argv.slice(2)
/**
 * Capitals matter: 'photos' finds 'Take photos offline with a phone, and hand them in, each once',
 * while 'Photos' would not.
 */
const chosen = journeys.filter(({ name }) => name.includes(wanted))
// Without this, a mistyped word would end as 0 failed and look like success.
if (!chosen.length) {
  console.error(`"${wanted}" is in the name of no journey:`)
  for (const { name } of journeys) console.error(`  ${name}`)
  process.exit(1)
}

/** A test picture in place of a camera, which no page has to ask for. */
const CAMERA = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream']

/** A browser with a touch screen goes back by a swipe. */
const TOUCH = ['--overscroll-history-navigation=1']

async function run({ name, walk, provokes = [] }: Journey) {
  const browser = await launchBrowser([...CAMERA, ...TOUCH])
  const server = await startTestServer({ webFolder: 'dist/web', hasSampleData: true })
  const faults = new Set<string>()
  const visitor = (timezoneId?: string) => {
    // Faults are gathered here and judged after the walk, so an error in a page does not interrupt
    // it. Those that match one of the journey's provokes patterns are expected and dropped. The
    // set keeps a repeated fault once.
    const tellFault = (fault: string) => {
      if (!provokes.some((provoked) => provoked.test(fault))) faults.add(fault)
    }
    return openVisitor(browser, tellFault, timezoneId)
  }
  // The route goes behind the #: '/app/chat' becomes '/#/app/chat' after the server's address, and
  // without a route just '/' remains.
  const addressOf = (route = '') => `${server.url}/${route && `#${route}`}`
  try {
    const page = await visitor()
    await walk({
      page,
      server,
      open: async (route) => {
        await untilStill(page)
        await page.goto(addressOf(route))
      },
      openElsewhere: async (route, timezoneId) => {
        const elsewhere = await visitor(timezoneId)
        await elsewhere.goto(addressOf(route))
        return elsewhere
      },
    })
    // A walk that got through still fails if one of its pages reported something unexpected.
    expectSeen(!faults.size, 'pages without errors')
    console.log(`passed  ${name}`)
    return true
  } catch (error) {
    mkdirSync(PICTURES, { recursive: true })
    // A run of other characters becomes one hyphen, so 'a form, have them' turns into
    // 'a-form-have-them'.
    const picture = `${PICTURES}/${name.replace(/\W+/g, '-')}`
    const pages = browser.contexts().flatMap((context) => context.pages())
    // A page that cannot be drawn is skipped without a word, so that the others still get their
    // picture and the real error is printed.
    for (const [at, shown] of pages.entries())
      await shown.screenshot({ path: `${picture}-${at + 1}.png` }).catch(() => {})
    console.error(`FAILED  ${name} (${picture}-1.png …)\n`, error)
    for (const fault of faults) console.error(`  In a page: ${fault}`)
    return false
  } finally {
    // Runs after success and failure alike, and after the pictures were taken. The pages go before
    // their server, so they do not see it vanish.
    await browser.close()
    await server.stop()
  }
}

/** Each journey has a browser and services of its own, so that several can walk side by side. */
const waiting = [...chosen]
let failed = 0
async function walkOn() {
  // shift takes a journey off the queue without waiting, so two lanes cannot get the same one. A
  // lane ends when the queue gives undefined.
  for (let next = waiting.shift(); next; next = waiting.shift()) if (!(await run(next))) failed += 1
}
/**
 * Half of what the machine can run at once, rounded up: 8 gives 4 lanes, 7 also 4, and 1 still
 * gives 1.
 */
const lanes = Math.ceil(availableParallelism() / 2)
await Promise.all(Array.from({ length: lanes }, walkOn))

console.log(`${chosen.length - failed} passed, ${failed} failed`)
// A journey that failed may have left a line open.
process.exit(failed ? 1 : 0)
