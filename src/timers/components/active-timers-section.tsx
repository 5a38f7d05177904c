/*
 * Shows the timers under a heading with their count, which folds them away. The count comes from
 * the store and decides whether anything is drawn; the list below reads its timers by itself, so
 * only the count and the click handler pass through here.
 */
import { useState } from 'react'
import { distinctUntilChanged, map } from 'rxjs'
import { navToEntity } from '~/app/model/actions'
import { ListDivider } from '~/core-components/lists/rows'
import { I18nComponent } from '~/core-utilities/i18n'
import { fuse } from '~/state/components/fuse'
import type { ActiveTimer } from '~/timers/active-timer'
import { countActiveTimers } from '~/timers/store/selectors'
import { ActiveTimerList } from './active-timer-list'

interface SectionProps {
  count: number
  label: string
  onClickItem(event: unknown, timer: ActiveTimer): void
}

/** The timers on the member's home; without any there is no section. */
export const ActiveTimersSection = fuse<object, Omit<SectionProps, 'label'>>(
  (state$, dispatch) => () =>
    state$.pipe(
      map(countActiveTimers),
      distinctUntilChanged(),
      map((count) => ({
        count,
        // Opens the task that the timer is for, not the timer: both values come from its target.
        onClickItem: (_event, { target: { id, collection } }) =>
          void dispatch(navToEntity({ id, collection })),
      })),
    ),
)(
  I18nComponent(
    ({ count, label, onClickItem }: SectionProps) => {
      // Must stay above the early return, since React needs the same hooks at each render. The
      // choice also outlasts a count of 0, as the component stays mounted.
      const [isFolded, setIsFolded] = useState(false)
      if (!count) return null
      return (
        <section className="list-framed">
          <ListDivider
            label={label}
            count={count}
            showFilter
            isToggled={isFolded}
            onClickToggle={() => setIsFolded(!isFolded)}
          />
          {!isFolded && <ActiveTimerList showNoDataIcon={false} onClickItem={onClickItem} />}
        </section>
      )
    },
    [{ code: 'user.home.timers', prop: 'label' }],
  ),
)
