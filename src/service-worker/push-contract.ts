import { isRecord } from '~/core-utilities/is-record'

/** What a push is about: the server writes it into the push's data. */
export const PushType = { CHAT: 'chat', CALL: 'video-chat-invite' } as const

/** Names a call to join. */
export interface CallInvitation {
  channelId: string
  sessionId: string
}

export function readInvitation(data: unknown): CallInvitation | null {
  const { channelId, sessionId } = isRecord<Partial<CallInvitation>>(data) ? data : {}
  const isWhole = [channelId, sessionId].every((id) => typeof id === 'string' && id !== '')
  return isWhole ? ({ channelId, sessionId } as CallInvitation) : null
}

/** Turns URL-safe base64 into its bytes. */
export const decodeKey = (key: string) =>
  Uint8Array.from(atob(key.replaceAll('-', '+').replaceAll('_', '/')), (character) =>
    character.charCodeAt(0),
  )
