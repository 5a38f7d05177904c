/*
 * Sets up two lists of the store: the channels that the member follows, and the people who follow
 * one channel. Both take their place in the state from a selector set that is spread into the
 * options, and both name a notifier for changes. Filtering and sorting of the channels are given
 * here, while the people list leaves them to its builder.
 */
import type { ChatChannel } from '~/comments/chat-records'
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS, CONVERSATION_COLLECTION } from '~/comments/names'
import { isRecord } from '~/core-utilities/is-record'
import { copyStorage } from '~/core-utilities/storage'
import { buildInstanceSyncNotifier, buildUserChannelSyncNotifier } from '~/domain/sync-notifiers'
import { buildPeopleList, PEOPLE_COMPONENT_OPTIONS } from '~/personnel/store/build-people-list'
import { BASE_REDUX_LIST_OPTIONS } from '~/state/base-options'
import { applyAutoFilter } from '~/state/lists/auto-filter'
import { applyDefaultReduxListComponentOptions } from '~/state/lists/containers/component-options'
import { ReduxList } from '~/state/lists/redux-list'
import { getChatSubscribers, getUserSubscriptions } from './selectors'

/**
 * The date of the latest comment wins even over a later lastUpdated: 500 and 900 give 500. A
 * channel with neither counts as 0 and so comes last.
 */
const getLastUpdatedDate = ({ latestComment, lastUpdated }: ChatChannel) =>
  latestComment?.date ?? lastUpdated ?? 0

const matches = applyAutoFilter(['name', 'parentName'], 1)

/** The channels that the member follows, of all organizations; the latest news first. */
export const userSubscriptionsList = new ReduxList<ChatChannel>({
  ...BASE_REDUX_LIST_OPTIONS,
  ...getUserSubscriptions,
  pageSize: 100,
  hasParentId: false,
  listPath: `next/${CHAT_CHANNELS}`,
  syncNotifier: buildUserChannelSyncNotifier(CHAT_CHANNELS),
  cacheOptions: { localForage: copyStorage, key: getUserSubscriptions.prefix },
  useDelete: true,
  // Deleting an item addresses the subscription under the channel, not the channel itself.
  deleteItemPath: (id) => `${CHAT_CHANNELS}/${id}/subscription`,
  useAutoFilter: true,
  // An entry that is no record is hidden before its fields are read. The parent's name is lifted
  // out of the metadata, and missing names become empty strings for the matcher.
  isVisible: (channel, { filter }) =>
    isRecord(channel) &&
    matches({ name: channel.name ?? '', parentName: channel.metadata?.parentName ?? '' }, filter),
  // Sorts the given array in place.
  applySortOptions: (channels) =>
    channels.sort((a, b) => getLastUpdatedDate(b) - getLastUpdatedDate(a)),
  logger,
})
export const userSubscriptionsActions = userSubscriptionsList.actions
export const userSubscriptionsOptions = applyDefaultReduxListComponentOptions(
  userSubscriptionsList.options,
)

/** Who follows the open channel. */
export const subscribersList = buildPeopleList({
  ...getChatSubscribers,
  // The parent of this list is the channel, whose id goes into the path.
  listPath: (channel) => `${CHAT_CHANNELS}/${channel}/subscribers`,
  syncNotifier: buildInstanceSyncNotifier(CONVERSATION_COLLECTION),
})
export const subscribersOptions = applyDefaultReduxListComponentOptions(subscribersList.options, {
  ...PEOPLE_COMPONENT_OPTIONS,
  excludeFilterModalOptions: true,
})
