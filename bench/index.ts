import { calendarFigures } from './calendar'
import { formFigures } from './form-builder'
import { liveRecordFigures } from './live-records'
import { longChatFigures } from './long-chat'
import { longListFigures } from './long-list'
import { manageAssetsFigures } from './manage-assets'
import { manyFilesFigures } from './many-files'
import { manyPhotosFigures } from './many-photos'
import { peopleFigures } from './people'
import { planImportFigures } from './plan-import'
import { signInPageFigures } from './sign-in-page'
import { storeFigures } from './store'
import { taskFigures } from './tasks'
import { timerFigures } from './timers'

/** Everything that has a budget. Each file beside this one gives its figures. */
const figures = [
  ...signInPageFigures,
  ...storeFigures,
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
]

for (const { name, budget, unit, measure } of figures) {
  const value = await measure()
  const isKept = value <= budget
  console.log(`${isKept ? 'kept  ' : 'BROKEN'} ${name}: ${value.toFixed(2)} of ${budget} ${unit}`)
  if (!isKept) process.exitCode = 1
}
