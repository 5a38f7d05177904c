import { combineLatest, distinctUntilChanged, EMPTY, from, map, mergeMap, switchMap } from 'rxjs'
import { isPhoneBuild } from '~/core-utilities/build-target'
import { PAGE } from '~/core-utilities/open-pages'
import type { MessageKey } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { type EpicStore, injectEpic } from '~/state/epics/epic'
import { isToBeSent, tieStatus } from '~/tasks/store/kept-statuses'
import { getKeptStatuses } from '~/tasks/store/selectors'
import { isPartOf } from './pending-upload'

// In a browser files go with their page, and a status that goes after them must not go out alone then.

const LOST = { code: 'files.uploads.lost.message' } satisfies { code: MessageKey }

/** Notes which statuses wait for files of this page. */
export const tieStatuses = injectEpic(['PersistentUploaderService'], (action$, store, services) => {
  if (isPhoneBuild()) return EMPTY
  const statuses$ = action$.pipe(
    map(() => getKeptStatuses(store.getState())),
    distinctUntilChanged(),
  )
  return from(services.$$injected).pipe(
    switchMap(() => combineLatest([services.PersistentUploaderService.getAll$(), statuses$])),
    mergeMap(([files, statuses]) =>
      Object.values(statuses).flatMap((kept) => {
        const { id, page } = kept
        if (!isToBeSent(kept) || (page && page !== PAGE)) return []
        const own = files.some(isPartOf(id)) ? PAGE : undefined
        return own === page ? [] : [tieStatus({ id, page: own })]
      }),
    ),
  )
})

/** What a closed page has left goes on here with its files. Without them its member decides. */
export async function takeOverStatus(
  id: string,
  queue: Services['PersistentUploaderService'],
  store: EpicStore,
) {
  const page = getKeptStatuses(store.getState())[id]?.page
  if (!page || page === PAGE) return
  await queue.whenTakenUp()
  const isHere = queue.getAll().some(isPartOf(id))
  store.dispatch(tieStatus({ id, page: isHere ? PAGE : undefined }))
  if (!isHere) throw LOST
}
