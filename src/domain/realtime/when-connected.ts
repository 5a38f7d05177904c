import { filter, firstValueFrom } from 'rxjs'
import type { FirebaseUtil } from './firebase-util'

/** Fulfils as soon as the database can be reached. */
export const whenConnected = (database: Pick<FirebaseUtil, 'firebaseRef'>) =>
  firstValueFrom(
    database
      .firebaseRef('.info/connected')
      .observe('value')
      .pipe(filter((snapshot) => snapshot.val() === true)),
  )
