import { combineLatest, distinctUntilChanged, filter, map } from 'rxjs'
import { USER_COLLECTION } from '~/auth/names'
import { getUserId } from '~/auth/selectors'
import { fuse } from '~/state/components/fuse'
import { FeedList, type FeedListProps } from './feed-list'
import type { FeedClasses } from './feed-list-view'

/** What concerns the signed-in member. */
export const UserFeedList = fuse<FeedClasses, FeedListProps>(
  (state$) => (props$) =>
    combineLatest([
      props$,
      state$.pipe(
        map(getUserId),
        filter((id) => id !== null),
        distinctUntilChanged(),
      ),
    ]).pipe(
      map(([classes, id]) => ({ ...classes, id, collection: USER_COLLECTION, isOwnFeed: false })),
    ),
)(FeedList)
