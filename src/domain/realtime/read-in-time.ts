import { firstValueFrom, switchMap } from 'rxjs'
import type { FirebaseConnectionService } from './connection'

/** A database that is not signed in to yet is asked all the same. Once it is lost, only the device is. */
export const readInTime = <Result>(
  { lost$ }: Pick<FirebaseConnectionService, 'lost$'>,
  read: (mayAskDatabase: boolean) => PromiseLike<Result>,
) => firstValueFrom(lost$.pipe(switchMap((isLost) => read(!isLost))))
