import { CommentIndicator } from '~/comments/components/comment-indicator'
import { I18nComponent, I18nMessage } from '~/core-utilities/i18n'
import type { MessageKey } from '~/i18n/en'
import { StatelessStatusSelector, type StatusProps, statusOf } from './status-selector'

interface StatusAndChatProps {
  record: Omit<StatusProps, 'model'> & { id: string; collection?: string }
  /** A message key. */
  chatTitle: MessageKey
}

const StatusAndChatView = ({ record, chatTitle }: StatusAndChatProps) => (
  <>
    <span>
      <I18nMessage message="status.label" />:
    </span>
    <StatelessStatusSelector {...statusOf(record)} hideIcon />
    <CommentIndicator
      chatId={record.id}
      collection={record.collection ?? ''}
      title={chatTitle}
      displayTitle
    />
  </>
)

/** Where a record stands, and the way to its chat: at the head of its page. */
export const StatusAndChat = I18nComponent(StatusAndChatView, [
  { prop: 'chatTitle', dynamic: ({ chatTitle }: StatusAndChatProps) => ({ code: chatTitle }) },
])
