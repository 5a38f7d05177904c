/*
 * Joins the state of the store and the connection of the database into one answer, which can be
 * watched, read at once or awaited.
 */
import {
  combineLatest,
  distinctUntilChanged,
  filter,
  firstValueFrom,
  map,
  type Observable,
  shareReplay,
} from 'rxjs'
import { getIsAuthenticated } from '~/auth/selectors'
import { currentOf } from '~/core-utilities/streams/current-of'
import type { Services } from '~/platform/services'
import { getIsOnline } from '~/state/server/server-status'

/** Whether uploads can be sent: the server answers, and the database knows the member. */
export class ServerReach {
  readonly isReached$: Observable<boolean>

  constructor(
    $ngRedux: Services['$ngRedux'],
    private readonly connection: Services['FirebaseConnectionService'],
  ) {
    const isSignedIn$ = $ngRedux.state$.pipe(
      map((state) => getIsOnline(state) && getIsAuthenticated(state)),
    )
    // Nothing is emitted before both sides have spoken. Later subscribers get the last answer at
    // once, and repeated equal answers are dropped.
    this.isReached$ = combineLatest([isSignedIn$, connection.online$]).pipe(
      map((conditions) => conditions.every(Boolean)),
      distinctUntilChanged(),
      shareReplay(1),
    )
  }

  get isReached() {
    return currentOf(this.isReached$)
  }

  /** The database's word alone. */
  get isConnected() {
    return this.connection.online
  }

  /**
   * Resolves at once if the server is reached already. It may be lost again afterwards, so this
   * promises nothing for a later moment.
   */
  async whenReached() {
    await firstValueFrom(this.isReached$.pipe(filter(Boolean)))
  }
}
