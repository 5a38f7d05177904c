import type { ShownEntry } from '~/activity-feed/feed-entry'
import type { Services } from '~/platform/services'
import { type FeedClasses, FeedListView } from './feed-list-view'
import { useFeed } from './use-feed'

export interface FeedListProps extends FeedClasses {
  /** Without an owner the feed is empty. */
  id?: string | null
  collection?: string | null
  type?: string
  /** Of the record on the screen: its name is left out, and its entries lead nowhere. */
  isOwnFeed?: boolean
  /** False at first: nothing is read yet. */
  init?: boolean
}

/** The activity feed of a record or a user: new entries as they come, and older ones by scrolling. */
export function FeedList({
  id,
  collection,
  type = 'feed',
  isOwnFeed = true,
  init = true,
  ...classes
}: FeedListProps) {
  const { loadMore, retry, ...feed } = useFeed(
    { id, collection, type, isOwnFeed, init },
    FeedList.dependencies,
  )
  const select = (entry: ShownEntry) => FeedList.dependencies.feedEntryService?.goToTarget(entry)
  return (
    <FeedListView
      {...classes}
      {...feed}
      onLoadMore={loadMore}
      onRetry={retry}
      onSelect={isOwnFeed ? undefined : select}
    />
  )
}

FeedList.$inject = ['FirebaseConnectionService', 'FirebaseUtil', 'feedEntryService'] as const
FeedList.dependencies = {} as Partial<Pick<Services, (typeof FeedList.$inject)[number]>>
