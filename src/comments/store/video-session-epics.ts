/*
 * Carries a video call from the command to the page that shows it. A created or started session
 * has its token kept and leads to navigation; the page then asks for the token, which comes from
 * the device or else from joining. A failed start is told in a toast. A failed join is sent again
 * after RETRY_DELAY or at the next successful ping, whichever comes first, until the failure is
 * final or the session is reset.
 */
import {
  catchError,
  EMPTY,
  filter,
  map,
  mergeMap,
  of,
  race,
  switchMap,
  take,
  takeUntil,
  tap,
  timer,
} from 'rxjs'
import { stateGo } from '~/app/navigation/router-actions'
import { commentsStates } from '~/app/navigation/state-names'
import { isWebBuild } from '~/core-utilities/build-target'
import { getFailureMessage, isFinal } from '~/core-utilities/failures'
import type { Logger } from '~/core-utilities/logging/logger'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { noActionsEmitted } from '~/core-utilities/streams/filters'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { HttpResponse } from '~/platform/http-client'
import type { Services } from '~/platform/services'
import { ofType } from '~/state/action'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { type Epic, injectEpic } from '~/state/epics/epic'
import { pingServerSuccess } from '~/state/server/ping-actions'
import type { SessionToken } from './video-session-state'
import type { VideoSessionsActions } from './video-sessions'

/** In ms. */
const RETRY_DELAY = 3000

/**
 * A bare cast: nothing checks that the answer has these fields, so callers must not count on more
 * than the server sends.
 */
const toSession = ({ response }: HttpResponse) => response as SessionToken

/**
 * The helpers at the end of the class ask for just this service, so epics that inject nothing else
 * can pass their services on whole.
 */
type Tokens = Pick<Services, 'videoSessionService'>

interface Call {
  channelId: string
  sessionId: string
}

/** In a tab of its own, so that the member can go on with their work. */
function openCall(call: Call, { $state, $toast }: Pick<Services, '$state' | '$toast'>) {
  // Opening gives null when the browser blocks the tab. The same function then serves as the
  // handler of the toast, where a fresh click calls it.
  const open = () => window.open($state.href(commentsStates.videoChat, call), '_blank')
  if (open()) return
  // The tap lies too far back for the browser, and it wants another one.
  $toast.showI18nMessage({
    messageId: 'video.chat.title',
    type: TOAST_TYPES.info,
    action: { className: 'button button-small', label: 'Click to Join Call', handler: open },
    toastOptions: { autoClose: false },
  })
}

/** Leads from the commands on a call to the call itself, and gives its page the token. */
export class VideoSessionEpics extends AbstractEpics {
  constructor(
    private readonly actions: VideoSessionsActions,
    logger: Logger,
  ) {
    super({ logger })
    // The epics are fields of this class and get their values only after super has returned, so
    // they are added here and not handed to super.
    this.addEpics([
      this.onStartSession,
      this.onNavToVideo,
      this.onGetSessionToken,
      this.onJoinSession,
      this.onLeaveSession,
      this.onFailure,
      this.onJoinFailure,
    ])
  }

  onStartSession = injectEpic(['videoSessionService'], (action$, _store, services) =>
    action$.pipe(
      ofType(this.actions.createSession.requestSuccess, this.actions.startSession.requestSuccess),
      map(({ payload }) => {
        const { channelId, sessionId, sessionToken } = toSession(payload.ajaxResponse)
        // In the browser the call opens in another tab, which does not share this store, so the
        // token has to travel by way of the device. The write is started before the navigation but
        // not awaited. A page that finds no token joins the call instead.
        this.keep(services, sessionId, sessionToken)
        return this.actions.navToVideo({ channelId, sessionId })
      }),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onStartSession')),
    ),
  )

  onNavToVideo = injectEpic(['$state', '$toast'], (action$, _store, services) =>
    action$.pipe(
      ofType(this.actions.navToVideo),
      mergeMap(({ payload: { channelId, sessionId } }) => {
        const call = { channelId, sessionId }
        // Outside the web build there is no second tab, so the router changes the page. In the
        // browser the tab is opened as a side effect and no action follows.
        if (!isWebBuild()) return of(stateGo(commentsStates.videoChat, call))
        openCall(call, services)
        return EMPTY
      }),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onNavToVideo')),
    ),
  )

