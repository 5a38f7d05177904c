import { map, of, switchMap, take, timer } from 'rxjs'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { Services } from '~/platform/services'
import { getOnline$ } from '~/state/server/online-stream'
import { firebaseAuthSuccess, initAuthComplete } from '../actions'
import type { DatabaseSignIn } from '../auth-service'

/** How long a member waits for a server before starting with what the device holds. */
const PATIENCE = 4000
const TOAST_TIME = 10_000

export const waitedLongEnough = () =>
  getOnline$().pipe(
    switchMap((isOnline) => timer(isOnline ? PATIENCE : 0)),
    take(1),
    map(() => null),
  )

/** All in one turn: whoever the service answers now asks for the user's id right after. */
export function welcome(
  { AuthService }: Pick<Services, 'AuthService'>,
  signIn: DatabaseSignIn,
  userId: string | null,
  by: string,
) {
  AuthService.onFirebaseAuth(signIn)
  return of(firebaseAuthSuccess(userId), initAuthComplete(null, userId, by))
}

/** Lets a member in whom the device knows, while no server can say who they are. */
export function welcomeOffline(
  services: Pick<Services, 'AuthService' | '$toast'>,
  userId: string,
  by: string,
) {
  services.$toast.showI18nMessage({
    messageId: 'auth.offline.start.message',
    type: TOAST_TYPES.warning,
    toastOptions: { autoClose: TOAST_TIME },
  })
  return welcome(services, { uid: userId }, userId, by)
}
