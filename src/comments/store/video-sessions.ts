/*
 * Builds the requests, actions, reducer and epics for the video session of a channel out of one
 * list of command names. Each name is paired with an endpoint and a state selector to make a
 * request, and the actions of those requests join the hand-written ones. The reducer handles the
 * token first and then lets the requests look at the action. The order of the constants matters,
 * as each step uses the ones above it while the module loads.
 */
import { logger } from '~/comments/logger'
import { CHAT_CHANNELS } from '~/comments/names'
import { idPath } from '~/core-utilities/id-path'
import { API_ACCESS, API_BASE } from '~/core-utilities/rest-access'
import { makeActionCreator, type ReduxAction } from '~/state/action'
import { on, reduceCases } from '~/state/case-reducer'
import type { HttpMethod } from '~/state/enums'
import { AjaxFactory } from '~/state/requests/ajax-factory'
import { ReduxRequest } from '~/state/requests/redux-request'
import { getSuccessOnlyResponseStatus } from '~/state/requests/response-status'
import { getVideoChatSession, videoChatSessionRequestStates } from './selectors'
import { VideoSessionEpics } from './video-session-epics'
import {
  SESSION_REQUESTS,
  type SessionRequestName,
  type SessionToken,
  type VideoSessionState,
} from './video-session-state'

interface SessionCommand {
  channelId: string
  sessionId?: string
  /** The ids of users. */
  invites?: string[]
}

/**
 * Two of the paths stand for opposite commands, told apart by the method: POST to archive starts a
 * recording and DELETE stops it.
 */
const ENDPOINTS: Record<SessionRequestName, [method: HttpMethod, path: string]> = {
  createSession: ['POST', 'create'],
  startSession: ['POST', 'start'],
  joinSession: ['POST', 'join'],
  inviteToSession: ['POST', 'invite'],
  leaveSession: ['DELETE', 'participants'],
  endSession: ['POST', 'end'],
  startRecording: ['POST', 'archive'],
  stopRecording: ['DELETE', 'archive'],
  screenShot: ['POST', 'screen-shot'],
}

/**
 * An empty list is still sent, as {"invites":[]}; a command without the field has no body.
 */
const serializeInvitesBody = ({ invites }: SessionCommand) =>
  invites ? JSON.stringify({ invites }) : undefined

const { prefix: PREFIX } = getVideoChatSession

const resetSession = makeActionCreator(PREFIX, 'RESET_SESSION')

function buildRequest(name: SessionRequestName) {
  const [method, path] = ENDPOINTS[name]
  return new ReduxRequest<SessionCommand>({
    prefix: `${PREFIX}/${name}`,
    getState: videoChatSessionRequestStates[name],
    requestFactory: new AjaxFactory<SessionCommand>({
      ...API_ACCESS,
      method,
      // Only the channel goes into the path. A sessionId in the command reaches neither the path
      // nor the body.
      url: ({ channelId }) =>
        `${API_BASE}/${CHAT_CHANNELS}/${idPath(channelId)}/video-sessions/${path}`,
      useBody: true,
      serializeBody: serializeInvitesBody,
    }),
    buildRequest: (_state, payload) => payload,
    getResponseStatus: getSuccessOnlyResponseStatus,
    resetActions: [resetSession],
    logger,
  })
}

/**
 * Object.fromEntries forgets the keys, hence the cast. It holds because SessionRequestName is
 * derived from the same list.
 */
const byName = <Value>(build: (name: SessionRequestName) => Value) =>
  Object.fromEntries(SESSION_REQUESTS.map((name) => [name, build(name)])) as Record<
    SessionRequestName,
    Value
  >

const requests = byName(buildRequest)

export const videoSessionsActions = {
  receivedSessionToken: makeActionCreator<SessionToken>(PREFIX, 'RECEIVED_SESSION_TOKEN'),
  resetSession,
  navToVideo: makeActionCreator<{ channelId: string; sessionId: string }>(PREFIX, 'NAV_TO_VIDEO'),
  getSessionToken: makeActionCreator<{ channelId: string; sessionId: string }>(
    PREFIX,
    'GET_SESSION_TOKEN',
  ),
  ...byName((name) => requests[name].actions),
}

export type VideoSessionsActions = typeof videoSessionsActions

const initialState: VideoSessionState = {
  sessionToken: null,
  ...byName(() => ReduxRequest.initialState),
}

/**
 * A token is taken only for the channel last asked for. If t2 is asked for while t1 is still
 * joining, the late token of t1 leaves the state as it is.
 */
const reduceToken = reduceCases<VideoSessionState>([
  on(resetSession, () => initialState),
  // The token of the last call opens no other one.
  on(videoSessionsActions.getSessionToken, (state, { channelId, sessionId }) => ({
    ...state,
    channelId,
    askedSessionId: sessionId,
    sessionToken: null,
  })),
  on(videoSessionsActions.receivedSessionToken, (state, token) =>
    token.channelId === state.channelId ? { ...state, ...token } : state,
  ),
])

const reducer = (state = initialState, action: ReduxAction): VideoSessionState => {
  const next = reduceToken(state, action)
  // An action that changed the token state goes no further. A reset loses nothing by that, since
  // the initial state covers the requests too.
  if (next !== state) return next
  const changed = SESSION_REQUESTS.flatMap((name) => {
    const request = requests[name].reducers.reducer(state[name], action)
    return request === state[name] ? [] : [[name, request]]
  })
  // Without a change the same object is returned, so those who compare by identity see no update.
  return changed.length ? { ...state, ...Object.fromEntries(changed) } : state
}

/**
 * The epics get the actions as an argument and import just their type, which keeps the two modules
 * from loading each other.
 */
const epics = new VideoSessionEpics(videoSessionsActions, logger)
epics.addEpics(SESSION_REQUESTS.flatMap((name) => requests[name].epics.epics))

export const videoSessionRequests = {
  actions: videoSessionsActions,
  reducers: { initialState, reducer },
  epics,
}
