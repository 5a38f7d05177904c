import { delay, filter, type Subscription, take, takeUntil, timer } from 'rxjs'
import { getRouter } from '~/app/navigation/selectors'
import { commentsStates } from '~/app/navigation/state-names'
import { isOpenToAll } from '~/auth/route-states'
import { getIsAuthenticated } from '~/auth/selectors'
import { truncateName } from '~/core-utilities/file-names'
import { isRecord } from '~/core-utilities/is-record'
import { TOAST_TYPES } from '~/core-utilities/toast'
import type { PushMessage } from '~/platform/phone-bridge'
import type { Services } from '~/platform/services'
import { type CallInvitation, PushType, readInvitation } from '~/service-worker/push-contract'
import type { RootState } from '~/state/root-state'

const TOAST_TIME = 12_500
const LONGEST_TEXT = 40
/** How long the app may take to come back, before a call is opened in it. */
const RESTART_TIME = 30_000

/** Leads to chats and calls. They register it as "chatOpener"; the app may do without them. */
export interface ChatOpener {
  /** The channel whose chat is open. */
  getOpenChannelId(): string | null
  showChannel(channelId: string): void
  joinCall(invitation: CallInvitation): void
}

type Needs = Pick<Services, '$toast' | '$ngRedux' | '$injector'>

const isInCall = (state: RootState, sessionId: string) => {
  const { currentState, currentParams } = getRouter(state)
  return currentState.name === commentsStates.videoChat && currentParams.sessionId === sessionId
}

/** Not so while the app starts, on its way over the sign-in page. */
const isInside = (state: RootState) => {
  const { name } = getRouter(state).currentState
  return getIsAuthenticated(state) && name !== '' && !isOpenToAll(name)
}

/** Answers the pushes that reach the phone's app: at once, or by offering the way. */
export class DeviceMessages {
  /** The invitation that opens its call as soon as the app is back. */
  private pending?: { sessionId: string; opening: Subscription }

  constructor(private readonly needs: Needs) {}

  receive(message: PushMessage) {
    const { type, targetId } = isRecord<{ type?: unknown; targetId?: unknown }>(message.data)
      ? message.data
      : {}
    if (type === PushType.CHAT && typeof targetId === 'string') this.onNewChat(message, targetId)
    const invitation = readInvitation(message.data)
    if (type === PushType.CALL && invitation) this.onVideoChat(message, invitation)
  }

  accept(data: unknown) {
    const invitation = readInvitation(data)
    if (!invitation) return
    this.forget(invitation)
    this.onceInside(() => this.opener?.joinCall(invitation))
  }

  reject(data: unknown) {
    const invitation = readInvitation(data)
    if (invitation) this.forget(invitation)
  }

  private get opener() {
    const { $injector } = this.needs
    return $injector.has('chatOpener') ? $injector.get<ChatOpener>('chatOpener') : null
  }

  /** The tap may have started the app, and what opens before its first page goes with the sign-in page. */
  private onceInside(open: () => void) {
    this.needs.$ngRedux.state$.pipe(filter(isInside), take(1), delay(0)).subscribe(open)
  }

  private onNewChat(message: PushMessage, channelId: string) {
    const show = () => this.onceInside(() => this.opener?.showChannel(channelId))
    if (this.opener?.getOpenChannelId() === channelId) return
    if (!message.isInForeground) show()
    else this.offer(message, "You've received a new message", 'Show', show)
  }

  private onVideoChat(message: PushMessage, invitation: CallInvitation) {
    const { $ngRedux } = this.needs
    const { sessionId } = invitation
    if (isInCall($ngRedux.getState(), sessionId)) return
    const accept = () => this.accept(invitation)
    if (message.isInForeground)
      return this.offer(message, "You've been invited to a video chat", 'Answer', accept)

    const opened$ = $ngRedux.state$.pipe(filter((state) => isInCall(state, sessionId)))
    const opening = timer(RESTART_TIME)
      .pipe(takeUntil(opened$))
      .subscribe(() => {
        if (getIsAuthenticated($ngRedux.getState())) accept()
      })
    this.pending?.opening.unsubscribe()
    this.pending = { sessionId, opening }
  }

  private forget({ sessionId }: CallInvitation) {
    if (this.pending?.sessionId === sessionId) this.pending.opening.unsubscribe()
  }

  private offer(
    { title, text }: PushMessage,
    fallback: string,
    label: string,
    handler: () => void,
  ) {
    this.needs.$toast.showMessageSync(
      truncateName(text || fallback, LONGEST_TEXT),
      title,
      TOAST_TYPES.info,
      {
        action: this.opener ? { className: 'button button-small', label, handler } : undefined,
        toastOptions: { autoClose: TOAST_TIME },
      },
    )
  }
}
