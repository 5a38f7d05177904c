/*
 * Feeds the button view from two sources, the parent's props and what getNotifications selects
 * from the store, and builds its props anew when either changes. A store change that leaves the
 * selected object the same is held back by distinctUntilChanged.
 */
import type { ComponentProps, MouseEvent } from 'react'
import { combineLatest, distinctUntilChanged, map } from 'rxjs'
import { NotificationPanelButtonView } from '~/core-components/page/notification-button'
import { fuse } from '~/state/components/fuse'
import { showPanel } from './actions'
import { isRunning } from './note'
import { getNotifications } from './system-state'

interface PanelButtonProps {
  className?: string
  /** Called once the panel has been opened. */
  onClick?(event: MouseEvent): void
}

/** Shows how many notes there are, and opens the panel. */
export const NotificationPanelButton = fuse<
  PanelButtonProps,
  ComponentProps<typeof NotificationPanelButtonView>
>(
  (state$, dispatch) => (props$) =>
    combineLatest([props$, state$.pipe(map(getNotifications), distinctUntilChanged())]).pipe(
      map(([{ onClick, ...props }, { showButton, size, state }]) => ({
        ...props,
        showButton,
        size,
        isRunning: isRunning(state),
        // The caller's onClick is split off from the other props above, so it must be called here
        // or it would be lost.
        onClick(event) {
          dispatch(showPanel())
          onClick?.(event)
        },
      })),
    ),
)(NotificationPanelButtonView)
