/*
 * Turns the mode of a view into a picture, words and perhaps a retry button. A lookup first
 * reduces the mode and the caller's labels to one small record, and the component then draws that
 * record without asking which mode it came from, except for the hint and the step of an empty
 * view. Where the lookup yields nothing, no element is drawn.
 */
import { clsx } from 'clsx'
import type { MouseEvent, ReactNode } from 'react'
import { ViewMode } from '~/core-components/enums'
import { I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { pictures } from './pictures'
import './status-overlay.css'

/** What a view shows when there is nothing in it. */
export interface NoDataProps {
  /**
   * Shown unless this is false; then the whole overlay is left out, with its hint and step.
   */
  showNoData?: boolean
  /**
   * False takes away only the picture; the words stay.
   */
  showNoDataIcon?: boolean
  /** The picture is the caller's own, of any shape. */
  useNoDataImage?: boolean
  noDataTitle?: string
  noDataLabel?: string
  /**
   * Used as the source of an image, in place of the folder.
   */
  noDataIcon?: string
  /** What belongs here. */
  noDataHint?: MessageKey
  /** The way to the first of it. */
  noDataStep?: ReactNode
}

interface StatusOverlayProps extends NoDataProps {
  mode: ViewMode
  overlayClassName?: string
  /**
   * Unlike the empty state, success stays unseen unless this is set.
   */
  showSuccess?: boolean
  /**
   * Counts only for the two failed modes, ENONET and EOTHER.
   */
  showRetry?: boolean
  onClickRetry?(event: MouseEvent): void
  successLabel?: string
  loadingLabel?: string
  noNetworkLabel?: string
  errorLabel?: ReactNode
}

/**
 * What is drawn for one mode; a part that is absent leaves out its element, except the message,
 * whose box stays.
 */
interface Status {
  picture?: string
  pictureClass?: string | false
  title?: string
  message?: ReactNode
  canRetry?: boolean
}

/**
 * Builds the entries of all modes and picks one. The && entries give false or undefined when their
 * switch is off, which the caller takes as nothing to show. LOADING_MORE has no entry of its own,
 * as the list then still shows its rows and LoadMoreComponent stands at their end.
 */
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
  // Taken from the props, not from the record, so the mode is checked again below: a caller may
  // pass them in every mode.
  const { noDataHint, noDataStep } = props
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
        {props.mode === ViewMode.NO_DATA && (
          <>
            {noDataHint && (
              <p className="StatusOverlay__hint">
                <I18nMessage message={noDataHint} />
              </p>
            )}
            {noDataStep}
          </>
        )}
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
