/*
 * Draws the buttons of a timer that is not over: stop is there in both states, and isStarted
 * decides whether pause or resume stands beside it. It holds no state, so the caller must pass the
 * new isStarted after a click.
 */
import { IconButton } from '~/core-components/buttons/button'
import { I18nComponent } from '~/core-utilities/i18n'

interface TimerButtonsProps {
  isStarted: boolean
  /**
   * The three labels are filled in by I18nComponent from the codes below; callers leave them out.
   */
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
