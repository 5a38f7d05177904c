/*
 * Lists the channels the member follows, with a filter above them. The list container and the
 * filter are bound to the same store list and options, so both work on one list. The outer wrapper
 * adds the handlers, which turn clicks, context menus and refused access into dispatched actions.
 */
import { map } from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import { UserChannelList } from '~/comments/components/user-channel-list'
import {
  userSubscriptionsActions,
  userSubscriptionsList,
  userSubscriptionsOptions,
} from '~/comments/store/channel-lists'
import { actions } from '~/comments/store/channel-modal'
import { showContextMenu } from '~/core-components/overlays/context-menu'
import { FilterInput } from '~/core-components/searching/search-box'
import { I18nMessage } from '~/core-utilities/i18n'
import { fuse, type PropStream } from '~/state/components/fuse'
import {
  ReduxListFilterStreamedContainer,
  ReduxListStreamedContainer,
} from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import type { ListItem } from '~/state/lists/list-state'
import { UserLayout } from './user-layout'

type ChannelHandlers = Pick<
  Parameters<typeof UserChannelList>[0],
  'onShowChat' | 'onItemContextMenu' | 'onAccessError'
>

const UserViewChannelsFilter = ReduxListFilterStreamedContainer(
  FilterInput,
  userSubscriptionsList,
  userSubscriptionsOptions,
)

const UserViewChannelsView = ({
  list,
  mode,
  onLoadMore,
  ...handlers
}: ChannelHandlers & ListProps<ListItem<ChatChannel>>) => (
  <UserLayout
    title={<I18nMessage message="user.views.chat.label" />}
    filterComponent={<UserViewChannelsFilter />}
    mode={mode}
    onLoadMore={onLoadMore}
  >
    <UserChannelList
      list={list}
      mode={mode}
      onShowChat={handlers.onShowChat}
      onItemContextMenu={handlers.onItemContextMenu}
      onAccessError={handlers.onAccessError}
    />
  </UserLayout>
)

const supply: PropStream<object, ChannelHandlers> = (_state$, dispatch) => {
  const handlers: ChannelHandlers = {
    onShowChat(event, channel) {
      // Keeps the click from reaching handlers further up, even when there is no channel to open.
      event.stopPropagation()
      if (channel) dispatch(actions.showModal({ parentId: channel.id, channel, allowNav: true }))
    },
    onItemContextMenu(event, channel) {
      // Stops the browser's own menu first, so it stays away even for a row without a channel.
      event.preventDefault()
      event.stopPropagation()
      if (!channel) return
      const { id, name } = channel
      dispatch(
        showContextMenu({
          titleMessageId: 'default.options.context.title.label',
          titleMessageParams: { name: name ?? '' },
          cancelMessageId: 'defaults.context.cancel.label',
          actions: [
            {
              messageId: 'user.conversations.remove.label',
              // Wrapped in a function so that opening the menu removes nothing; the dispatch waits
              // until the menu calls it.
              action: () => dispatch(userSubscriptionsActions.deleteItem({ id })),
            },
          ],
        }),
      )
    },
    // Uses the action of a successful load to put null under the id, in place of the channel that
    // could not be read; void drops what dispatch returns.
    onAccessError: (id) =>
      void dispatch(userSubscriptionsActions.loadSuccess({ list: { [id]: null } })),
  }
  // Gives the same handlers object for each set of props, so their identity stays the same across
  // redraws.
  return (props$) => props$.pipe(map(() => handlers))
}

const ChannelsView = ReduxListStreamedContainer(
  UserViewChannelsView,
  userSubscriptionsList,
  userSubscriptionsOptions,
)

/** The chats that the member follows, the latest news first. */
export const UserViewChannels = fuse(supply)(ChannelsView)
