/*
 * Finds an address for a picture by trying the cheapest source first: a local file, then the copy
 * on the device, then a signed preview or the whole file. Previews that are fetched are also
 * converted and stored under the cache id, so that a later request finds them without the network.
 * Where a thumbnail is not made yet, the stream stays open until the picture reports one. The
 * picture is a live object whose sizes are read again at that moment.
 */
import { catchError, defer, filter, from, type Observable, of, switchMap, take } from 'rxjs'
import { isRecord } from '~/core-utilities/is-record'
import type { Services } from '~/platform/services'
import { offlineImages, ZirezovoUtil } from './offline-images'
import {
  type ChosenPreview,
  choosePreview,
  getPreviews,
  type PictureSizes,
  REQUEST_FULL_IMAGE,
  type ThumbnailOptions,
} from './previews'

interface Picture extends PictureSizes {
  $id: string
  getUrl(): PromiseLike<string | null>
  $observe(): Observable<unknown>
}

/** Keeps a copy for the time without a network. Nobody waits for it, and a failure loses nothing. */
async function keepCopy(cacheId: string, url: string) {
  // A failed conversion ends up as undefined here, because console.warn returns nothing, and the
  // check below then skips the store.
  const copy = await ZirezovoUtil.getImageBase64String(url).catch((error) =>
    console.warn('failed to convert to base64 with error', error),
  )
  if (copy)
    await offlineImages
      .put(cacheId, copy)
      .catch((error) => console.warn('failed to store the offline copy of an image', error))
}

/**
 * A named preview gives a key such as "f1/shared", which serves every requested size that leads to
 * that preview. Without a name the requested size stands in, as in "200x200/f1".
 */
const getCacheId = (
  { $id }: Picture,
  { targetWidth, targetHeight }: ThumbnailOptions,
  choice: ReturnType<typeof choosePreview>,
) =>
  choice && choice !== REQUEST_FULL_IMAGE && choice.name
    ? `${$id}/${choice.name}`
    : `${targetWidth}x${targetHeight}/${$id}`

/** Finds the address that shows a picture in about the size that is asked for. */
export const buildThumbnailFinder = ({
  awsS3RequestService,
  FileUrlCache,
}: Pick<Services, 'awsS3RequestService' | 'FileUrlCache'>) => {
  const requestPreview = async (
    { $id }: Picture,
    { type }: ThumbnailOptions,
    { id }: ChosenPreview,
    cacheId: string,
  ) => {
    const url = await awsS3RequestService.getFilePreviewUrl($id, type, id)
    // This is deliberately not awaited: the caller gets the signed address while the copy is still
    // being made.
    if (url) keepCopy(cacheId, url)
    else console.warn('Failed to received file')
    return url
  }

  const find = (picture: Picture, options: ThumbnailOptions): Observable<string | null> => {
    const firstChoice = choosePreview(picture, options)
    const cacheId = getCacheId(picture, options, firstChoice)

    const fetch = (choice: typeof firstChoice): Observable<string | null> => {
      if (choice === REQUEST_FULL_IMAGE) return from(picture.getUrl())
      if (choice) return from(requestPreview(picture, options, choice, cacheId))
      return picture.$observe().pipe(
        filter(() => isRecord(getPreviews(picture, options.type))),
        take(1),
        // None of them may be large enough.
        switchMap(() => fetch(choosePreview(picture, options) ?? REQUEST_FULL_IMAGE)),
      )
    }
    // A store that can't be read counts as one without a copy, so the picture still comes from the
    // network.
    const preview$ = from(offlineImages.get(cacheId)).pipe(
      catchError(() => of(null)),
      switchMap((copy) => (copy ? of(copy) : fetch(firstChoice))),
    )

    const local = FileUrlCache.get(picture.$id)?.url
    if (!local) return firstChoice === REQUEST_FULL_IMAGE ? fetch(firstChoice) : preview$
    // The local file takes much room, and goes as soon as there is a thumbnail in its place.
    if (firstChoice !== REQUEST_FULL_IMAGE)
      preview$.subscribe({
        // An empty address leaves the local file in place, since nothing could replace it yet.
        // This subscription is separate from the caller's and goes on after the caller has left.
        next: (url) => url && FileUrlCache.remove(picture.$id),
        error: (error) => console.warn('failed to fetch the thumbnail of a new file', error),
      })
    return of(local)
  }

  // Because of defer, each subscription makes its choice and looks into the store anew. Nothing is
  // read before somebody subscribes.
  return (picture: Picture, options: ThumbnailOptions) => defer(() => find(picture, options))
}
