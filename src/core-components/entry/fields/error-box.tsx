import { useState } from 'react'

interface MessageProps {
  /** That of the input, and "-error": the message describes it. The second showing of a text has none. */
  id?: string
  text: string
  /** The member is led to the input, which is read out with its message. */
  isRefused?: boolean
}

function Message({ id, text, isRefused }: MessageProps) {
  const [isTold] = useState(() => {
    const isThere = id === `${document.activeElement?.id}-error`
    return id && (isThere || !isRefused)
  })
  return (
    <span id={id} className="FormField__input_error" role={isTold ? 'alert' : undefined}>
      {text}
    </span>
  )
}

/** What is wrong with an input, read out once: when it appears, or with the input. */
export const ErrorBox = ({
  text,
  ...message
}: Omit<MessageProps, 'text'> & { text: string | null }) =>
  text && <Message {...message} text={text} />
