import { openSlowLine } from '../bench/slow-line'
import { expectSeen, type Journey } from './journey'
import { logIn } from './log-in'
import { chooseCard, ORGANIZATION } from './steps'
import { translatePage } from './translate-page'
import { untilStill } from './visitor'

interface Place {
  /** Where another one is chosen, and its name. */
  list: string
  other: string
  /** The pages that are about it, each with something that it shows of the first one. */
  pages: Record<string, string | RegExp>
}

/** From the bottom up: the pages of what lies above make known what lies below. */
const PLACES: Place[] = [
  {
    list: '/app/projects/assets',
    other: 'Ribblehead repeater',
    pages: {
      '/app/assets/home': '4401-7726',
      '/app/assets/tasks': 'CV-014',
      '/app/assets/activity-feed': 'Scar Top mast added to project',
    },
  },
  {
    list: '/app/projects',
    other: 'Yearly height inspection',
    pages: {
      '/app/projects/tasks': 'Agree access with the landowner',
      '/app/projects/asset-tasks': 'Measure the lean with the theodolite',
      '/app/projects/activity-feed': 'Mast strengthening 2026',
      '/app/projects/assets-list': 'Bowland Knotts mast',
      '/app/projects/manage-assets': 'Bowland Knotts mast',
      '/app/projects/assets': 'Bowland Knotts mast',
    },
  },
  {
    list: '/app/organizations',
    other: 'Bay Rescue Volunteers',
    pages: {
      '/app/projects': 'Mast strengthening 2026',
      '/app/assets': 'Scar Top mast',
      // The day of any task.
      '/app/calendar': /\d+ \w+ 20\d\d/,
      '/app/personnel': 'Amara Diallo',
      '/app/forms': 'Mast inspection',
      '/app/personnel/manage-members': 'Amara Diallo',
      '/app/personnel/manage-team-types': 'Inspection team',
    },
  },
]

/** In ms: by then a page shows what the app holds. */
const MOMENT = 1500

/** The network is there, and nothing answers: what was chosen before is all that the app has. */
export const chooseOnADeadLine: Journey = {
  name: 'Choose something else on a dead line, and see nothing of the former',
  provokes: [/ERR_/],
  async walk({ page, server }) {
    const line = await openSlowLine(server.port)
    const go = async (route: string) => {
      await untilStill(page)
      await page.goto(`${line.url}/#${route}`)
    }
    const find = (text: string | RegExp) =>
      page.locator('page-outlet[name=appContent]').getByText(text).filter({ visible: true }).first()
    // So much comes and goes here that it shows whether the pages can do without their own texts.
    await translatePage(page)
    try {
      await go('/app/organizations')
      await logIn(page)
      await chooseCard(page, ORGANIZATION)
      await chooseCard(page, 'Mast strengthening 2026')
      await chooseCard(page, 'Scar Top mast')
      for (const { list, other, pages } of PLACES) {
        const routes = Object.entries(pages)
        for (const [route, text] of routes) {
          await go(route)
          await find(text).waitFor()
        }
        await go(list)
        await find(other).waitFor()
        line.die()
        await chooseCard(page, other)
        for (const [route, text] of routes) {
          await go(route)
          await page.waitForTimeout(MOMENT)
          await untilStill(page)
          expectSeen(!(await find(text).isVisible()), `nothing of the former at ${route}: ${text}`)
        }
        line.revive()
        await page.reload()
      }
    } finally {
      line.close()
    }
  },
}
