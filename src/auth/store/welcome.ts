import { map, of, switchMap, take, timer } from 'rxjs'
import { firebaseAuthSuccess, initAuthComplete } from '~/auth/actions'
import type { Services } from '~/platform/services'
import { getOnline$ } from '~/state/server/online-stream'

/** How long a member waits for a server before starting with what the device holds. */
const PATIENCE = 4000

export const waitedLongEnough = () =>
  getOnline$().pipe(
    switchMap((isOnline) => timer(isOnline ? PATIENCE : 0)),
    take(1),
    map(() => null),
  )

/** All in one turn: whoever the service answers now asks for the user's id right after. */
export function welcome(
  { AuthService }: Pick<Services, 'AuthService'>,
  userId: string | null,
  by: string,
  signIn = { uid: userId ?? '' },
) {
  AuthService.onFirebaseAuth(signIn)
  return of(firebaseAuthSuccess(userId), initAuthComplete(null, userId, by))
}
