/** A record's conversation has the record's own id. */
export const CONVERSATION_COLLECTION = 'conversations'
export const COMMENT_COLLECTION = 'comments'

/** What the REST API calls conversations. */
export const CHAT_CHANNELS = 'chat-channels'
