/*
 * Lays out a feed as a status overlay beside a scrolling pane of `FeedItem` rows. It holds no
 * state: mode, entries and callbacks come in as props, and scrolling near the edge or pressing
 * retry only calls back to the owner. The exported component is the plain one wrapped so that its
 * placeholder is translated.
 */
import { clsx } from 'clsx'
import type { ShownEntry } from '~/activity-feed/feed-entry'
import { ViewMode } from '~/core-components/enums'
import { listAnimation, RowWindow } from '~/core-components/lists/list'
import { MeasuredChatView } from '~/core-components/page/scroll-pane'
import { LoadMoreComponent, StatusOverlayComponent } from '~/core-components/page/status-overlay'
import { I18nComponent } from '~/core-utilities/i18n'
import { FeedItem } from './feed-item'
import './feed-list.css'

const LOAD_DISTANCE = 50

export interface FeedClasses {
  className?: string
  scrollClassName?: string
  /** Of the content of a page, where the rows then stand in a frame. */
  transitionGroupClass?: string
  itemClassName?: string
}

interface FeedListViewProps extends FeedClasses {
  mode: ViewMode
  /** The newest first. */
  entries: readonly ShownEntry[]
  onLoadMore(): Promise<void> | null
  onRetry(): void
  /** Absent where the entries speak of the record on the screen. */
  onSelect?(entry: ShownEntry): void
  placeholder: string
}

const BaseFeedListView = ({
  className = 'activity-feed-scroll-wrapper',
  scrollClassName = 'activity-feed-scroll-panel',
  transitionGroupClass,
  itemClassName,
  mode,
  entries,
  onLoadMore,
  onRetry,
  onSelect,
  placeholder,
}: FeedListViewProps) => {
  // An empty list counts as "no data" only after a successful read: no entries in LOADING stays
  // LOADING, no entries in SUCCESS becomes NO_DATA.
  const isEmpty = mode === ViewMode.SUCCESS && !entries.length
  const rows = (
    <RowWindow
      className={clsx('FeedList list', transitionGroupClass && 'list-framed')}
      transitionName={listAnimation.name}
    >
      {entries.map((entry) => (
        <FeedItem key={entry.id} className={itemClassName} entry={entry} onSelect={onSelect} />
      ))}
    </RowWindow>
  )
  // The overlay gets the adjusted mode, the spinner the raw one. Both stand beside the rows, not
  // in place of them, so entries already held stay rendered while more are loading.
  return (
    <div className={className}>
      <StatusOverlayComponent
        overlayClassName={clsx(mode === ViewMode.LOADING && 'FeedList__awaited')}
        mode={isEmpty ? ViewMode.NO_DATA : mode}
        noDataLabel={placeholder}
        showRetry
        onClickRetry={onRetry}
      />
      <MeasuredChatView
        className={scrollClassName}
        takesFocus={!onSelect}
        scrollLoadThreshold={LOAD_DISTANCE}
        loadingSpinnerDelegate={<LoadMoreComponent mode={mode} />}
        onInfiniteLoad={onLoadMore}
      >
        <div className={transitionGroupClass}>{entries.length > 0 && rows}</div>
      </MeasuredChatView>
    </div>
  )
}

/**
 * `FeedList` passes no placeholder, so the required prop is filled from this text code.
 */
export const FeedListView = I18nComponent(BaseFeedListView, [
  { code: 'feed.placeholder', prop: 'placeholder' },
])
