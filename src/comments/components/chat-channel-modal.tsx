import { useState } from 'react'
import type { ChatModalState } from '~/comments/store/chat-modal-state'
import { stopPropagation } from '~/core-components/helpers'
import type { StoreBoundModalProps } from '~/state/modals/react-redux-modal-hoc'
import { ChatList } from './chat-list'
import { ChatListSettings, ChatSubscriberPanel } from './chat-panels'
import './chat-channel-modal.css'

const PANELS = { settings: ChatListSettings, subscribers: ChatSubscriberPanel }

const ChatBody = ({ onSuccess, ...chat }: ChatModalProps) => {
  const { parentId, channel } = chat
  const [shown, setShown] = useState<keyof typeof PANELS>()
  const Panel = shown && PANELS[shown]
  return (
    <>
      {/* Behind a panel it stays as it is, with what was typed. */}
      <section className="ChatChannelModal__part" hidden={Boolean(Panel)}>
        <ChatList
          parentId={parentId}
          channel={channel}
          target={chat.target}
          channelMode={chat.mode}
          channelError={chat.err}
          allowNav={chat.allowNav}
          onClose={() => onSuccess()}
          onShowSubscribers={() => setShown('subscribers')}
          onShowSettings={() => setShown('settings')}
        />
      </section>
      {Panel && (
        <section className="ChatChannelModal__part">
          <Panel parentId={parentId} channel={channel} onHidePanel={() => setShown(undefined)} />
        </section>
      )}
    </>
  )
}

type ChatModalProps = StoreBoundModalProps & ChatModalState

/** The one place where people read and write a channel's messages, beside whatever page is open. */
const ChatChannelModal = (props: ChatModalProps) => (
  // biome-ignore lint/a11y: only keeps clicks from the backdrop, which would close the dialog
  <div className="ChatChannelModal__panel" onClick={stopPropagation}>
    {/* Another chat begins anew. */}
    <ChatBody key={props.parentId ?? props.target?.id} {...props} />
  </div>
)

export default ChatChannelModal
