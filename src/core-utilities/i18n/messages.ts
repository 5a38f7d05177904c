import { isRecord } from '~/core-utilities/is-record'
import type { MessageKey } from '~/i18n/en'
import type { TranslateService } from '~/platform/translation'

/**
 * Which text a component receives as which property. The functions read the component's incoming
 * properties; the type of their argument says which.
 */
export type MessageDescriptor = {
  prop: string
  /** What to show at first, until the text has been looked up. */
  def?: string
} & (
  | { code: MessageKey; params?: (props: never) => object; dynamic?: undefined }
  | {
      /** A text is shown as it is, a message is looked up, nothing gives null. */
      dynamic: (props: never) => { code: string; params?: object } | string | null | undefined
      code?: undefined
      params?: undefined
    }
)

export type Texts = Record<string, string | null>

type PropOf<Message> = Message extends { prop: infer Prop extends string } ? Prop : never

type Reader<Props> = { dynamic: (props: Props) => unknown } | { params: (props: Props) => unknown }

/** All that the functions of the descriptors read, as one type. */
type ReadBy<Message> = (
  Message extends Reader<infer Props>
    ? (props: Props) => void
    : never
) extends (props: infer Props) => void
  ? Props
  : never

/** A component's properties without the texts it receives, but with what these are made from. */
export type OuterProps<Props, Message> = ReadBy<Message> &
  (string extends PropOf<Message> ? Partial<Props> : Omit<Props, PropOf<Message>>)

export function checkMessages(name: string, messages: readonly MessageDescriptor[]) {
  if (!Array.isArray(messages) || messages.some((it) => !isRecord(it)))
    throw new Error(
      `I18nComponent received invalid configuration for ${name}. messages must be an Array of Objects.`,
    )
  for (const { code, prop, dynamic } of messages)
    if (typeof dynamic !== 'function' && !(typeof code === 'string' && typeof prop === 'string'))
      throw new Error(
        `I18nComponent recieved invalid configuration for ${name}. Found invalid message. Expected 'code' and 'prop' to be Strings`,
      )
}

export function getText($translate: TranslateService, message: MessageDescriptor, props: object) {
  if (!message.dynamic) return $translate.text(message.code, message.params?.(props as never))
  const found = message.dynamic(props as never)
  if (!found) return null
  return typeof found === 'string' ? found : $translate.text(found.code, found.params)
}

/** The texts of a component's children, by the names in their `messageProps`. */
export const getMessagesFromProps = <Props extends object, const Name extends keyof Props>(
  props: Props,
  messageProps: readonly Name[],
): Pick<Props, Name> =>
  Object.fromEntries(messageProps.map((name) => [name, props[name]])) as Pick<Props, Name>
