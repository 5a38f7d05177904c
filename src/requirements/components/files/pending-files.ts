import { useState } from 'react'
import {
  combineLatest,
  connect,
  distinctUntilChanged,
  map,
  mergeMap,
  type Observable,
  of,
  pairwise,
  scan,
  startWith,
  switchMap,
  timer,
} from 'rxjs'
import { fileIsImage } from '~/files/file-kinds'
import {
  type PendingUploadRecord,
  type PendingUploadsResult,
  UPLOADED,
} from '~/files/uploads/pending-upload'
import type { ViewedFile } from '~/files/viewer/image-order'
import type { Services } from '~/platform/services'
import type { FulfillmentRecord } from '~/requirements/requirement-record'

/** How long a file may be on its way from the queue into the list of its requirement, in ms. */
const LONGEST_WAIT = 60_000

const NONE: PendingUploadsResult = { files: [], meta: { hasInProgress: false, hasPending: false } }

interface Queue {
  getByKey$(modelId: string): Observable<PendingUploadsResult>
}

/** What has left the queue for its place, until it must be there. */
function watchArriving(uploads$: Observable<PendingUploadsResult>) {
  return uploads$.pipe(
    pairwise(),
    mergeMap(([before, now]) => {
      const keys = new Set(now.files.map(({ key }) => key))
      return before.files.filter(
        ({ key, uploadStatus }) => uploadStatus === UPLOADED && !keys.has(key),
      )
    }),
    mergeMap((upload) =>
      timer(LONGEST_WAIT).pipe(
        map(() => ({ upload, isThere: true })),
        startWith({ upload, isThere: false }),
      ),
    ),
    scan(
      (arriving, { upload, isThere }) =>
        isThere ? arriving.filter((one) => one !== upload) : [...arriving, upload],
      [] as PendingUploadRecord[],
    ),
    startWith([]),
  )
}

/**
 * The files on their way to a requirement. One that the server has taken stays among them, as the list
 * of files shows it only some seconds later.
 */
export const watchPendingFiles = (
  requirementId$: Observable<string | undefined>,
  queue: Queue,
): Observable<PendingUploadsResult> =>
  requirementId$.pipe(
    distinctUntilChanged(),
    switchMap((id) => {
      if (!id) return of(NONE)
      // Both hear what the queue says at once, which a shared stream would tell only the first.
      return queue.getByKey$(id).pipe(
        connect((uploads$) => combineLatest([watchArriving(uploads$), uploads$])),
        map(([arriving, { files, meta }]) => ({
          files: [...arriving, ...files].sort((a, b) => a.key - b.key),
          meta,
        })),
      )
    }),
  )

/** The place that a file is uploaded to: its folder is named after it. */
const getPlace = ({ path }: PendingUploadRecord) => path.split('/').at(-2)

/** Leaves out what the list shows, or has shown: that may have been deleted since. */
export function useUnlisted(
  uploads: readonly PendingUploadRecord[],
  fulfillments: readonly Pick<FulfillmentRecord, 'id'>[],
) {
  const [places] = useState(() => new Set<string | undefined>())
  for (const { id } of fulfillments) places.add(id)
  return uploads.filter((upload) => !places.has(getPlace(upload)))
}

/** The pictures among the uploads that the device can show: a browser reads no large ones into memory. */
export const findPictures = (
  uploads: readonly PendingUploadRecord[],
  queue: Pick<Services['PersistentUploaderService'], 'getFileUrlData'>,
): ViewedFile[] =>
  uploads
    .filter(fileIsImage)
    .map(({ key, fileUri }) => ({ key, fileUri, url: queue.getFileUrlData(key)?.url }))
    .filter(({ url, fileUri }) => url || fileUri)
