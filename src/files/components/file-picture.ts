import {
  catchError,
  concat,
  defer,
  filter,
  from,
  map,
  type Observable,
  of,
  switchMap,
  take,
} from 'rxjs'
import { getId } from '~/core-utilities/links'
import type { ThumbnailOptions } from '~/files/domain/previews'
import { buildLogger } from '~/files/logger'
import type { Services } from '~/platform/services'

const logger = buildLogger('components')

/** What the lookup asks of the record of a file. */
export interface PicturedFile {
  s3Status?: string | null
  getUrl(): PromiseLike<string | null>
  thumbnailUrl$(options: ThumbnailOptions): Observable<string | null>
  $observe(): Observable<unknown>
}

export interface PictureOptions {
  targetWidth?: number | string
  targetHeight?: number | string
  /** False fits the whole picture into the size in place of cropping it. */
  cropTarget?: boolean | string
}

/** What is known of a picture so far; each result changes the fields that it carries. */
export interface PictureResult {
  source?: string | null
  showPlaceholder?: boolean
  domainImageLoaded?: boolean
  domainImageLoading?: boolean
}

const toSize = (size?: number | string) =>
  typeof size === 'number' ? size : Number.parseInt(size ?? '', 10)

function findAddress(file: PicturedFile, type: string, options: PictureOptions) {
  if (type === 'full') return from(file.getUrl())
  const [targetWidth, targetHeight] = [toSize(options.targetWidth), toSize(options.targetHeight)]
  if (Number.isNaN(targetWidth) || Number.isNaN(targetHeight))
    throw new Error(
      'Invalid height or width provided. Expected an integer or a string parsable as a integer',
    )
  const isCropped = [undefined, true, 'true'].includes(options.cropTarget)
  return file.thumbnailUrl$({ targetWidth, targetHeight, type: isCropped ? 'crop' : 'fit' })
}

const fetchPicture = (file: PicturedFile, type: string, options: PictureOptions) =>
  defer(() => findAddress(file, type, options)).pipe(
    map(
      (source): PictureResult => ({
        domainImageLoaded: true,
        domainImageLoading: false,
        showPlaceholder: false,
        source,
      }),
    ),
    catchError((err) => {
      logger.error({ err }, 'domainImageLoaded with errors')
      return of<PictureResult>({ domainImageLoaded: true, domainImageLoading: false })
    }),
  )

/** Waits until the content of a file is in storage. */
const whenAvailable = (file: PicturedFile) =>
  file.s3Status === 'available'
    ? of(file)
    : file.$observe().pipe(
        filter(() => file.s3Status === 'available'),
        take(1),
        map(() => file),
      )

/**
 * Finds the picture of a file: where the device has it at once, else from storage, as soon as it is
 * there. The picture of the file before it goes first, so that nobody is shown with another's face.
 */
export function lookUpPicture(
  file: PicturedFile | null | undefined,
  type: string,
  options: PictureOptions,
  localFiles?: Services['FileUrlCache'],
): Observable<PictureResult> {
  const id = getId(file)
  if (!file || !id) return of({ showPlaceholder: true })
  const local = localFiles?.get(id)?.url
  if (local)
    return of({
      showPlaceholder: false,
      domainImageLoaded: true,
      domainImageLoading: false,
      source: local,
    })
  return concat(
    of<PictureResult>({ source: null, domainImageLoaded: false, domainImageLoading: true }),
    whenAvailable(file).pipe(switchMap(() => fetchPicture(file, type, options))),
  )
}
