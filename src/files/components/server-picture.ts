import {
  catchError,
  combineLatest,
  defer,
  distinctUntilChanged,
  from,
  map,
  type Observable,
  of,
  race,
  retry,
  scan,
  startWith,
  switchMap,
  take,
  tap,
  throwError,
  timer,
} from 'rxjs'
import { getRetryDelay, isOutage } from '~/core-utilities/failures'
import { getErrorStatus } from '~/core-utilities/i18n/error-messages'
import { offlineImages } from '~/files/domain/offline-images'
import { startInTurn } from '~/files/gateway/start-in-turn'
import { buildLogger } from '~/files/logger'
import type { Services } from '~/platform/services'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import type { RootState } from '~/state/root-state'
import { getOnline$ } from '~/state/server/online-stream'
import { getIsOnline } from '~/state/server/server-status'
import { back$, expoBackoff } from '~/state/syncing/back-off'

const logger = buildLogger('components')

const MOST_RETRIES = 10

/** In ms. As at the start, the server may be away for a moment only. */
const PATIENCE = 3000

export interface PictureRequest {
  url?: string | null
  /** Asks for a picture cropped to the target size. */
  crop?: boolean
  targetWidth?: number
  targetHeight?: number
  /** Keeps the picture itself in memory, so that it shows at once the next time. */
  cacheBase64?: boolean
}

export interface PictureState {
  url: string
  isLoading: boolean
  hasError: boolean
}

/** An address on the server, which tells by it where the picture can be fetched. */
export const isInternalUrl = (url?: string | null) => /^\/(?!\/)/.test(url ?? '')

export function getRequestUrl({ url, crop, targetWidth, targetHeight }: PictureRequest) {
  const hasSize = typeof targetWidth === 'number' && typeof targetHeight === 'number'
  const parameters = [
    ...(crop ? ['crop=true'] : []),
    ...(hasSize ? [`height=${targetHeight}`, `width=${targetWidth}`] : []),
  ]
  return parameters.length > 0 ? `${url}?${parameters.join('&')}` : `${url}`
}

const pictureFactory = new AjaxFactory<string>({
  crossDomain: BASE_REDUX_LIST_OPTIONS.crossDomain,
  getToken: BASE_REDUX_LIST_OPTIONS.getToken,
  method: 'GET',
  url: (path) => `${BASE_REDUX_LIST_OPTIONS.baseServerUrl}${path}`,
})

const LOADING: PictureState = { url: '', isLoading: true, hasError: false }
const FAILED: PictureState = { url: '', isLoading: false, hasError: true }
const show = (url: string): PictureState => ({ url, isLoading: false, hasError: false })

/** A picture by its address, from the moment it is asked for until it can be shown or has failed. */
export function loadPicture(
  request: PictureRequest,
  state$: Observable<RootState>,
  cache?: Services['fileDataUrlCache'],
): Observable<PictureState> {
  if (!isInternalUrl(request.url)) return of(show(request.url ?? ''))
  const path = getRequestUrl(request)
  const known = cache?.get<string>(path)
  if (known) return of(show(known))

  const fetch = (url?: string) =>
    url
      ? offlineImages.fetch(path, url).pipe(
          tap((copy) => {
            if (request.cacheBase64 && copy !== url) cache?.put(path, copy)
          }),
        )
      : of('')
  // Each try carries the token of its own moment.
  const fromServer$ = defer(() => state$.pipe(take(1))).pipe(
    // A screen of pictures comes at once, and may have been scrolled by before their turn.
    switchMap((state) => startInTurn(pictureFactory.sendRequest(path, state))),
    switchMap(({ response }) => fetch((response as { url?: string } | null)?.url)),
    retry({
      delay: (err, count) =>
        count <= MOST_RETRIES && isOutage(getErrorStatus(err))
          ? race(timer(getRetryDelay(count)), back$)
          : throwError(() => err),
    }),
  )
  const asked$ = fromServer$.pipe(
    map(show),
    // Only the last of its tries is told.
    catchError(expoBackoff(logger, 'A picture could not be loaded', FAILED, () => false)),
    startWith(LOADING),
  )
  const findOther = (hasNetwork: boolean) =>
    from(offlineImages.findAnySize(`${request.url}`).catch(() => null)).pipe(
      switchMap((copy) => {
        if (copy) return of(show(copy))
        return hasNetwork ? timer(PATIENCE).pipe(map(() => FAILED)) : of(FAILED)
      }),
    )
  const isReached$ = state$.pipe(map(getIsOnline), distinctUntilChanged())
  // Nobody sees something turn for as long as the server is away. Once it is back, the picture comes by itself.
  const awaited$ = combineLatest([asked$, isReached$, getOnline$()]).pipe(
    switchMap(([picture, isReached, hasNetwork]) =>
      picture.hasError || (picture.isLoading && !(isReached && hasNetwork))
        ? findOther(hasNetwork && !picture.hasError)
        : of(picture),
    ),
    // What stands in for it stays until it is there.
    scan((shown, next) => (next.isLoading && shown.url ? shown : next)),
  )
  return from(offlineImages.get(path).catch(() => null)).pipe(
    switchMap((copy) => (copy ? of(show(copy)) : awaited$)),
    startWith(LOADING),
    distinctUntilChanged(),
  )
}
