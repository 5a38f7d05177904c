import type angular from 'angular'
import { catchError, from, type Observable, of, type Subscription, switchMap } from 'rxjs'
import { findPageAddress } from '~/core-utilities/device-services'
import { loadPicture, type PictureState } from '~/files/components/server-picture'
import { phoneBridge } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import type { ModalHandle } from '~/state/modals/legacy/modal-service'

const LARGEST = 1024

interface Slide {
  key: number
  url?: string
  marker?: 'image-loading' | 'image-failed'
}

const toSlide = (key: number, { url, isLoading, hasError }: PictureState): Slide => ({
  key,
  url: url || undefined,
  marker: isLoading ? 'image-loading' : hasError ? 'image-failed' : undefined,
})

const FAILED: PictureState = { url: '', isLoading: false, hasError: true }

/** A page may not show what lies on a phone by the phone's own address. */
const findAddress = (url?: string | null): Observable<string | null | undefined> =>
  url?.startsWith('file:') ? from(findPageAddress(url)) : of(url)

const SHIFTS: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1 }

/** Shows pictures one by one over the whole screen. The last one is followed by the first. */
export class ImageZoomDialogController {
  static readonly $inject = [
    '$scope',
    '$modal',
    '$ngRedux',
    'fileDataUrlCache',
    'imageUrls',
    'currentIndex',
  ]

  index: number
  readonly count: number
  hideHeader = false
  private readonly slides = new Map<number, Slide>()
  private readonly loading = new Map<number, Subscription>()

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $modal: ModalHandle,
    private readonly $ngRedux: Services['$ngRedux'],
    private readonly fileDataUrlCache: Services['fileDataUrlCache'],
    private readonly imageUrls: readonly (string | null)[],
    currentIndex: number,
  ) {
    this.index = currentIndex
    this.count = imageUrls.length
    const turn = ({ key }: KeyboardEvent) => {
      const shift = SHIFTS[key]
      if (shift) $scope.$apply(() => this.turn(shift))
    }
    document.addEventListener('keydown', turn)
    phoneBridge.statusBar?.hide()
    // However the dialog went: by its cross, the back button or another page.
    $scope.$on('$destroy', () => {
      phoneBridge.statusBar?.show()
      document.removeEventListener('keydown', turn)
      for (const picture of this.loading.values()) picture.unsubscribe()
    })
    this.loadAround()
  }

  /** The one slide on the screen. */
  get shown() {
    const slide = this.slides.get(this.index)
    return slide ? [slide] : []
  }

  showPrevious() {
    this.turn(-1)
  }

  showNext() {
    this.turn(1)
  }

  cancelModal() {
    this.hideHeader = true
    return this.$modal.cancel()
  }

  private turn(shift: number) {
    if (this.count < 2) return
    this.index = (this.index + shift + this.count) % this.count
    const slide = this.slides.get(this.index)
    // Its picture is tried anew, and the line may be back.
    if (slide?.url) slide.marker = undefined
    this.loadAround()
  }

  /** The neighbours too, so that they show at once. */
  private loadAround() {
    for (const shift of [0, 1, -1]) this.load((this.index + shift + this.count) % this.count)
  }

  private load(index: number) {
    if (this.loading.has(index)) return
    const size = { targetWidth: LARGEST, targetHeight: LARGEST, cacheBase64: true }
    const picture$ = findAddress(this.imageUrls[index]).pipe(
      switchMap((url) =>
        loadPicture({ url, ...size }, this.$ngRedux.state$, this.fileDataUrlCache),
      ),
      catchError(() => of(FAILED)),
    )
    const following = picture$.subscribe((picture) => {
      this.slides.set(index, toSlide(index, picture))
      this.$scope.$evalAsync()
    })
    this.loading.set(index, following)
  }
}
