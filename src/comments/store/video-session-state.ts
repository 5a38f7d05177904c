import type { ReduxRequestState } from '~/state/requests/redux-request'

/** The commands on the video session of a channel. */
export const SESSION_REQUESTS = [
  'createSession',
  'startSession',
  'joinSession',
  'inviteToSession',
  'leaveSession',
  'endSession',
  'startRecording',
  'stopRecording',
  'screenShot',
] as const

export type SessionRequestName = (typeof SESSION_REQUESTS)[number]

/** With it a page connects to the call of a channel. */
export interface SessionToken {
  channelId: string
  /** The session that it opens. */
  sessionId: string
  sessionToken: string | null
}

export interface VideoSessionState
  extends Record<SessionRequestName, ReduxRequestState>,
    Partial<SessionToken> {
  sessionToken: string | null
  /** Of the page that asked for the token; the call of its channel may be another one by now. */
  askedSessionId?: string
}
