/*
 * Shows the row of buttons that steer a call. It keeps no state: the props say what is on, and
 * each click goes straight to a callback of the parent. Microphone and camera can be switched
 * before joining, while chat, screen sharing and hanging up appear once the member is in the call.
 */
import { clsx } from 'clsx'
import { Button } from '~/core-components/buttons/button'
import type { SvgIconName } from '~/core-components/marks/icons'
import { isPhoneBuild, isWebBuild } from '~/core-utilities/build-target'
import { I18nComponent } from '~/core-utilities/i18n'

export interface CallControlsProps {
  /** The member is in the call. */
  isActive: boolean
  isSharing: boolean
  /**
   * The member's choice, held by the page: a camera that fails to start does not turn it to false.
   */
  isLocalAudioEnabled: boolean
  isLocalVideoEnabled: boolean
  isChatDisplayed: boolean
  /**
   * Without it there is no chat button, even in the call.
   */
  supportsChat: boolean
  /**
   * Offered in the phone build before joining; once in the call, the way out is `onClickEndCall`.
   */
  onClickBack(): void
  onClickEndCall(): void
  /**
   * Changes to another camera, whereas `onToggleLocalVideo` turns the picture on or off.
   */
  onToggleCamera(): void
  /**
   * Needs a web build whose browser has `getDisplayMedia`. Where `mediaDevices` itself is missing,
   * as on a page without a secure connection, the button is left out too.
   */
  onToggleScreen(): void
  onToggleLocalAudio(): void
  onToggleLocalVideo(): void
  onToggleChat(): void
}

interface ControlProps {
  /**
   * Added to the classes that the controls share; it also carries state, such as `muted` or
   * `enabled`.
   */
  className: string
  icon: SvgIconName
  title: string
  /** Of a switch. */
  isOn?: boolean
  disabled?: boolean
  onClick(): void
}

/**
 * `isOn` is taken out of the spread and handed on as `aria-pressed`. False means a switch that is
 * off, while undefined, as for hanging up, means that the button is no switch.
 */
const Control = ({ className, isOn, ...props }: ControlProps) => (
  <Button
    {...props}
    className={clsx('ots-video-control circle', className)}
    aria-label={props.title}
    aria-pressed={isOn}
  />
)

/** Browsers of phones can't. */
const canShareScreen = () => isWebBuild() && 'getDisplayMedia' in (navigator.mediaDevices ?? {})

/** What steers a call, in reach of a thumb. */
export const CallControls = I18nComponent(
  ({
    endLabel,
    backLabel,
    ...props
  }: CallControlsProps & { endLabel: string; backLabel: string }) => {
    const { isActive, isLocalAudioEnabled, isLocalVideoEnabled, isChatDisplayed, isSharing } = props
    return (
      <div id="controls" className="VideoChat__controls">
        {isPhoneBuild() && !isActive && (
          <Control className="back" icon="Back" title={backLabel} onClick={props.onClickBack} />
        )}
        <Control
          className={clsx('audio', !isLocalAudioEnabled && 'muted')}
          icon={isLocalAudioEnabled ? 'Microphone' : 'MicrophoneOff'}
          title="Microphone"
          isOn={isLocalAudioEnabled}
          onClick={props.onToggleLocalAudio}
        />
        <Control
          className={clsx('video', !isLocalVideoEnabled && 'muted')}
          icon={isLocalVideoEnabled ? 'Video' : 'VideoOff'}
          title="Camera"
          isOn={isLocalVideoEnabled}
          onClick={props.onToggleLocalVideo}
        />
        {isActive && (
          <>
            <Control
              className="switch-camera"
              icon="SwitchCamera"
              title="Switch camera"
              disabled={!isLocalVideoEnabled}
              onClick={props.onToggleCamera}
            />
            {props.supportsChat && (
              <Control
                className={clsx('text-chat', isChatDisplayed && 'enabled')}
                icon={isChatDisplayed ? 'ChatFull' : 'Chat'}
                title="Chat"
                isOn={isChatDisplayed}
                onClick={props.onToggleChat}
              />
            )}
            {canShareScreen() && (
              <Control
                className={clsx('share-screen', isSharing && 'enabled')}
                icon="ShareScreen"
                title="Share screen"
                isOn={isSharing}
                onClick={props.onToggleScreen}
              />
            )}
            <Control
              className="end-call"
              icon="HangUp"
              title={endLabel}
              onClick={props.onClickEndCall}
            />
          </>
        )}
      </div>
    )
  },
  [
    { prop: 'endLabel', code: 'video.chat.call.end.label' },
    { prop: 'backLabel', code: 'default.back.label' },
  ],
)
