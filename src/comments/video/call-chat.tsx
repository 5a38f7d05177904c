/*
 * Draws the text chat of a call from a list of messages that the parent owns. What is being
 * written stays in the uncontrolled textarea, and just its length is state, for the counter. Enter
 * and the send button share one path, which hands the trimmed text to the parent; a sent message
 * shows when it comes back in `texts`.
 */
import { clsx } from 'clsx'
import { useEffect, useRef, useState } from 'react'
import { ChatMessageInputView } from '~/comments/components/chat-message-input-view'
import { IconButton } from '~/core-components/buttons/button'
import { I18nComponent } from '~/core-utilities/i18n'
import type { CallState } from './call-session'
import '~/comments/components/chat-item.css'
import '~/comments/components/chat-list.css'

interface CallChatProps extends Pick<CallState, 'texts' | 'isAlone'> {
  isDisplayed: boolean
  onClose(): void
  onSend(text: string): void
  closeTitle: string
}

/** What those in a call write to each other; it is gone with the call. */
export const CallChat = I18nComponent(
  ({ texts, isAlone, isDisplayed, onClose, onSend, closeTitle }: CallChatProps) => {
    const input = useRef<HTMLTextAreaElement>(null)
    const list = useRef<HTMLUListElement>(null)
    const [length, setLength] = useState(0)
    // Depends on the array itself, so a new message has to come in a new array; one pushed into
    // the old array would not scroll the list.
    useEffect(() => {
      if (texts.length) list.current?.scrollTo({ top: list.current.scrollHeight })
    }, [texts])
    useEffect(() => {
      // Opening moves the focus into the field, and the cleanup gives it back on closing or
      // unmounting, as the closed panel is inert and can't hold it.
      if (!isDisplayed) return
      const opener = document.activeElement
      input.current?.focus()
      return () => {
        if (opener instanceof HTMLElement) opener.focus()
      }
    }, [isDisplayed])

    const send = () => {
      const text = input.current?.value.trim()
      // Spaces alone trim to an empty string and stop here, with the field left as it is; " hi "
      // goes out as "hi".
      if (!input.current || !text) return
      onSend(text)
      input.current.value = ''
      // Setting the value by code fires no change event, so the count would keep the old length.
      setLength(0)
    }
    return (
      <aside
        id="chat"
        className={clsx('VideoChat__chat', isDisplayed && 'VideoChat__chat_open')}
        inert={!isDisplayed}
      >
        <header className="ChatList__header">
          <IconButton icon="Close" title={closeTitle} onClick={onClose} />
          <h2 className="ChatList__title">Chat</h2>
        </header>
        <ul ref={list} className="VideoChat__texts">
          {texts.map(({ name, text, isOwn }, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: texts are only added, at the end
            <li key={place} className={clsx(isOwn && 'ChatItem_sent')}>
              <div className="ChatItem__time">{name}</div>
              <div className="ChatItem__text">{text}</div>
            </li>
          ))}
          {isAlone && (
            <li className="VideoChat__hint">Messages will be delivered when other users arrive</li>
          )}
        </ul>
        <ChatMessageInputView
          setTextRef={input}
          characterCount={length}
          onChange={({ target }) => setLength(target.value.length)}
          onKeyPress={(event) => {
            // Shift with Enter makes a new line, and Enter during composition confirms the
            // characters of an input method.
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            send()
          }}
          onSend={send}
        />
      </aside>
    )
  },
  [{ prop: 'closeTitle', code: 'default.close.label' }],
)
