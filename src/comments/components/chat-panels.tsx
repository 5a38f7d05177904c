/*
 * Draws two panels that stand in for a chat's messages: one to follow or leave the channel, the
 * other listing who follows it. Both wrap their content in ChatPanel, which adds the title and the
 * button that calls onHidePanel. The settings panel joins its props with the subscription request
 * from the store. A press dispatches a new request, and the state of the request in the store
 * comes back as the mode of the button.
 */
import type { ReactNode } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import type { ChatChannel } from '~/comments/chat-records'
import { subscribersList, subscribersOptions } from '~/comments/store/channel-lists'
import { subscriptionRequest } from '~/comments/store/channel-modal'
import { getChatModalSubscriptionRequest } from '~/comments/store/selectors'
import { Button } from '~/core-components/buttons/button'
import { StatefulButton } from '~/core-components/buttons/stateful-button'
import { I18nMessage } from '~/core-utilities/i18n'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import type { MessageKey } from '~/i18n/en'
import { PeopleList } from '~/personnel/components/people-list'
import type { PeopleRow } from '~/personnel/people-order'
import { fuse } from '~/state/components/fuse'
import { ReduxListStreamedContainer } from '~/state/lists/containers'
import type { ListProps } from '~/state/lists/containers/create-redux-list'
import { type ButtonState, requestToButtonState } from '~/state/requests/button-state'

interface PanelProps {
  /**
   * While this is null, a press on the subscription button sends nothing.
   */
  parentId: string | null
  channel: ChatChannel | null
  onHidePanel(): void
}

/** Takes the place of the messages until it is left. */
const ChatPanel = ({
  title,
  onHidePanel,
  children,
}: Pick<PanelProps, 'onHidePanel'> & { title: MessageKey; children: ReactNode }) => (
  <>
    <header className="ChatList__header">
      <h2 className="ChatList__title">
        <I18nMessage message={title} />
      </h2>
    </header>
    <div className="ChatPanel__content">{children}</div>
    <footer className="ChatPanel__footer">
      <Button
        className="button button-primary button-block"
        label={<I18nMessage message="default.okay.label" />}
        onClick={onHidePanel}
      />
    </footer>
  </>
)

/**
 * What the view gets once the stream in ChatListSettings has added the three values below to the
 * panel's own props.
 */
interface SettingsFace extends PanelProps {
  isSubscribed: boolean
  mode: ButtonState
  onChangeSubscription(): void
}

/**
 * The sentence and the button label both hang on isSubscribed: true offers to leave the channel,
 * false offers to follow it. The view keeps no state of its own.
 */
const ChatListSettingsView = ({
  isSubscribed,
  mode,
  onChangeSubscription,
  onHidePanel,
}: SettingsFace) => (
  <ChatPanel title="comments.settings.label" onHidePanel={onHidePanel}>
    <div className="ChatPanel__setting">
      <I18nMessage
        message={isSubscribed ? 'comments.unsubscribe.message' : 'comments.subscribe.message'}
      />
      <StatefulButton
        usePropState
        mode={mode}
        startClassName="StatefulButton_plain"
        startLabel={
          <I18nMessage
            message={isSubscribed ? 'comments.unsubscribe.label' : 'comments.subscribe.label'}
          />
        }
        onClick={onChangeSubscription}
      />
    </div>
  </ChatPanel>
)

/** Whether the member hears of what is written in the channel. */
export const ChatListSettings = fuse<PanelProps, SettingsFace>(
  (state$, dispatch) => (props$) =>
    combineLatest([
      props$,
      state$.pipe(map(getChatModalSubscriptionRequest), distinctUntilChanged()),
    ]).pipe(
      map(([props, request]) => {
        const { parentId, channel } = props
        // A missing channel, or one without a list of subscribers, counts as not subscribed.
        // Sending a request does not flip this by itself; that takes a channel in the props whose
        // subscribers have changed.
        const isSubscribed = Boolean(channel?.subscribers?.includes(getSignedInUserId() ?? ''))
        return {
          ...props,
          isSubscribed,
          mode: requestToButtonState(request),
          // Asks for the opposite of what this emission saw. With the member's id among the
          // subscribers, isSubscribed is true and the request carries subscribe: false.
          onChangeSubscription() {
            if (parentId)
              dispatch(
                subscriptionRequest.actions.sendRequest({ parentId, subscribe: !isSubscribed }),
              )
          },
        }
      }),
    ),
)(ChatListSettingsView)

/**
 * Built once at module level. A container made inside the panel would be a new component type on
 * each render, and React would mount the list anew every time.
 */
const ChatSubscriberList = ReduxListStreamedContainer(
  (props: ListProps<PeopleRow>) => <PeopleList {...props} useSimple useScroll={false} />,
  subscribersList,
  subscribersOptions,
)

/** Who follows the channel. */
export const ChatSubscriberPanel = ({ parentId, onHidePanel }: PanelProps) => (
  <ChatPanel title="comments.subscribers.label" onHidePanel={onHidePanel}>
    <ChatSubscriberList parentId={parentId} />
  </ChatPanel>
)
