import { clsx } from 'clsx'
import { type ReactNode, useEffect, useState } from 'react'
import { combineLatest, distinctUntilChanged, map, switchMap } from 'rxjs'
import type { PictureSize } from '~/core-components/marks/avatars/pictures'
import { Spinner } from '~/core-components/marks/spinner'
import type { Services } from '~/platform/services'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  isInternalUrl,
  loadPicture,
  type PictureRequest,
  type PictureState,
} from './server-picture'
import { getStyle } from './shown-size'
import './image-container.css'

interface ImageContainerProps extends PictureRequest, PictureSize {
  className?: string
  title?: string
  /** Stands in the place of a picture that cannot be shown, such as one of a kind that the browser lacks. */
  fallback?: ReactNode
}

interface ImageViewProps
  extends Partial<PictureState>,
    Pick<ImageContainerProps, 'className' | 'fallback'> {
  style?: { width?: string; height?: string }
}

/** The address of a picture that did not come. With a network again it gets another try. */
function useBrokenUrl() {
  const [brokenUrl, setBrokenUrl] = useState<string>()
  useEffect(() => {
    if (!brokenUrl) return
    const tryAgain = () => setBrokenUrl(undefined)
    window.addEventListener('online', tryAgain)
    return () => window.removeEventListener('online', tryAgain)
  }, [brokenUrl])
  return [brokenUrl, setBrokenUrl] as const
}

export const ImageView = ({
  className,
  style,
  isLoading = true,
  url,
  hasError,
  fallback = null,
}: ImageViewProps) => {
  const [brokenUrl, setBrokenUrl] = useBrokenUrl()
  const [shownUrl, setShownUrl] = useState<string>()
  if (hasError || (url && url === brokenUrl)) return fallback
  if (!isLoading)
    return (
      <img
        className={clsx('Image', url && url !== shownUrl && 'Image_coming', className)}
        style={style}
        src={url || undefined}
        alt=""
        onLoad={() => setShownUrl(url)}
        onError={() => setBrokenUrl(url)}
      />
    )
  return (
    <div className={clsx('Image', className)}>
      <div className="Image__spinnerContainer" style={style}>
        <Spinner name="spiral" className="Image__spinner" />
      </div>
    </div>
  )
}

const dependencies: Partial<Pick<Services, 'fileDataUrlCache'>> = {}

/** Only another address starts another request: a new size is one for the screen alone. */
const StreamedComponent: PropStream<ImageContainerProps, ImageContainerProps & ImageViewProps> =
  (state$) => (props$) => {
    const picture$ = props$.pipe(
      distinctUntilChanged((a, b) => a.url === b.url),
      switchMap((request) =>
        loadPicture(request, state$, ImageContainer.dependencies.fileDataUrlCache),
      ),
    )
    return combineLatest([props$, picture$]).pipe(
      map(([props, picture]) => ({ ...props, ...picture, style: getStyle(props) })),
    )
  }

/** A picture by its address, which may be one on the server. */
export const ImageContainer = Object.assign(fuse(StreamedComponent)(ImageView), {
  $inject: ['fileDataUrlCache'] as const,
  dependencies,
  StreamedComponent,
  isInternalUrl,
})

export { ImageContainer as Image }
