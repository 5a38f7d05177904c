import { IconButton } from '~/core-components/buttons/button'
import { I18nComponent } from '~/core-utilities/i18n'

interface TimerButtonsProps {
  isStarted: boolean
  stopLabel: string
  pauseLabel: string
  resumeLabel: string
  onClickStart(): unknown
  onClickPause(): unknown
  onClickStop(): unknown
}

/** Stop, then pause or resume. */
export const TimerButtons = I18nComponent(
  ({ isStarted, stopLabel, pauseLabel, resumeLabel, ...on }: TimerButtonsProps) => (
    <>
      <IconButton isFramed icon="Stop" title={stopLabel} onClick={on.onClickStop} />
      {isStarted ? (
        <IconButton isFramed icon="Pause" title={pauseLabel} onClick={on.onClickPause} />
      ) : (
        <IconButton isFramed icon="Play" title={resumeLabel} onClick={on.onClickStart} />
      )}
    </>
  ),
  [
    { code: 'timers.stop.label', prop: 'stopLabel' },
    { code: 'timers.pause.label', prop: 'pauseLabel' },
    { code: 'timers.resume.label', prop: 'resumeLabel' },
  ],
)

interface RefusedTimerButtonsProps {
  retryLabel: string
  removeLabel: string
  onClickRetry(): unknown
  onClickRemove(): unknown
}

/** For work that the server did not take. */
export const RefusedTimerButtons = I18nComponent(
  ({ retryLabel, removeLabel, onClickRetry, onClickRemove }: RefusedTimerButtonsProps) => (
    <>
      <IconButton isFramed icon="Trash" title={removeLabel} onClick={onClickRemove} />
      <IconButton isFramed icon="Retry" title={retryLabel} onClick={onClickRetry} />
    </>
  ),
  [
    { code: 'default.retry.label', prop: 'retryLabel' },
    { code: 'default.delete.label', prop: 'removeLabel' },
  ],
)
