/*
 * Draws a call from the `CallState` and handlers it is given, and keeps no state of its own.
 * `VideoChatSessionView` lays out four containers under the ids of `containerIds`, and
 * `containerClasses` decides from the counts in `meta` how large each one is and whether it shows.
 * `Mask` lies with them until the call is active and offers the step to join or close. Clicks,
 * texts and strokes go out through the handlers, and what they change comes back as a new `call`.
 * Drawing is offered in the web build alone, during an active call with a shared screen.
 */
import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import { Spinner } from '~/core-components/marks/spinner'
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import { I18nMessage } from '~/core-utilities/i18n'
import type { ScreenPoint } from '~/platform/video-calls'
import { CallChat } from './call-chat'
import { CallControls, type CallControlsProps } from './call-controls'
import { CallDrawing } from './call-drawing'
import { containerIds } from './call-options'
import type { CallProblem } from './call-problem'
import type { CallState } from './call-session'
import './video-chat.css'

/**
 * `isActive` and `isSharing` are left out because the view works them out from `call`. A caller
 * that could pass them too might contradict the state.
 */
interface VideoChatViewProps extends Omit<CallControlsProps, 'isActive' | 'isSharing'> {
  call: CallState
  problem?: CallProblem
  onClickStartCall(): void
  onSendText(text: string): void
  /**
   * Called from the drawing layer, so not before the call is active and a screen is shared.
   */
  onDraw(points: ScreenPoint[]): void
}

/** Stands before the pictures until the member is in the call: how far they are, and the next step. */
const Mask = ({
  call: { active, joining, connected },
  problem,
  onClickStartCall,
  onClickBack,
}: Pick<VideoChatViewProps, 'call' | 'problem' | 'onClickStartCall' | 'onClickBack'>) => {
  // An active call hides the mask whole, so a `problem` that comes up during the call is not shown
  // here.
  if (active) return null
  // A problem that is not final keeps the spinner beside its reason, as the connection may still
  // come. A final one stops it: with `connected` and `joining` both false, the reason and the
  // close button are all that is left.
  const isWaiting = joining || (!connected && !problem?.isFinal)
  return (
    <div className="VideoChat__mask" role="status">
      {isWaiting && (
        <>
          <Spinner name="crescent" />
          <span>{joining ? 'Joining Call' : 'Connecting'}</span>
        </>
      )}
      {problem && (
        <p className="VideoChat__problem">
          <I18nMessage message={problem.reason} />
        </p>
      )}
      {connected && !joining && (
        <Button
          className="button button-primary button-large"
          label="Click to Join Call"
          onClick={onClickStartCall}
        />
      )}
      {problem && (
        <Button
          className="button"
          label={<I18nMessage message="default.close.label" />}
          onClick={onClickBack}
        />
      )}
    </div>
  )
}

/**
 * A count of 0 and a missing `meta` both come out as false.
 */
const hasScreen = ({ meta }: Pick<CallState, 'meta'>) =>
  Boolean(meta?.publisher.screen || meta?.subscriber.screen)

/** How the pictures share the room. On a phone one's own is the large one: mostly it shows the work. */
export function containerClasses({ active, meta }: Pick<CallState, 'active' | 'meta'>) {
  const isPhone = isPhoneBuild()
  // Before there is a `meta` each count falls back to 0, so the comparisons below need no check of
  // their own.
  const cameras = meta?.subscriber.camera ?? 0
  const ownScreen = (meta?.publisher.screen ?? 0) > 0
  const otherScreen = (meta?.subscriber.screen ?? 0) > 0
  const isShared = hasScreen({ meta })
  const size = (isSmall: boolean) =>
    isSmall ? 'VideoChat__streams_small' : 'VideoChat__streams_large'
  // A hidden container keeps its element and its id and merely gets one more class, so whatever
  // looks it up by id finds it at any time. `clsx` drops the conditions that are false.
  const shown = (isShown: boolean, ...classes: Parameters<typeof clsx>) =>
    clsx('VideoChat__streams', ...classes, !isShown && 'VideoChat__streams_hidden')
  // One's own camera does not depend on `active`, so members see themselves before they join. With
  // three others and no screen on the web, it is small and theirs are large with `active-gt2` (3 >
  // 2) and `active-odd` (3 % 2 is 1). A shared screen makes both small and drops these two marks.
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
  problem,
  onClickStartCall,
  onSendText,
  onDraw,
  ...controls
}: VideoChatViewProps) => {
  // Read here for the chat, but they stay in `controls` and so reach `CallControls` as well.
  const { supportsChat, isChatDisplayed, onToggleChat } = controls
  const { publisher, subscriber } = containerIds
  const classes = containerClasses(call)
  return (
    <main className={clsx('VideoChat', isPhoneBuild() && 'VideoChat_phone')}>
      <h1 className="ears-only">
        <I18nMessage message="video.chat.title" />
      </h1>
      <section className="VideoChat__stage theme_dark">
        <div className={clsx('VideoChat__pictures', !call.active && 'VideoChat__pictures_waiting')}>
          <div id={subscriber.screen} className={classes.otherScreens} />
          <div id={publisher.screen} className={classes.ownScreen} />
          {isWebBuild() && call.active && hasScreen(call) && (
            <CallDrawing strokes={call.strokes} onDraw={onDraw} />
          )}
          <div id={subscriber.camera} className={classes.otherCameras} />
          <div id={publisher.camera} className={classes.ownCamera} />
          <Mask
            call={call}
            problem={problem}
            onClickStartCall={onClickStartCall}
            onClickBack={controls.onClickBack}
          />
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
