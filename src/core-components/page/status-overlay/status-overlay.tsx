import { clsx } from 'clsx'
import type { MouseEvent } from 'react'
import { ViewMode } from '~/core-components/enums'
import { pictures } from './pictures'
import './status-overlay.css'

/** What a view shows when there is nothing in it. */
export interface NoDataProps {
  showNoData?: boolean
  showNoDataIcon?: boolean
  /** The picture is the caller's own, of any shape. */
  useNoDataImage?: boolean
  noDataTitle?: string
  noDataLabel?: string
  noDataIcon?: string
}

interface StatusOverlayProps extends NoDataProps {
  mode: ViewMode
  overlayClassName?: string
  showSuccess?: boolean
  showRetry?: boolean
  onClickRetry?(event: MouseEvent): void
  successLabel?: string
  loadingLabel?: string
  noNetworkLabel?: string
  errorLabel?: string
}

interface Status {
  picture?: string
  pictureClass?: string | false
  title?: string
  message?: string
  canRetry?: boolean
}

const describe = ({
  mode,
  showSuccess,
  showNoData = true,
  showNoDataIcon = true,
  useNoDataImage,
  showRetry,
  successLabel,
  loadingLabel = 'Loading',
  noDataTitle,
  noDataLabel = 'No Data',
  noNetworkLabel = 'The server could not be reached.',
  errorLabel = 'An error occurred.',
  noDataIcon = pictures.noData,
}: StatusOverlayProps): Status | false | undefined =>
  ({
    [ViewMode.LOADING]: { picture: pictures.loading, message: loadingLabel },
    [ViewMode.LOADING_MORE]: undefined,
    [ViewMode.SUCCESS]: showSuccess && { picture: pictures.success, message: successLabel },
    [ViewMode.NO_DATA]: showNoData && {
      picture: showNoDataIcon ? noDataIcon : undefined,
      pictureClass: useNoDataImage && 'StatusOverlay__image_custom',
      title: noDataTitle,
      message: noDataLabel,
    },
    [ViewMode.ENONET]: {
      picture: pictures.noNetwork,
      message: noNetworkLabel,
      canRetry: showRetry,
    },
    [ViewMode.EOTHER]: { picture: pictures.error, message: errorLabel, canRetry: showRetry },
  })[mode]

/** Fills a view with a picture and words while it has nothing else to show, or has failed. */
export function StatusOverlayComponent(props: StatusOverlayProps) {
  const status = describe(props)
  if (!status) return null
  const { picture, pictureClass, title, message, canRetry } = status
  return (
    <div
      className={clsx('StatusOverlay', props.overlayClassName, !picture && 'StatusOverlay_noIcon')}
      role="status"
    >
      <div className="StatusOverlay__container">
        {picture && (
          <img className={clsx('StatusOverlay__image', pictureClass)} src={picture} alt="" />
        )}
        {title && <div className="StatusOverlay__title">{title}</div>}
        <div
          className={clsx('StatusOverlay__message', title && 'StatusOverlay__message_withTitle')}
        >
          {message}
        </div>
        {canRetry && (
          <button
            type="button"
            className="button StatusOverlay__retry"
            onClick={props.onClickRetry}
          >
            Retry
          </button>
        )}
      </div>
    </div>
  )
}
