/** A record's conversation has the record's own id. */
export const CONVERSATION_COLLECTION = 'conversations'
export const COMMENT_COLLECTION = 'comments'

/** What the REST API calls conversations. */
export const CHAT_CHANNELS = 'chat-channels'

export const CHAT_MESSAGE_LIST_NAME = 'chatMessages'
export const CHAT_MESSAGE_LIST_PREFIX = '@@chatMessages'
export const CHAT_OUTBOX_NAME = 'outbox'
export const CHAT_OUTBOX_PREFIX = '@@chatMessageQueue'
export const CHAT_MODAL_LIST_NAME = 'chatModal'
export const CHAT_MODAL_LIST_PREFIX = '@@chatModal'
export const CHAT_SUBSCRIBERS_LIST_NAME = 'chatSubscribers'
export const CHAT_SUBSCRIBERS_LIST_PREFIX = '@@chatSubscribers'
export const USER_SUBSCRIPTIONS_LIST_NAME = 'userSubscriptions'
export const USER_SUBSCRIPTIONS_LIST_PREFIX = '@@userSubscriptions'
export const UPDATE_SUBSCRIPTION_STATE = 'updateSubscription'
export const VIDEO_CHAT_START_NAME = 'videoChatStart'
export const VIDEO_CHAT_START_PREFIX = '@@videoChatStart'
export const VIDEO_SESSION_NAME = 'videoSession'
export const VIDEO_SESSION_PREFIX = '@@videoSession'
