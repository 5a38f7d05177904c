import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import { Spinner } from '~/core-components/marks/spinner'
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import type { ScreenPoint } from '~/platform/video-calls'
import { CallChat } from './call-chat'
import { CallControls, type CallControlsProps } from './call-controls'
import { CallDrawing } from './call-drawing'
import { containerIds } from './call-options'
import type { CallState } from './call-session'
import './video-chat.css'

interface VideoChatViewProps extends Omit<CallControlsProps, 'isActive' | 'isSharing'> {
  call: CallState
  onClickStartCall(): void
  onSendText(text: string): void
  onDraw(points: ScreenPoint[]): void
}

const Waiting = ({ children }: { children: string }) => (
  <div className="VideoChat__mask" role="status">
    <Spinner name="crescent" />
    <span>{children}</span>
  </div>
)

const Mask = ({
  call,
  onClickStartCall,
}: Pick<VideoChatViewProps, 'call' | 'onClickStartCall'>) => {
  const { active, joining, connected } = call
  if (active) return null
  if (joining) return <Waiting>Joining Call</Waiting>
  if (!connected) return <Waiting>Connecting</Waiting>
  return (
    <div className="VideoChat__mask">
      <Button
        className="button button-primary button-large"
        label="Click to Join Call"
        onClick={onClickStartCall}
      />
    </div>
  )
}

const hasScreen = ({ meta }: Pick<CallState, 'meta'>) =>
  Boolean(meta?.publisher.screen || meta?.subscriber.screen)

/** How the pictures share the room. On a phone one's own is the large one: mostly it shows the work. */
export function containerClasses({ active, meta }: Pick<CallState, 'active' | 'meta'>) {
  const isPhone = isPhoneBuild()
  const cameras = meta?.subscriber.camera ?? 0
  const ownScreen = (meta?.publisher.screen ?? 0) > 0
  const otherScreen = (meta?.subscriber.screen ?? 0) > 0
  const isShared = hasScreen({ meta })
  const size = (isSmall: boolean) =>
    isSmall ? 'VideoChat__streams_small' : 'VideoChat__streams_large'
  const shown = (isShown: boolean, ...classes: Parameters<typeof clsx>) =>
    clsx('VideoChat__streams', ...classes, !isShown && 'VideoChat__streams_hidden')
  return {
    ownCamera: shown(true, size(!isPhone && (cameras > 0 || isShared)), isShared && 'left'),
    ownScreen: shown(active && ownScreen),
    otherCameras: shown(
      active && cameras > 0,
      size(isPhone || isShared),
      !isShared && cameras > 2 && 'active-gt2',
      !isShared && cameras % 2 === 1 && 'active-odd',
    ),
    otherScreens: shown(active && otherScreen),
  }
}

/** The pictures of a call with what steers it, dark in both themes, and its chat beside them. */
export const VideoChatSessionView = ({
  call,
  onClickStartCall,
  onSendText,
  onDraw,
  ...controls
}: VideoChatViewProps) => {
  const { supportsChat, isChatDisplayed, onToggleChat } = controls
  const { publisher, subscriber } = containerIds
  const classes = containerClasses(call)
  return (
    <main className={clsx('VideoChat', isPhoneBuild() && 'VideoChat_phone')}>
      <section className="VideoChat__stage theme_dark">
        <div className={clsx('VideoChat__pictures', !call.active && 'VideoChat__pictures_waiting')}>
          <div id={subscriber.screen} className={classes.otherScreens} />
          <div id={publisher.screen} className={classes.ownScreen} />
          {isWebBuild() && call.active && hasScreen(call) && (
            <CallDrawing strokes={call.strokes} onDraw={onDraw} />
          )}
          <div id={subscriber.camera} className={classes.otherCameras} />
          <div id={publisher.camera} className={classes.ownCamera} />
          <Mask call={call} onClickStartCall={onClickStartCall} />
        </div>
        <CallControls
          {...controls}
          isActive={call.active}
          isSharing={Boolean(call.meta?.publisher.screen)}
        />
      </section>
      {supportsChat && (
        <CallChat
          texts={call.texts}
          isAlone={call.isAlone}
          isDisplayed={isChatDisplayed}
          onClose={onToggleChat}
          onSend={onSendText}
        />
      )}
    </main>
  )
}
