import { clsx } from 'clsx'
import { type ComponentProps, createContext, type ReactNode, useContext } from 'react'
import { createPortal } from 'react-dom'
import { StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { useRetryLoad } from '~/state/lists/containers/retry-context'
import { isErrorViewMode } from '~/state/view-mode'

/** Where lists say that they have failed while their rows stay; null where they do so themselves. */
export const NoticePlaceContext = createContext<HTMLElement | null>(null)

interface RowsWithStatusProps extends ComponentProps<typeof StatusOverlayComponent> {
  hasRows: boolean
  /** The rows are read from their end, and hold on to it. */
  startsAtEnd?: boolean
  children: ReactNode
}

/** Rows and what their list says of itself. A failure shows late: it pushes no row from under a finger. */
export function RowsWithStatus({
  hasRows,
  startsAtEnd,
  overlayClassName,
  children,
  ...status
}: RowsWithStatusProps) {
  const retry = useRetryLoad()
  const noticePlace = useContext(NoticePlaceContext)
  const hasPlace = noticePlace !== null || (hasRows && !startsAtEnd)
  const isLate = hasPlace && isErrorViewMode(status.mode)
  const words = (
    <StatusOverlayComponent
      {...retry}
      {...status}
      overlayClassName={clsx(
        overlayClassName,
        (hasRows || isLate) && 'StatusOverlay_notice',
        isLate && !noticePlace && 'StatusOverlay_floating',
      )}
    />
  )
  return (
    <>
      {!isLate && words}
      {children}
      {isLate && (noticePlace ? createPortal(words, noticePlace) : words)}
    </>
  )
}
