import { clsx } from 'clsx'
import type {
  ChangeEventHandler,
  CSSProperties,
  KeyboardEventHandler,
  MouseEvent,
  MouseEventHandler,
  Ref,
} from 'react'
import { IconButton } from '~/core-components/buttons/button'
import { Refusal } from '~/core-components/marks/refusal'
import { I18nComponent } from '~/core-utilities/i18n'
import './chat-message-input.css'

type Press = (event: MouseEvent<HTMLButtonElement>) => unknown

interface ChatMessageInputFace {
  className?: string
  style?: CSSProperties
  disabled?: boolean
  characterCount: number
  maxLength?: number
  setTextRef?: Ref<HTMLTextAreaElement>
  /** Anywhere beside the buttons. */
  onClick?: MouseEventHandler
  onKeyPress?: KeyboardEventHandler<HTMLTextAreaElement>
  onChange?: ChangeEventHandler<HTMLTextAreaElement>
  /** Without it nobody can be called by name. */
  onAddCallout?: Press
  onSend?: Press
  /** The message key of why the text came back. */
  refusal?: string
  addLabel: string
  sendLabel: string
}

/** From this share of the longest text on, the line counts its characters. */
const COUNTED_SHARE = 3 / 4

/** Toasts stand above the line, however many rows and notes it has. */
const tellHeight = (line: HTMLElement | null) => {
  if (!line) return
  const watching = new ResizeObserver(() =>
    document.documentElement.style.setProperty('--chat-foot', `${line.offsetHeight}px`),
  )
  watching.observe(line)
  return () => watching.disconnect()
}

const BaseChatMessageInputView = ({
  className,
  style,
  disabled,
  characterCount,
  maxLength = 2048,
  setTextRef,
  onClick,
  onKeyPress,
  onChange,
  onAddCallout,
  onSend,
  refusal,
  addLabel,
  sendLabel,
}: ChatMessageInputFace) => (
  // biome-ignore lint/a11y: only brings the keyboard to the text, which is reached by itself
  <div
    ref={tellHeight}
    className={clsx('ChatMessageInput', className)}
    style={style}
    onClick={onClick}
  >
    {refusal && (
      <p className="ChatMessageInput__note input-message">
        <Refusal reason={refusal} />
      </p>
    )}
    <textarea
      ref={setTextRef}
      className="ChatMessageInput__text"
      rows={1}
      placeholder="Enter your message here"
      maxLength={maxLength}
      disabled={disabled}
      onKeyDown={onKeyPress}
      onChange={onChange}
    />
    {onAddCallout && (
      <IconButton icon="PersonAdd" title={addLabel} disabled={disabled} onClick={onAddCallout} />
    )}
    <IconButton
      className={clsx(characterCount > 0 && 'ChatMessageInput__send_ready')}
      icon="Check"
      title={sendLabel}
      disabled={disabled}
      onClick={onSend}
    />
    {characterCount >= COUNTED_SHARE * maxLength && (
      <div className="ChatMessageInput__note input-message">{`${characterCount}/${maxLength} characters`}</div>
    )}
  </div>
)

/** The line at a chat's foot: the text, a button that calls somebody by name, and the one that sends. */
export const ChatMessageInputView = I18nComponent(BaseChatMessageInputView, [
  { prop: 'addLabel', code: 'video.chat.invite.add.label' },
  { prop: 'sendLabel', code: 'comments.post.label' },
])
