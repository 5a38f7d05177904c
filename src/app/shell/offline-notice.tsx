import { distinctUntilChanged, map, startWith, switchMap, timer } from 'rxjs'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import { SERVER_STATUS_STATE } from '~/state/server/server-status'

/** A moment without the server, as at the start, is not worth a word. */
const PATIENCE = 3000

/** Says at the foot of every page that the server cannot be reached, for as long as that lasts. */
export const OfflineNotice = fuse(
  (state$) => () =>
    state$.pipe(
      map(({ settings }) => settings[SERVER_STATUS_STATE].isOnline),
      distinctUntilChanged(),
      switchMap((isOnline) => (isOnline ? [false] : timer(PATIENCE).pipe(map(() => true)))),
      startWith(false),
      distinctUntilChanged(),
      map((isShown) => ({ isShown })),
    ),
)(({ isShown }) => (
  <div className="OfflineNotice" role="status">
    {isShown && <I18nMessage message="default.offline.message" />}
  </div>
))
