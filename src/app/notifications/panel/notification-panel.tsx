/*
 * Draws the notes in a section with a header, a scroll list and a footer, and holds no notes of
 * its own. What the user does leaves through the callbacks: a sweep, the removal of one note, or
 * hiding, which the close icon and the footer both ask for. The labels come from the I18nComponent
 * wrapper at the end.
 */
import { clsx } from 'clsx'
import { type MouseEvent, useEffect, useRef } from 'react'
import type { Note } from '~/app/notifications/note'
import { IconButton } from '~/core-components/buttons/button'
import { useOverlay } from '~/core-components/helpers/use-overlay'
import { listAnimation, RowWindow } from '~/core-components/lists/list'
import { Icon } from '~/core-components/marks/icons'
import { I18nComponent } from '~/core-utilities/i18n'
import { NotificationItem } from './notification-item'
import './notification-panel.css'

export interface NotificationPanelProps {
  className?: string
  /** The most urgent first. */
  list: readonly Note[]
  /**
   * Adds the "show" class and mounts the rows; when false, header and footer are still rendered.
   */
  show: boolean
  /** Takes away all that has ended. */
  onSweep(): void
  onRemove(event: MouseEvent, note?: Note): void
  onHide(): void
}

/**
 * Filled in by the wrapper, so whoever renders the panel does not pass them.
 */
interface PanelLabels {
  headerLabel: string
  sweepLabel: string
  closeLabel: string
}

/** Lies over the upper edge of the page, which can still be used. */
const BaseNotificationPanelComponent = ({
  className,
  list,
  show,
  onSweep,
  onRemove,
  onHide,
  headerLabel,
  sweepLabel,
  closeLabel,
}: NotificationPanelProps & PanelLabels) => {
  // The result may be missing, and then no z-index is set on the section.
  const overlay = useOverlay(onHide)
  // Focus can go to the section only because of its tabIndex of -1, which also keeps it out of the
  // tab order. The effect runs on mount alone, so a later change of show does not move the focus.
  const panel = useRef<HTMLElement>(null)
  // Whoever has opened it by a key goes on from there.
  useEffect(() => panel.current?.focus({ preventScroll: true }), [])
  return (
    <section
      ref={panel}
      className={clsx('NotificationPanel', className, show && 'show')}
      style={{ zIndex: overlay?.zIndex }}
      aria-label={headerLabel}
      tabIndex={-1}
    >
      <header className="NotificationPanel__header">
        <IconButton iconClass="orlin-sweep" title={sweepLabel} onClick={onSweep} />
        <h2>{headerLabel}</h2>
        <IconButton iconClass="ion-android-close" title={closeLabel} onClick={onHide} />
      </header>
      {show && (
        <div className="NotificationList">
          <RowWindow transitionName={listAnimation.name}>
            {list.map((note) => (
              <NotificationItem
                key={note.__noteId}
                className="NotificationList__item"
                note={note}
                onRemove={onRemove}
              />
            ))}
          </RowWindow>
        </div>
      )}
      <button type="button" className="NotificationPanel__footer" onClick={onHide}>
        <Icon icon="ion-chevron-up" />
        Hide
        <Icon icon="ion-chevron-up" />
      </button>
    </section>
  )
}

/**
 * Each prop must be a name in PanelLabels, as the component reads the text from there.
 */
export const NotificationPanel = I18nComponent(BaseNotificationPanelComponent, [
  { code: 'notifications.header.label', prop: 'headerLabel' },
  { code: 'icon.sweep.title', prop: 'sweepLabel' },
  { code: 'icon.close.title', prop: 'closeLabel' },
])
