import type { SessionToken } from '~/comments/store/video-session-state'
import { OPEN_TOK_KEY } from '~/core-utilities/constants'
import type { CallCoreOptions, Party, StreamKind } from '~/platform/video-calls'

/** The elements that the call fills with pictures; nobody else touches what is in them. */
export const containerIds: Record<Party, Record<StreamKind, string>> = {
  publisher: { camera: 'cameraPublisherContainer', screen: 'screenPublisherContainer' },
  subscriber: { camera: 'cameraSubscriberContainer', screen: 'screenSubscriberContainer' },
}

export const buildCallOptions = (
  sessionId: SessionToken['sessionId'],
  token: string,
  name: string,
): CallCoreOptions => ({
  credentials: { apiKey: OPEN_TOK_KEY, sessionId, token },
  streamContainers: (party, kind) => `#${containerIds[party][kind]}`,
  textChat: { name },
})
