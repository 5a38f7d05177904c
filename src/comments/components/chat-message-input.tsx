import { type KeyboardEvent, useEffect, useRef, useState } from 'react'
import type { Callout, ChatChannel } from '~/comments/chat-records'
import { getSelectorsService } from '~/comments/chat-services'
import type { OutgoingMessage } from '~/comments/store/outbox'
import { useLatest } from '~/core-components/helpers'
import { getValidCallouts } from './callouts'
import { ChatMessageInputView } from './chat-message-input-view'

type Submission = Pick<OutgoingMessage, 'message' | 'callouts'>

interface ChatMessageInputProps<Returned extends Submission> {
  className?: string
  style?: React.CSSProperties
  disabled?: boolean
  maxLength?: number
  channel?: ChatChannel | null
  /** A text that comes back to its writer; it waits until they have nothing else in hand. */
  returned?: Returned
  onReturned?(returned: Returned): void
  onSubmit(message: string, callouts: Callout[]): void
}

/** Whom the picker of people offers: those of the record that the chat is about. */
export const getChannelSelectorTarget = (channel?: Partial<ChatChannel> | null) =>
  channel?.target ? { target: channel.target, overrideOrg: channel.org } : {}

/** Takes a message, and with it the people that it names. */
export function ChatMessageInput<Returned extends Submission>({
  maxLength = 2048,
  channel,
  returned,
  onReturned,
  onSubmit,
  ...look
}: ChatMessageInputProps<Returned>) {
  const text = useRef<HTMLTextAreaElement>(null)
  const picked = useRef(new Map<string, Omit<Callout, 'idx'>>())
  const [characterCount, setCharacterCount] = useState(0)

  const write = (value: string) => {
    if (!text.current) return
    text.current.value = value
    setCharacterCount(value.length)
  }
  const isEmpty = !characterCount
  const latestWrite = useLatest({ write, onReturned })
  useEffect(() => {
    if (!returned || !isEmpty) return
    for (const { idx, ...person } of returned.callouts) picked.current.set(person.token, person)
    latestWrite.current.write(returned.message)
    latestWrite.current.onReturned?.(returned)
  }, [returned, isEmpty, latestWrite])

  const submit = () => {
    const message = text.current?.value
    if (!message) return
    onSubmit(message, getValidCallouts(message, [...picked.current.values()]))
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
      maxLength={maxLength}
      characterCount={characterCount}
      setTextRef={text}
      onClick={() => text.current?.focus()}
      onKeyPress={pressKey}
      onChange={({ target }) => setCharacterCount(target.value.length)}
      onAddCallout={addCallout}
      onSend={submit}
    />
  )
}
