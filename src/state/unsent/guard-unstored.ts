import { delay, EMPTY, filter, fromEvent, ignoreElements, merge, switchMap, take, tap } from 'rxjs'
import { areDeviceWritesStopped, unstoredReason$ } from '~/core-utilities/storage'
import { TOAST_TYPES } from '~/core-utilities/toast'
import { injectEpic } from '~/state/epics/epic'

/** In ms. What another try has stored by then is not worth a word. */
const PATIENCE = 2000

/** Work that the device could not take goes with the page: its member is told once, and asked at each reload. */
export const guardUnstored = injectEpic(['$toast', 'unsentWork'], (_action$, _store, services) =>
  unstoredReason$.pipe(
    switchMap((messageId) => {
      if (!messageId) return EMPTY
      const { $toast, unsentWork } = services
      const told$ = unsentWork.work$.pipe(
        filter((work) => work.length > 0),
        take(1),
        delay(PATIENCE),
        tap(() => $toast.showI18nMessage({ messageId, type: TOAST_TYPES.error })),
      )
      const asked$ = fromEvent(window, 'beforeunload').pipe(
        // After a logout the page has to go.
        filter(() => unsentWork.getAll().length > 0 && !areDeviceWritesStopped()),
        tap((event) => event.preventDefault()),
      )
      return merge(told$, asked$)
    }),
    ignoreElements(),
  ),
)
