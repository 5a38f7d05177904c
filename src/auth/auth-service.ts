import type angular from 'angular'
import { assignUserToModel } from '~/app/model/actions'
import { GlobalEvents } from '~/core-utilities/misc'
import type { InstanceNamed } from '~/domain/entities'
import { readInTime } from '~/domain/realtime'
import { injectable } from '~/platform/services'
import { initAuth, requestLogout } from './actions'
import { getUserId } from './selectors'

export type User = InstanceNamed<'UserDomain'>

/** What the realtime database tells of a member who has signed in to it. */
interface DatabaseSignIn {
  uid: string
}

/** Sign-in as the legacy layer sees it: the work itself is done by the epics, which call back here. */
export interface AuthService {
  /** The outcome of the latest sign-in: the user's id, or why nobody is signed in. */
  initAuthComplete(): angular.IPromise<string>
  getUserId(): string | null
  /** Waits until the database knows the member. */
  getUserIdOnAuth(): angular.IPromise<string | null>
  getCurrentUser(): angular.IPromise<User | null>
  /** Null until the user's record has arrived, some time after the sign-in. */
  getCurrentUserSync(): User | null
  logout(): void
  userLoaded(): angular.IPromise<DatabaseSignIn>

  onFirebaseAuth(signIn?: DatabaseSignIn | null): void
  onInitAuthComplete(err: unknown, userId?: string | null): void
  _withUser(user: User | null): void
}

declare module '~/platform/services' {
  interface Services {
    AuthService: AuthService
  }
}

const buildAuthService = injectable(
  ['$q', '$ngRedux', 'AppBootstrapper', 'EventBus', 'FirebaseConnectionService', 'UserDomain'],
  ($q, $ngRedux, AppBootstrapper, EventBus, connection, UserDomain): AuthService => {
    let completion = $q.defer<string>()
    let hasCompleted = false
    let databaseAccess = $q.defer<void>()
    let databaseSignIn: DatabaseSignIn | null = null
    let currentUser: User | null = null

    const readUserId = () => getUserId($ngRedux.getState())
    const getUserIdOnAuth = () => databaseAccess.promise.then(readUserId)

    AppBootstrapper.loaded().then(() => $ngRedux.dispatch(initAuth()))

    return {
      initAuthComplete: () => completion.promise,
      getUserId: readUserId,
      getUserIdOnAuth,
      getCurrentUser: () =>
        getUserIdOnAuth()
          .then((userId) =>
            readInTime(connection, (mayAsk) => UserDomain.$get(userId as string, mayAsk)),
          )
          .then((user) => {
            currentUser = user
            return user
          }),
      getCurrentUserSync: () => currentUser,
      logout: () => void $ngRedux.dispatch(requestLogout()),
      userLoaded: () =>
        databaseSignIn ? $q.resolve(databaseSignIn) : $q.reject(new Error('Nobody is signed in')),

      onFirebaseAuth(signIn) {
        databaseSignIn = signIn ?? null
        if (!signIn) {
          databaseAccess.reject(new Error('The database refused the sign-in'))
          return EventBus.broadcast(GlobalEvents.UserChanged)
        }
        databaseAccess.resolve()
        // An earlier refusal must not hold up those who ask from now on.
        databaseAccess = $q.defer()
        databaseAccess.resolve()
        EventBus.broadcast(GlobalEvents.UserChanged, { id: signIn.uid, value: signIn })
      },

      onInitAuthComplete(err, userId) {
        // Whoever asked before keeps the outcome of then.
        if (hasCompleted) completion = $q.defer()
        hasCompleted = true
        if (!err && userId) completion.resolve(userId)
        else completion.reject(err || new Error('Failed to authenticate'))
      },

      _withUser(user) {
        $ngRedux.dispatch(assignUserToModel(user))
        if (!user) return
        currentUser = user
        EventBus.broadcast(GlobalEvents.UserAvailable, user)
      },
    }
  },
)

export class AuthServiceProvider {
  $get = buildAuthService
}
