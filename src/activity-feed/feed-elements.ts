import angular from 'angular'
import { runInjector } from '~/core-utilities/injector'
import { FeedList } from './components/feed-list'
import { UserFeedList } from './components/user-feed-list'
import { buildFeedEntryService } from './feed-entry-service'

/** For the modules of all pages that show a feed: what `FeedList` looks up, and its names in templates. */
export const feedElementsModule = angular
  .module('app.activity-feed.elements', [])
  .factory('feedEntryService', buildFeedEntryService)
  .constant('FeedListComponent', FeedList)
  .constant('UserFeedList', UserFeedList)
  .run(runInjector(FeedList)).name