  onGetSessionToken = injectEpic(['videoSessionService'], (action$, _store, services) =>
    action$.pipe(
      ofType(this.actions.getSessionToken),
      switchMap(async ({ payload: { channelId, sessionId } }) => {
        // Reading the device takes time, and switchMap drops the result of an older lookup when a
        // page asks again meanwhile. Without a token the request to join names the channel alone,
        // so the answer may bring another session than the one asked for.
        const sessionToken = await this.findToken(services, sessionId)
        return sessionToken
          ? this.actions.receivedSessionToken({ channelId, sessionId, sessionToken })
          : this.actions.joinSession.sendRequest({ channelId })
      }),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onGetSessionToken')),
    ),
  )

  onJoinSession = injectEpic(['videoSessionService'], (action$, _store, services) =>
    action$.pipe(
      ofType(this.actions.joinSession.requestSuccess),
      map(({ payload: { request, ajaxResponse } }) => {
        const { sessionId, sessionToken } = toSession(ajaxResponse)
        this.keep(services, sessionId, sessionToken)
        // The channel is taken from the request, not from the answer. The reducer compares it with
        // the channel last asked for and ignores the token when the two differ, so a missing
        // channel would lose the token.
        const { channelId } = request
        return this.actions.receivedSessionToken({ channelId, sessionId, sessionToken })
      }),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onJoinSession')),
    ),
  )

  onLeaveSession: Epic = (action$) =>
    action$.pipe(ofType(this.actions.leaveSession.requestSuccess), filter(noActionsEmitted))

  /** Whoever wanted to call has left the dialog. */
  onFailure = injectEpic(['$toast'], (action$, _store, services) =>
    action$.pipe(
      ofType(this.actions.createSession.requestError, this.actions.startSession.requestError),
      tap(({ payload }) => {
        // The log gets the whole error, while the member sees the message that getFailureMessage
        // finds for it. The epic sends no action of its own.
        this.logger.error({ err: payload.err }, 'A call could not be started')
        services.$toast.showI18nMessage({
          messageId: getFailureMessage(payload.err),
          type: TOAST_TYPES.error,
        })
      }),
      filter(noActionsEmitted),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onFailure')),
    ),
  )

  /** The page of the call says what is wrong, and waits. */
  onJoinFailure: Epic = (action$) =>
    action$.pipe(
      ofType(this.actions.joinSession.requestError),
      tap(({ payload }) => this.logger.warn({ err: payload.err }, 'A call could not be joined')),
      filter(({ payload }) => !isFinal(payload.err)),
      switchMap(({ meta }) =>
        race(timer(RETRY_DELAY), action$.pipe(ofType(pingServerSuccess))).pipe(
          take(1),
          mergeMap(() => (meta ? of(meta.sent) : EMPTY)),
          takeUntil(action$.pipe(ofType(this.actions.resetSession))),
        ),
      ),
      catchError(epicErrorHandler(this.logger, 'VideoSessionEpics.onJoinFailure')),
    )

  /** A device that keeps nothing asks for a new token each time. */
  private async findToken({ videoSessionService }: Tokens, sessionId: string) {
    try {
      // The await matters: without it a rejected promise would leave the method before the catch
      // could turn it into null.
      return await videoSessionService.getToken(sessionId)
    } catch (err) {
      this.logger.warn({ err }, 'The token of a call could not be read from the device')
      // Null counts as having no token, so onGetSessionToken goes on to join the call.
      return null
    }
  }

  /**
   * Nobody waits for the write, and its failure is only logged. After joining, the token reaches
   * the page through the action anyway; after a start, the page can still join for a new one.
   */
  private keep({ videoSessionService }: Tokens, sessionId: string, token: string | null) {
    videoSessionService.setToken(sessionId, token).catch((err) => {
      this.logger.warn({ err }, 'The token of a call could not be kept on the device')
    })
  }
}
