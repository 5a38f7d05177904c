import type { SessionRequestName, VideoSessionState } from '~/comments/store/video-session-state'
import { API_URL, OPEN_TOK_KEY } from '~/core-utilities/constants'
import type { CallCoreOptions, Party, StreamKind } from '~/platform/video-calls'

/** The elements that the call fills with pictures; nobody else touches what is in them. */
export const containerIds: Record<Party, Record<StreamKind, string>> = {
  publisher: { camera: 'cameraPublisherContainer', screen: 'screenPublisherContainer' },
  subscriber: { camera: 'cameraSubscriberContainer', screen: 'screenSubscriberContainer' },
}

const buildCallOptions = (sessionId: string, token: string, name: string): CallCoreOptions => ({
  credentials: { apiKey: OPEN_TOK_KEY, sessionId, token, host: API_URL },
  streamContainers: (party, kind) => `#${containerIds[party][kind]}`,
  textChat: { name },
})

/**
 * Nothing until the token is there that a page of this call has asked for. It may open another session
 * than the page names: the call that the channel has by now.
 */
export const findCallOptions = (
  { channelId, sessionId }: { channelId?: string; sessionId?: string },
  { sessionToken, ...token }: Omit<VideoSessionState, SessionRequestName>,
  spent: string | null,
  name?: string,
) =>
  sessionToken &&
  sessionToken !== spent &&
  name &&
  token.sessionId &&
  token.channelId === channelId &&
  token.askedSessionId === sessionId
    ? buildCallOptions(token.sessionId, sessionToken, name)
    : undefined
