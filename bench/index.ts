import { join } from 'node:path'
import { runnerImport } from 'vite'
import { calendarFigures } from './calendar'
import { formFigures } from './form-builder'
import { largeCompanyFigures } from './large-company'
import { liveRecordFigures } from './live-records'
import { longChatFigures } from './long-chat'
import { longListFigures } from './long-list'
import { manageAssetsFigures } from './manage-assets'
import { manyFilesFigures } from './many-files'
import { manyPhotosFigures } from './many-photos'
import { pageShiftFigures } from './page-shifts'
import { peopleFigures } from './people'
import { planImportFigures } from './plan-import'
import { signInPageFigures } from './sign-in-page'
import { taskFigures } from './tasks'
import { timerFigures } from './timers'

/** Code of the app that is measured here, without a page, still needs the settings of a build. */
const { module: store } = await runnerImport<typeof import('./store')>(
  join(import.meta.dirname, 'store.ts'),
  {
    resolve: { alias: { '~': join(import.meta.dirname, '../src') } },
    define: { __BUILD_DATE__: '""' },
  },
)

/** Everything that has a budget. Each file beside this one gives its figures. */
const figures = [
  ...signInPageFigures,
  ...store.storeFigures,
  ...longListFigures,
  ...longChatFigures,
  ...peopleFigures,
  ...taskFigures,
  ...manageAssetsFigures,
  ...planImportFigures,
  ...calendarFigures,
  ...formFigures,
  ...liveRecordFigures,
  ...timerFigures,
  ...manyPhotosFigures,
  ...manyFilesFigures,
  ...pageShiftFigures,
  ...largeCompanyFigures,
]

/** With a word only the figures that have it in their name. */
const word = process.argv[2] ?? ''
const chosen = figures.filter(({ name }) => name.includes(word))
if (chosen.length === 0) throw new Error(`No figure has "${word}" in its name`)

/** What takes more than ten times as long for ten times the data will not hold. */
const SHARE = 0.1

for (const { name, budget, unit, measure, hasShares } of chosen) {
  const value = await measure()
  const isKept = value <= budget
  console.log(`${isKept ? 'kept  ' : 'BROKEN'} ${name}: ${value.toFixed(2)} of ${budget} ${unit}`)
  if (!isKept) process.exitCode = 1
  if (!hasShares) continue
  const growth = value / (await measure(SHARE))
  if (growth > 1 / SHARE)
    console.log(
      `GROWS  faster than its data: ${growth.toFixed(1)} times for ${1 / SHARE} times as much`,
    )
}
