import { map } from 'rxjs'
import { runningEdits$ } from '~/core-utilities/running-edits'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { areDeviceWritesStopped } from '~/core-utilities/storage'
import { currentOf } from '~/core-utilities/streams/current-of'
import { injectable } from '~/platform/services'
import type { UnsentSource } from './unsent-work'

/** Changes of records, which go with the page: so it asks before it goes. */
export const unsentEdits = injectable(['$window'], ($window): UnsentSource => {
  $window.addEventListener('beforeunload', (event) => {
    // After a logout the page has to go.
    if (currentOf(runningEdits$).length > 0 && !areDeviceWritesStopped()) event.preventDefault()
  })
  return {
    work$: runningEdits$.pipe(
      map((edits) =>
        edits.map(({ id, collection, since }) => ({
          kind: 'edit',
          id: `${collection}/${id}/${since}`,
          userId: getSignedInUserId(),
          target: { id, collection },
          since,
          status: 'waiting',
          isUnstored: true,
        })),
      ),
    ),
  }
})
