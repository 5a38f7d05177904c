import { combineLatest, distinctUntilChanged, map, merge, startWith, switchMap, timer } from 'rxjs'
import { apiAnswer$, outage$, outageEnd$ } from '~/core-utilities/api-answers'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { getOnline$ } from '~/state/server/online-stream'
import { getIsOnline } from '~/state/server/server-status'

/** A moment without the server, as at the start, is not worth a word. */
const PATIENCE = 3000

/** Where a ping was waited for in vain, more than that moment has gone by. */
let patience = PATIENCE
outage$.subscribe(() => {
  patience = 0
})
// Before somebody signs in, no ping tells of the end.
merge(apiAnswer$, outageEnd$).subscribe(() => {
  patience = PATIENCE
})

/** Says at the foot of every page that the server cannot be reached, for as long as that lasts. */
export const OfflineNotice = fuse(
  (state$) => () =>
    combineLatest([state$.pipe(map(getIsOnline), distinctUntilChanged()), getOnline$()]).pipe(
      map(([isReached, hasNetwork]) => {
        if (isReached) return null
        return hasNetwork ? 'default.server.unreached.message' : 'default.offline.message'
      }),
      distinctUntilChanged(),
      switchMap((message) => (message ? timer(patience).pipe(map(() => message)) : [null])),
      startWith(null),
      distinctUntilChanged(),
      map((message) => ({ message })),
    ),
)(({ message }) => (
  <div className="OfflineNotice" role="status">
    {message && <I18nMessage message={message} />}
  </div>
))
