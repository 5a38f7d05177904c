import { ignoreElements, tap } from 'rxjs'
import { ofType } from '~/state/action'
import { injectEpic } from '~/state/epics/epic'
import { firebaseAuthSuccess } from '~/state/session-actions'

/** Without a session the key of the maps can't be read: who asked for them before still waits. */
export const onMapsAllowed = injectEpic(['MapsService'], (action$, _store, services) =>
  action$.pipe(
    ofType(firebaseAuthSuccess),
    tap(() => services.MapsService.load()),
    ignoreElements(),
  ),
)
