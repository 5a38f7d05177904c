/*
 * Shows a heading above the running and paused counts, and nothing at all while `hasTimers` is
 * false. The exported wrapper supplies the three labels by message code.
 */
import { I18nComponent } from '~/core-utilities/i18n'
import type { MenuTimerCounts } from './menu-timer-controller'

interface MenuTimerFace extends MenuTimerCounts {
  /**
   * The labels may be left out, as the bare view falls back to English words: 2 active and 1
   * paused then read "2 Active, 1 Paused".
   */
  headerLabel?: string
  activeLabel?: string
  pausedLabel?: string
}

export const BaseMenuTimerView = ({
  hasTimers,
  active,
  paused,
  headerLabel = 'Timers',
  activeLabel = 'Active',
  pausedLabel = 'Paused',
}: MenuTimerFace) =>
  hasTimers && (
    <div className="MenuTimer">
      <div className="MenuTimer__header">{headerLabel}</div>
      <div className="MenuTimer__breakdown">
        {`${active} ${activeLabel}, ${paused} ${pausedLabel}`}
      </div>
    </div>
  )

/** Sums up the member's running and paused timers. */
export const MenuTimer = I18nComponent(BaseMenuTimerView, [
  { code: 'timers.menu.header.label', prop: 'headerLabel' },
  { code: 'timers.menu.active.label', prop: 'activeLabel' },
  { code: 'timers.menu.paused.label', prop: 'pausedLabel' },
])
