/*
 * Runs the page of a call, from the token in the store to the live connection. `supply` joins the
 * route, the stored session and the member's name into call options, and keeps the toggles. The
 * component asks for a token if it mounts without options, and connects a `CallSession` once they
 * are there; joining waits for a click. The session reports its state back through `setCall`, and
 * leaving the page ends it.
 */
import { useEffect, useState } from 'react'
import { combineLatest, distinctUntilChanged, filter, map, scan } from 'rxjs'
import { getUser } from '~/app/model/selectors'
import { getRouter } from '~/app/navigation/selectors'
import { commentsStates } from '~/app/navigation/state-names'
import { getVideoChatSession } from '~/comments/store/selectors'
import type { VideoSessionState } from '~/comments/store/video-session-state'
import { videoSessionsActions } from '~/comments/store/video-sessions'
import { useBegunWork, useLatest } from '~/core-components/helpers'
import { createToggleState } from '~/core-components/helpers/toggle-state'
import { isWebBuild } from '~/core-utilities/build-target'
import { currentOf } from '~/core-utilities/streams/current-of'
import { type CallCoreOptions, createCallCore } from '~/platform/video-calls'
import { fuse, type PropStream } from '~/state/components/fuse'
import { RequestStatus } from '~/state/enums'
import { findCallOptions } from './call-options'
import { findProblem } from './call-problem'
import { CallSession, initialCall } from './call-session'
import { buildOnEndCall } from './leave-call'
import { hasRunOut } from './session-token'
import { VideoChatSessionView } from './video-chat-view'

interface CallRoute {
  channelId?: string
  sessionId?: string
  onEndCall(): void
}

interface VideoChatSessionProps extends CallRoute {
  /** Missing until the token and the member's name are there. */
  otCoreOptions?: CallCoreOptions
  /**
   * Sends nothing when the route lacks the id of the channel or of the session.
   */
  onGetToken(): void
  /** Why there is no token yet. */
  tokenError: unknown
  /** The page is left. */
  onLeave(): void
  isLocalAudioEnabled: boolean
  isLocalVideoEnabled: boolean
  isChatDisplayed: boolean
  onToggleLocalAudio(): void
  onToggleLocalVideo(): void
  onToggleChat(): void
}

const VideoChatSessionComponent = ({
  otCoreOptions,
  onGetToken,
  tokenError,
  onLeave,
  onEndCall,
  isLocalAudioEnabled: audio,
  isLocalVideoEnabled: video,
  ...props
}: VideoChatSessionProps) => {
  // A copy for drawing: the session holds the state and hands over a whole new object at each
  // change.
  const [call, setCall] = useState(initialCall)
  const [session, setSession] = useState<CallSession>()
  /** A later token changes nothing for those who are connected. */
  const [options, setOptions] = useState(otCoreOptions)
  // Setting state while rendering does not loop here, because the condition is false on the next
  // pass.
  if (otCoreOptions && !options) setOptions(otCoreOptions)

  // `supply` builds new callbacks each time it emits. As dependencies of the effect below they
  // would make it clean up and call `onLeave` in the middle of a call.
  const latest = useLatest({ hasOptions: Boolean(options), onGetToken, onLeave })
  useEffect(() => {
    if (!latest.current.hasOptions) latest.current.onGetToken()
    return () => latest.current.onLeave()
  }, [latest])

  useEffect(() => {
    if (!options) return
    const opened = new CallSession(createCallCore(options), setCall)
    // Makes the session reachable for the toggles and handlers below; until then their `session?.`
    // does nothing.
    setSession(opened)
    opened.connect()
    return () => opened.leave()
  }, [options])

  // A session that runs out leaves the member in the call, with the sign-in above it.
  useBegunWork(call.active)
  // Runs also when the session first appears, since a `CallSession` starts with both on: a
  // microphone switched off earlier is passed on here, and `join` then publishes without audio.
  useEffect(() => session?.setToggles({ audio, video }), [session, audio, video])

  return (
    <VideoChatSessionView
      {...props}
      call={call}
      problem={findProblem(call, tokenError)}
      isLocalAudioEnabled={audio}
      isLocalVideoEnabled={video}
      supportsChat={isWebBuild()}
      onClickBack={onEndCall}
      onClickStartCall={() => session?.join()}
      onClickEndCall={() => {
        // Has to come before `onEndCall`, which may close the tab, so that the call is
        // disconnected by then.
        session?.leave()
        onEndCall()
      }}
      onToggleCamera={() => session?.switchCamera()}
      onToggleScreen={() => session?.switchScreenShare()}
      onSendText={(text) => session?.say(text)}
      onDraw={(points) => session?.draw(points)}
    />
  )
}

const supply: PropStream<object, VideoChatSessionProps> = (state$, dispatch) => (props$) => {
  const audio = createToggleState(props$, true)
  const video = createToggleState(props$, true)
  const chat = createToggleState(props$)
  const { sessionToken: earlier } = getVideoChatSession(currentOf(state$))
  // The store may still hold a token from before this page. One that has run out is remembered,
  // and `findCallOptions` passes over that very token until another arrives. One that can't be
  // read is not held back.
  const spent = hasRunOut(earlier) ? earlier : null
  // While the router is on another page, the last route of the call stands, so the params of that
  // page don't get in here.
  const route$ = state$.pipe(
    map(getRouter),
    distinctUntilChanged(),
    filter(({ currentState }) => currentState.name === commentsStates.videoChat),
    map(
      (router): CallRoute => ({
        ...router.currentParams,
        onEndCall: buildOnEndCall(router, dispatch),
      }),
    ),
  )
  const session$ = state$.pipe(map(getVideoChatSession), distinctUntilChanged())
  /** It stands while the next try is under way. */
  const tokenError$ = session$.pipe(
    scan<VideoSessionState, unknown>(
      (last, { joinSession: { status, err } }) =>
        status === RequestStatus.IS_FETCHING ? last : err,
      null,
    ),
    distinctUntilChanged(),
  )
  // Waits until all three have given a value. The name may still be undefined then, which leaves
  // `otCoreOptions` undefined until it comes.
  const options$ = combineLatest([
    route$,
    session$,
    state$.pipe(
      map((state) => getUser(state)?.displayName),
      distinctUntilChanged(),
    ),
  ]).pipe(
    map(([route, token, name]) => ({
      route,
      otCoreOptions: findCallOptions(route, token, spent, name),
    })),
  )

  return combineLatest([options$, tokenError$, audio.stream, video.stream, chat.stream]).pipe(
    map(
      ([
        { route, otCoreOptions },
        tokenError,
        isLocalAudioEnabled,
        isLocalVideoEnabled,
        isChatDisplayed,
      ]) => ({
        ...route,
        otCoreOptions,
        tokenError,
        onLeave: () => void dispatch(videoSessionsActions.resetSession()),
        isLocalAudioEnabled,
        isLocalVideoEnabled,
        isChatDisplayed,
        onToggleLocalAudio: audio.handler,
        onToggleLocalVideo: video.handler,
        onToggleChat: chat.handler,
        onGetToken() {
          const { channelId, sessionId } = route
          if (channelId && sessionId)
            dispatch(videoSessionsActions.getSessionToken({ channelId, sessionId }))
        },
      }),
    ),
  )
}

/** The page of a call. */
export const VideoChatSession = fuse(supply)(VideoChatSessionComponent)
