import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { Callout, ChatChannel } from '~/comments/chat-records'
import { getSelectorsService } from '~/comments/chat-services'
import type { HeldText } from '~/comments/store/outbox'
import { useLatest, useTimer } from '~/core-components/helpers'
import { getValidCallouts } from './callouts'
import { ChatMessageInputView } from './chat-message-input-view'

/** In ms. A phone may die before its writer has sent the text. */
const HOLD_DELAY = 1000

export interface ChatMessageInputProps {
  className?: string
  style?: React.CSSProperties
  disabled?: boolean
  maxLength?: number
  channel?: ChatChannel | null
  /** A text that comes back to its writer, once they have nothing else in hand. */
  held?: HeldText
  /** Keeps what is typed while its writer is away. */
  onHold(text: Pick<HeldText, 'message' | 'callouts'> & { requestId?: string }): HeldText
  /** A text that came back has been sent or deleted. */
  onDrop(text: HeldText): void
  /** With its id, when a refused text goes out as it was. */
  onSubmit(message: string, callouts: Callout[], requestId?: string): void
}

/** Whom the picker of people offers: those of the record that the chat is about. */
export const getChannelSelectorTarget = (channel?: Partial<ChatChannel> | null) =>
  channel?.target ? { target: channel.target, overrideOrg: channel.org } : {}

/** Takes a message, and with it the people that it names. */
export function ChatMessageInput({
  maxLength = 2048,
  channel,
  held,
  onHold,
  onDrop,
  onSubmit,
  ...look
}: ChatMessageInputProps) {
  const text = useRef<HTMLTextAreaElement>(null)
  const picked = useRef(new Map<string, Omit<Callout, 'idx'>>())
  const [characterCount, setCharacterCount] = useState(0)

  const write = (value: string) => {
    if (!text.current) return
    text.current.value = value
    setCharacterCount(value.length)
  }
  const read = () => {
    const message = text.current?.value ?? ''
    return { message, callouts: getValidCallouts(message, [...picked.current.values()]) }
  }

  /** What the device keeps of the text, until that is sent or deleted. */
  const [inHand, setInHand] = useState<HeldText>()
  const dropped = useRef('')
  const hold = () => {
    const typed = read()
    if (!typed.message.trim() || typed.message === inHand?.message) return
    // Once changed, it is no longer what the server has refused.
    if (inHand?.refusal) onDrop(inHand)
    setInHand(onHold({ ...typed, requestId: inHand?.refusal ? undefined : inHand?.requestId }))
  }
  const latest = useLatest({ write, hold })
  const pause = useTimer()
  const isEmpty = !characterCount
  useEffect(() => {
    if (!held || !isEmpty || held.requestId === dropped.current) return
    for (const { idx, ...person } of held.callouts) picked.current.set(person.token, person)
    latest.current.write(held.message)
    setInHand(held)
  }, [held, isEmpty, latest])
  useLayoutEffect(() => {
    // A phone may end an app that is in the background.
    const keep = () => latest.current.hold()
    document.addEventListener('visibilitychange', keep)
    return () => {
      document.removeEventListener('visibilitychange', keep)
      keep()
    }
  }, [latest])

  const finish = () => {
    if (!inHand) return
    dropped.current = inHand.requestId
    setInHand(undefined)
    onDrop(inHand)
  }
  const change = (value: string) => {
    setCharacterCount(value.length)
    pause.start(HOLD_DELAY, () => latest.current.hold())
    if (!value.trim()) finish()
  }
  const submit = () => {
    const { message, callouts } = read()
    // The server takes no text of blanks alone.
    if (!message.trim()) return
    const isAsRefused = inHand?.refusal && inHand.message === message
    onSubmit(message, callouts, isAsRefused ? inHand.requestId : undefined)
    finish()
    picked.current.clear()
    write('')
  }
  const pressKey = (event: KeyboardEvent) => {
    // Enter may also choose a word, where words are put together from several keys.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
    event.preventDefault()
    submit()
  }
  const addCallout = async () => {
    try {
      const { id, name, collection } = await getSelectorsService().selectPersonnelRedux({
        useSimple: true,
        exclusions: { nonUsers: true },
        ...getChannelSelectorTarget(channel),
      })
      const token = `@${name}`
      const message = `${text.current?.value ?? ''}${token}`
      if (!text.current || !id || !collection || message.length > maxLength) return
      picked.current.set(token, { token, id, collection })
      write(message)
      text.current.focus()
    } catch {
      // Nobody was chosen.
    }
  }

  return (
    <ChatMessageInputView
      {...look}
      refusal={inHand?.refusal ?? held?.refusal}
      maxLength={maxLength}
      characterCount={characterCount}
      setTextRef={text}
      onClick={() => text.current?.focus()}
      onKeyPress={pressKey}
      onChange={({ target }) => change(target.value)}
      onAddCallout={addCallout}
      onSend={submit}
    />
  )
}
