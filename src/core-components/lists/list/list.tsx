import { clsx } from 'clsx'
import { type AriaRole, type MouseEventHandler, type ReactNode, useContext } from 'react'
import { ViewMode } from '~/core-components/enums'
import { MeasuredChatView } from '~/core-components/page/scroll-pane'
import { LoadMoreComponent, type NoDataProps } from '~/core-components/page/status-overlay'
import { HiddenRowsContext } from '~/state/lists/containers/hidden-rows-context'
import { listAnimation } from './animated-rows'
import { RowWindow } from './row-window'
import { RowsWithStatus } from './rows-with-status'
import './list.css'

interface ListProps extends NoDataProps {
  mode: ViewMode
  className?: string
  onClick?: MouseEventHandler
  /** The list scrolls by itself, and asks for more near its end. */
  useScroll?: boolean
  onLoadMore?(): void
  flipped?: boolean
  autoScroll?: boolean
  scrollLoadThreshold?: number
  useAnimation?: boolean
  transitionName?: string
  /** Class of the element that holds the rows. */
  transitionGroupClass?: string
  /** What the element that holds the rows is to a screen reader. */
  role?: AriaRole
  /** Why it could not load, where that is known. */
  errorLabel?: ReactNode
  children?: ReactNode
}

const ignore = () => {}

/** Not the list is empty, but what is left of it. */
const NOTHING_FOUND: NoDataProps = {
  noDataTitle: undefined,
  noDataLabel: undefined,
  noDataHint: 'default.nothing.found.message',
  noDataStep: null,
}

const hasContent = (children: ReactNode): boolean =>
  Array.isArray(children) ? children.some(hasContent) : Boolean(children)

/** The frame around the rows of a list: its status, its rows, and the way to more of them. */
export function List({
  mode,
  className,
  onClick,
  useScroll,
  onLoadMore = ignore,
  flipped = false,
  autoScroll = false,
  scrollLoadThreshold = 50,
  useAnimation = false,
  transitionName = listAnimation.name,
  transitionGroupClass,
  role,
  children,
  ...noData
}: ListProps) {
  const hasHiddenRows = useContext(HiddenRowsContext)
  const rows = (
    <RowWindow
      className={transitionGroupClass}
      role={role}
      startsAtEnd={flipped}
      transitionName={useAnimation ? transitionName : undefined}
    >
      {children}
    </RowWindow>
  )

  return (
    // biome-ignore lint/a11y: a list that is pressed as a whole has controls of its own inside it
    <div className={clsx('List', className, useScroll && 'List_useScroll')} onClick={onClick}>
      <RowsWithStatus
        {...noData}
        {...(hasHiddenRows && NOTHING_FOUND)}
        mode={mode}
        hasRows={mode !== ViewMode.LOADING && hasContent(children)}
        startsAtEnd={flipped}
      >
        {mode === ViewMode.LOADING ? null : useScroll ? (
          <div className="List__scrollArea">
            <MeasuredChatView
              className="List__scroll"
              useSmoothScrollingWrapper={false}
              flipped={flipped}
              autoScroll={autoScroll}
              scrollLoadThreshold={scrollLoadThreshold}
              usePropLoading
              isInfiniteLoading={mode === ViewMode.LOADING_MORE}
              loadingSpinnerDelegate={<LoadMoreComponent mode={mode} />}
              onInfiniteLoad={onLoadMore}
            >
              {rows}
            </MeasuredChatView>
          </div>
        ) : (
          rows
        )}
      </RowsWithStatus>
    </div>
  )
}
